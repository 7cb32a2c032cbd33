namespace Scripting;

/// <summary>The types of Lua values; the numbers are LuaJIT's.</summary>
public enum LuaType
{
    None = -1,
    Nil = 0,
    Boolean = 1,
    LightUserdata = 2,
    Number = 3,
    String = 4,
    Table = 5,
    Function = 6,
    Userdata = 7,
    Thread = 8,

    /// <summary>A 64-bit integer or another value of LuaJIT's foreign function interface.</summary>
    CData = 10,
}
