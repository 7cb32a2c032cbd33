using System.Globalization;
using System.Text.RegularExpressions;
using NGettext.Plural;

namespace Packer;

/// <summary>The rule in a catalog's header that says which plural form belongs to which number: "nplurals=2; plural=n != 1;".</summary>
internal static partial class PluralForms
{
    /// <summary>Rules repeat after 100 or, in a few languages, for a million.</summary>
    private const int NumbersToTry = 1000;

    /// <summary>How many forms each text needs; 0 if the rule doesn't say.</summary>
    public static int Count(string rule) => int.TryParse(Number().Match(rule).Groups[1].ValueSpan, CultureInfo.InvariantCulture, out var count) ? count : 0;

    /// <summary>What is wrong with a rule, or null.</summary>
    public static string? FindProblem(string rule)
    {
        try
        {
            var parsed = new AstPluralRuleGenerator(rule).CreateRule(CultureInfo.InvariantCulture);
            for (var n = 0; n < NumbersToTry; n++)
            {
                if (parsed.Evaluate(n) is var form && (form < 0 || form >= parsed.NumPlurals))
                    return $"it gives {n} the form {form}, and the forms are 0 to {parsed.NumPlurals - 1}";
            }
            return null;
        }
        catch (Exception e)
        {
            // The parser throws exceptions of many types.
            return e.Message;
        }
    }

    [GeneratedRegex(@"nplurals\s*=\s*(\d+)")]
    private static partial Regex Number();
}
