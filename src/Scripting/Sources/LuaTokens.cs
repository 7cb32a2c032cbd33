using System.Text;

namespace Scripting;

/// <summary>Splits Lua source code into tokens.</summary>
internal static class LuaTokens
{
    private static readonly HashSet<string>.AlternateLookup<ReadOnlySpan<char>> Keywords = new HashSet<string>(
        "and break do else elseif end false for function goto if in local nil not or repeat return then true until while".Split(' ')).GetAlternateLookup<ReadOnlySpan<char>>();

    /// <returns>All tokens; those in front of the first mistake if there is one.</returns>
    public static List<LuaToken> Of(ReadOnlySpan<byte> code)
    {
        var tokens = new List<LuaToken>(code.Length / 4);
        for (var at = EndOfHeader(code); at < code.Length;)
        {
            var start = at;
            var first = (char)code[at];
            if (first is ' ' or (>= '\t' and <= '\r'))
            {
                at++;
            }
            else if (code[at..].StartsWith("--"u8))
            {
                at = EndOfLongBracket(code, at + 2) ?? EndOfLine(code, at);
            }
            else if (IsNamePart(first) && !char.IsAsciiDigit(first))
            {
                while (at < code.Length && IsNamePart((char)code[at]))
                    at++;
                tokens.Add(new LuaToken(IsIn(Keywords, code[start..at]) ? LuaTokenKind.Keyword : LuaTokenKind.Name, start, at));
            }
            else if (EndOfLiteral(code, at) is { } end)
            {
                tokens.Add(new LuaToken(LuaTokenKind.Literal, start, at = end));
            }
            else
            {
                var next = at + 1 < code.Length ? (char)code[at + 1] : '\0';
                var isComparison = next == '=' && first is '=' or '~' or '<' or '>';
                var isLabel = first == ':' && next == ':';
                var isJoin = first == '.' && next == '.';
                at += isComparison || isLabel || isJoin ? 2 : 1;
                tokens.Add(new LuaToken(LuaTokenKind.Symbol, start, at, isComparison ? 'c' : isLabel ? 'l' : isJoin ? 'j' : first));
            }
        }
        return tokens;
    }

    /// <summary>Whether a set has this name.</summary>
    public static bool IsIn(HashSet<string>.AlternateLookup<ReadOnlySpan<char>> names, ReadOnlySpan<byte> name)
    {
        const int longest = 64;
        Span<char> characters = stackalloc char[longest];
        return name.Length <= longest && names.Contains(characters[..Encoding.Latin1.GetChars(name, characters)]);
    }

    private static bool IsNamePart(char character) => char.IsAsciiLetterOrDigit(character) || character == '_' || character >= 0x80;

    /// <summary>Lua skips a byte order mark, and a first line for the system's shell.</summary>
    private static int EndOfHeader(ReadOnlySpan<byte> code)
    {
        var start = code.StartsWith("\uFEFF"u8) ? 3 : 0;
        return code[start..].StartsWith("#"u8) ? EndOfLine(code, start) : start;
    }

    private static int EndOfLine(ReadOnlySpan<byte> code, int at) =>
        code[at..].IndexOfAny((byte)'\n', (byte)'\r') is var length && length < 0 ? code.Length : at + length;

    private static int? EndOfLiteral(ReadOnlySpan<byte> code, int at)
    {
        var first = (char)code[at];
        if (first == '[')
            return EndOfLongBracket(code, at);
        if (code[at..].StartsWith("..."u8))
            return at + 3;
        if (first is '"' or '\'')
        {
            for (at++; at < code.Length && code[at] != first; at++)
            {
                if (code[at] == '\\')
                    at++;
            }
            return Math.Min(at + 1, code.Length);
        }
        if (!char.IsAsciiDigit(first) && !(first == '.' && at + 1 < code.Length && char.IsAsciiDigit((char)code[at + 1])))
            return null;
        // A sign belongs to the number behind an exponent's letter only.
        var isHexadecimal = at + 1 < code.Length && code[at + 1] is (byte)'x' or (byte)'X';
        for (at++; at < code.Length; at++)
        {
            var character = (char)code[at];
            var isSign = character is '+' or '-' && (char)(code[at - 1] | 0x20) == (isHexadecimal ? 'p' : 'e');
            if (!char.IsAsciiLetterOrDigit(character) && character != '.' && !isSign)
                break;
        }
        return at;
    }

    /// <summary>The end of a string or comment like <c>[==[ text ]==]</c>, or null if none begins here.</summary>
    private static int? EndOfLongBracket(ReadOnlySpan<byte> code, int at)
    {
        var level = 0;
        while (at + 1 + level < code.Length && code[at + 1 + level] == '=')
            level++;
        if (at + 1 + level >= code.Length || code[at] != '[' || code[at + 1 + level] != '[')
            return null;
        var close = Encoding.ASCII.GetBytes($"]{new string('=', level)}]");
        var length = code[at..].IndexOf(close);
        return length < 0 ? code.Length : at + length + close.Length;
    }
}
