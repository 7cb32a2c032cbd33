using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>Shows a web page inside the game.</summary>
[ScriptType]
public static class WebView
{
    private static JavaClass Java => field ??= new JavaClass("com.brennik.android.GameWebView");

    [ScriptMember] public static void Open([AllowNull] string url) => Java.Call("open", url);
}
