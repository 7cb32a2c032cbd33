/*
 * Answers the game's questions about its phone, partly from DeviceSettings.Current, which is read
 * anew at each call, partly from the running application, screen and network, and partly with
 * fixed values. A restart takes two steps: restartApplication registers ReplaceProcess for the
 * process's exit and quits, and the handler then starts the program over through execv.
 */
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;

namespace Player.Device;

[JavaName("com.brennik.android.DeviceTool")]
internal static class DeviceTool
{
    public static string getDeviceID() => DeviceSettings.Current.DeviceId;

    public static string getVersion() => Application.Version;

    public static string getObbFilePath() => "";

    public static string getNotchScreenInfo() => DeviceSettings.Current.NotchScreenInfo;

    public static float getNotchScreenHeight() => DeviceSettings.Current.NotchScreenHeight;

    public static bool getNetworkAccessibility() => NetworkInterface.GetIsNetworkAvailable();

    public static bool isEmulator() => false;

    public static string isEmulator2(string data) => "";

    public static bool isART64() => true;

    /// <summary>
    /// A negative Screen.Brightness gives way to the user's brightness from the settings; 0 counts
    /// as a level and is returned as it is.
    /// </summary>
    public static float getScreenBrightness() => Screen.Brightness >= 0f ? Screen.Brightness : getUserScreenBrightness();

    public static float getUserScreenBrightness() => DeviceSettings.Current.ScreenBrightness;

    public static void setScreenBrightness(float brightness) => Screen.Brightness = brightness;

    public static void finish() => Application.Quit();

    /// <summary>Restarts the application once this run has written its files.</summary>
    public static void restartApplication()
    {
        // Registered before quitting, so that the handler is in place when the exit begins.
        AppDomain.CurrentDomain.ProcessExit += static (_, _) => ReplaceProcess();
        Application.Quit();
    }

    public static bool UpdateApk(string data) => false;

    public static void openWeb(string url, int type, string tileName) => GameWebView.open(url);

    /// <summary>The process stays the same, so whoever waits for the game's end, such as its local servers, goes on waiting.</summary>
    private static void ReplaceProcess()
    {
        var program = Environment.ProcessPath!;
        // The first command-line argument names the program, so program replaces it; the closing
        // null is how execv finds the end of the list.
        execv(program, [program, .. Environment.GetCommandLineArgs().Skip(1), null]);
        Console.Error.WriteLine($"The game can't be restarted: {Marshal.GetLastPInvokeErrorMessage()}");
    }

    /// <summary>Returns only if it fails.</summary>
    [DllImport("libc", SetLastError = true)]
    private static extern int execv(string path, string?[] arguments);
}
