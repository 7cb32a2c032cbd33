using System.Globalization;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// Lets a game's shader have functions, constants and structs of its own whose names are also those of the program's includes. GLSL has no
/// scopes for files, and the includes may get new names with each version of the program.
/// </summary>
internal static partial class IncludeScope
{
    private const string Macro = "#define";

    /// <summary>Renames what the program's includes define if the shader does so, too. Each calls its own then.</summary>
    /// <param name="code">GLSL with its includes expanded.</param>
    /// <param name="isOurs">For each source string number of the code, whether it is one of the program's includes.</param>
    public static string Separate(string code, bool[] isOurs)
    {
        var parts = Array.ConvertAll(Part().Split(code), part =>
            (Text: part, IsOurs: SourceNumber().Match(part) is { Success: true, ValueSpan: var number } && isOurs[int.Parse(number, CultureInfo.InvariantCulture)]));
        var theirs = parts.Where(static part => !part.IsOurs).SelectMany(static part => Definitions(part.Text)).ToHashSet();
        string[] names = [.. parts.Where(static part => part.IsOurs).SelectMany(static part => Definitions(part.Text))
            .Where(found => theirs.Contains(found) || theirs.Contains((found.Name, Macro))).Select(static found => found.Name).Distinct()];
        if (names.Length == 0)
            return code;
        var shared = new Regex($@"\b(?:{string.Join('|', names)})\b");
        return string.Concat(parts.Select(part => part.IsOurs ? shared.Replace(part.Text, "$0_included") : part.Text));
    }

    /// <summary>The names that a part defines, with the types of their parameters: functions may have the same name if those differ.</summary>
    private static IEnumerable<(string Name, string Parameters)> Definitions(string part) => Definition().Matches(part).Select(static match =>
        (match.Groups["name"].Value, match.Groups["macro"].Success ? Macro : string.Join(',', Parameter().Matches(match.Groups["parameters"].Value).Select(static type => type.Value))));

    [GeneratedRegex("^(?=#line )", RegexOptions.Multiline)]
    private static partial Regex Part();

    [GeneratedRegex(@"(?<=^#line \d+ )\d+")]
    private static partial Regex SourceNumber();

    [GeneratedRegex("""
        ^[ \t]* (?:
            (?<macro> \#[ \t]*define) [ \t]+ (?<name> \w+)
            | struct \s+ (?<name> \w+)
            | const \s+ \w+ \s+ (?<name> \w+) [^;=()]* =
            | (?!else\b|return\b) \w+ \s+ (?!if\b) (?<name> \w+) \s* \( (?<parameters> [^()]*) \) \s* \{
        )
        """, RegexOptions.IgnorePatternWhitespace | RegexOptions.Multiline)]
    private static partial Regex Definition();

    // The first word of each parameter that isn't a qualifier.
    [GeneratedRegex(@"(?<=^\s*|,\s*|\b(?:const|in|out|inout|highp|mediump|lowp)\s+)(?!(?:const|in|out|inout|highp|mediump|lowp)\b)\w+")]
    private static partial Regex Parameter();
}
