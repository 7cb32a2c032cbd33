using System.Globalization;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>Replaces the source string numbers in GLSL compiler messages with file names.</summary>
internal static partial class CompilerMessage
{
    /// <summary>"2:14(7): error: …" becomes "light.glsl:14: error: …".</summary>
    public static string WithFileName(string message, IReadOnlyList<string> files)
    {
        var match = SourceLocation().Match(message);
        if (!match.Success)
            return $"{files[0]}: {message}";
        var file = int.Parse(match.Groups[1].ValueSpan, CultureInfo.InvariantCulture);
        return $"{files[Math.Min(file, files.Count - 1)]}:{match.Groups[2].Value}: {message[match.Length..].TrimStart(' ', ':')}";
    }

    [GeneratedRegex(@"^\s*(\d+)[:(](\d+)\)?(\(\d+\))?")]
    private static partial Regex SourceLocation();
}
