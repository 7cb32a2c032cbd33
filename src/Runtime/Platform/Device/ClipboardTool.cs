/*
 * Passes both calls on to a Java class, which is looked up on first use and then kept for later
 * calls.
 */
using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>The device's clipboard.</summary>
[ScriptType]
public static class ClipboardTool
{
    private static JavaClass Java => field ??= new JavaClass("com.brennik.android.ClipboardTool");

    [ScriptMember] public static void CopyTextToClipboard([AllowNull] string text) => Java.Call("copyTextToClipboard", text);

    [ScriptMember] public static string GetTextClipboard() => Java.Call<string>("getTextClipboard");
}
