using System.Globalization;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// Lets a game's shader have functions, constants and structs of its own whose names are also those of the program's includes. GLSL has no
/// scopes for files, and the includes may get new names with each version of the program.
/// </summary>
internal static partial class IncludeScope
{
    /// <summary>Renames what the program's includes define if the shader does so, too, and the compiler complains of it. Each calls its own then.</summary>
    /// <param name="code">GLSL with its includes expanded.</param>
    /// <param name="isOurs">For each source string number of the code, whether it is one of the program's includes.</param>
    /// <param name="errors">What the compiler says of the code.</param>
    public static string Separate(string code, bool[] isOurs, string errors)
    {
        string[] names = [.. Section().Matches(code).Where(section => !IsOurs(section)).SelectMany(static section => Definition().Matches(section.Value))
            .Select(static found => found.Groups["name"].Value).Distinct().Where(name => name != "main" && Regex.IsMatch(errors, $@"\b{name}\b"))];
        if (names.Length == 0)
            return code;
        var shared = new Regex($@"\b(?:{string.Join('|', names)})\b");
        return Section().Replace(code, section => IsOurs(section) ? shared.Replace(section.Value, "$0_included") : section.Value);

        bool IsOurs(Match section) => isOurs[int.Parse(section.Groups["file"].ValueSpan, CultureInfo.InvariantCulture)];
    }

    [GeneratedRegex(@"^#line \d+ (?<file>\d+)\n(?:(?!#line ).*\n)*", RegexOptions.Multiline)]
    private static partial Regex Section();

    [GeneratedRegex(@"^\s*(?:struct\s+(?<name>\w+)|const\s+\w+\s+(?<name>\w+)|\w+\s+(?!if\b)(?<name>\w+)\s*\([^()]*\)\s*\{)", RegexOptions.Multiline)]
    private static partial Regex Definition();
}
