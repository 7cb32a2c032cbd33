using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Brennik;

/// <summary>Device information and system services.</summary>
[ScriptType]
public static class DeviceTool
{
    private static JavaClass Java => field ??= new JavaClass("com.brennik.android.DeviceTool");

    [ScriptMember] public static string GetDeviceID() => Java.Call<string>("getDeviceID");

    [ScriptMember] public static string GetVersion() => Java.Call<string>("getVersion");

    [ScriptMember] public static bool GetNetworkAccessibility() => Java.Call<bool>("getNetworkAccessibility");

    /// <summary>Ends the program.</summary>
    [ScriptMember] public static void Quit() => Java.Call("finish");

    /// <param name="brightness">From 0 to 1.</param>
    [ScriptMember] public static void SetScreenBrightness(float brightness) => Java.Call("setScreenBrightness", brightness);

    [ScriptMember] public static float GetScreenBrightness() => Java.Call<float>("getScreenBrightness");

    /// <summary>What the user has set outside the game.</summary>
    [ScriptMember] public static float GetUserScreenBrightness() => Java.Call<float>("getUserScreenBrightness");

    /// <summary>The part of the screen between two notches of the reported size, one on each side.</summary>
    /// <param name="safeArea">Pixels.</param>
    /// <param name="width">The width that the area refers to; 0 means the screen's.</param>
    /// <param name="height">The height that the area refers to; 0 means the screen's.</param>
    [ScriptMember]
    public static void GetScreenSafeArea(out Rect safeArea, out int width, out int height)
    {
        var notch = Java.Call<float>("getNotchScreenHeight");
        safeArea = new Rect(notch, 0f, Screen.Width - 2f * notch, Screen.Height);
        width = height = 0;
    }

    /// <summary>The part of the screen that the device itself calls safe; empty if it says nothing.</summary>
    /// <inheritdoc cref="GetScreenSafeArea"/>
    [ScriptMember]
    public static void GetScreenSafeArea2(out Rect safeArea, out int width, out int height)
    {
        safeArea = default;
        width = height = 0;
        // Games poll this, so it splits without allocating. The last range takes whatever follows the six numbers.
        var info = Java.Call<string>("getNotchScreenInfo").AsSpan();
        Span<Range> parts = stackalloc Range[7];
        if (info.Split(parts, '_') < 6)
            return;
        safeArea = new Rect(Number(info[parts[0]]), Number(info[parts[1]]), Number(info[parts[2]]), Number(info[parts[3]]));
        width = int.Parse(info[parts[4]], CultureInfo.InvariantCulture);
        height = int.Parse(info[parts[5]], CultureInfo.InvariantCulture);

        static float Number(ReadOnlySpan<char> text) => float.Parse(text, CultureInfo.InvariantCulture);
    }

    /// <inheritdoc cref="GetScreenSafeArea2"/>
    [ScriptMember]
    public static void GetScreenSafeAreaFix(out Rect safeArea, out int width, out int height) => GetScreenSafeArea2(out safeArea, out width, out height);

    [ScriptMember] public static float GetHomeSafeHeight() => 0f;

    /// <summary>The path of the file that extends the installed package.</summary>
    [ScriptMember] public static string GetObbFilePath() => Java.Call<string>("getObbFilePath");

    [ScriptMember] public static bool IsEmulator() => Java.Call<bool>("isEmulator");

    [ScriptMember] public static string IsEmulator2([AllowNull] string data) => Java.Call<string>("isEmulator2", data);

    [ScriptMember] public static bool IsAndroid64() => Java.Call<bool>("isART64");

    [ScriptMember] public static void RestartApplication() => Java.Call("restartApplication");

    [ScriptMember] public static bool UpdateApk([AllowNull] string data) => Java.Call<bool>("UpdateApk", data);

    [ScriptMember] public static void OpenWebView(string url, int type, string tileName) => Java.Call("openWeb", url, type, tileName);
}
