namespace Brennik;

/// <summary>Escapes what scripts put into an address; a missing value is empty.</summary>
[ScriptType("Std.Uri", MessageName = "System.Uri")]
public static class ScriptUri
{
    [ScriptMember] public static string EscapeDataString(string? value) => Uri.EscapeDataString(value ?? "");

    [ScriptMember] public static string UnescapeDataString(string? value) => Uri.UnescapeDataString(value ?? "");
}
