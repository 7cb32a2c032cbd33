using System.Text;

namespace Brennik;

/// <summary>Escapes strings as source code literals.</summary>
public static class StringExtensions
{
    /// <summary>Escapes a string for use in a source code literal.</summary>
    public static string ToLiteral(this string text)
    {
        var literal = new StringBuilder(text.Length + 2);
        foreach (var c in text)
        {
            var escape = c switch
            {
                '\0' => '0',
                '\a' => 'a',
                '\b' => 'b',
                '\t' => 't',
                '\n' => 'n',
                '\v' => 'v',
                '\f' => 'f',
                '\r' => 'r',
                '"' or '\'' or '\\' => c,
                _ => default,
            };
            if (escape != default)
                literal.Append('\\').Append(escape);
            else
                literal.Append(c);
        }
        return literal.ToString();
    }
}
