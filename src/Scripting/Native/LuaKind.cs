namespace Scripting;

/// <summary>The kinds of Lua values; the numbers are LuaJIT's.</summary>
public enum LuaKind
{
    None = -1,
    Nil = 0,
    Boolean = 1,
    Pointer = 2,
    Number = 3,
    Text = 4,
    Table = 5,
    Function = 6,
    Object = 7,
    Thread = 8,

    /// <summary>A 64-bit integer or another value of LuaJIT's foreign function interface.</summary>
    Native = 10,
}
