using System.Text.RegularExpressions;

namespace Scripting;

/// <summary>Leaves in an error with its traceback what a script author can use.</summary>
internal static partial class ErrorText
{
    public static string Tidy(string text)
    {
        text = BindingFrames.Replace(text, "");
        // A stack that overflows in a C function doesn't say where.
        if (text.StartsWith("stack overflow", StringComparison.Ordinal) && InnermostPlace.Match(text) is { Success: true } place)
            return $"{place.Groups[1]}: {text}";
        return text;
    }

    [GeneratedRegex(@"\n\t\[C#\][^\n]*")]
    private static partial Regex BindingFrames { get; }

    [GeneratedRegex(@"\n\t([^\n:\[]+:\d+): in ")]
    private static partial Regex InnermostPlace { get; }
}
