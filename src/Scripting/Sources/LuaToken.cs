namespace Scripting;

internal enum LuaTokenKind
{
    Name,
    Keyword,

    /// <summary>A number, a string or "...".</summary>
    Literal,
    Symbol,
}

/// <summary>A piece of a script's source code.</summary>
/// <param name="Kind">What it is.</param>
/// <param name="Start">The offset of its first byte.</param>
/// <param name="End">The offset behind its last byte.</param>
/// <param name="Symbol">The first character of a symbol; "==" and its like are 'c' for comparison, "::" is 'l' for label, ".." is 'j' for join.</param>
internal readonly record struct LuaToken(LuaTokenKind Kind, int Start, int End, char Symbol = '\0')
{
    public bool Is(char symbol) => Kind == LuaTokenKind.Symbol && Symbol == symbol;
}
