using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>The output of the script console, to which scripts append their answers.</summary>
[ScriptType]
[OutlivesRestart]
public static class LuaConsole
{
    [ScriptMember] public static string szContent { get; set; } = "Lua";

    [ScriptMember] public static void SendLuaCmdToHost([AllowNull] string text) => szContent += "\n" + text;
}
