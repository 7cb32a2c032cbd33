using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>
/// The functions of LuaJIT's C interface that may be called from C#: those that raise no error but for lack of memory.
/// Everything else is done in Lua, below a protected call.
/// </summary>
/// <remarks>
/// Functions that can't trigger a Lua collection skip the GC transition, which is most of the cost of such short calls.
/// A collection runs finalisers, and these may call C#.
/// </remarks>
internal static unsafe partial class Lua
{
    public const int Registry = -10000;
    public const int Globals = -10002;

    /// <summary>The pseudo-index of an upvalue of the running C function, counted from 1.</summary>
    public static int Upvalue(int number) => Globals - number;

    [DllImport(LuaLibrary.Name, EntryPoint = "luaL_newstate")]
    public static extern nint NewState();

    [DllImport(LuaLibrary.Name, EntryPoint = "luaL_openlibs")]
    public static extern void OpenLibraries(nint l);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_close")]
    public static extern void Close(nint l);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_pcall")]
    public static extern int ProtectedCall(nint l, int arguments, int results, int errorHandler);

    [DllImport(LuaLibrary.Name, EntryPoint = "luaL_loadbuffer")]
    public static extern int Load(nint l, byte* code, nint length, byte* chunkName);

    [DllImport(LuaLibrary.Name, EntryPoint = "luaL_ref")]
    public static extern int Reference(nint l, int table);

    [DllImport(LuaLibrary.Name, EntryPoint = "luaL_unref")]
    public static extern void Release(nint l, int table, int reference);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_pushlstring")]
    public static extern void PushBytes(nint l, byte* bytes, nint length);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_pushcclosure")]
    public static extern void PushFunction(nint l, delegate* unmanaged[Cdecl]<nint, int> function, int upvalues);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_createtable")]
    public static extern void PushNewTable(nint l, int arraySize, int fields);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_newuserdata")]
    public static extern void* PushNewUserdata(nint l, nint size);

    /// <summary>Pushes file and line of a function that is running, counted from the current one.</summary>
    [DllImport(LuaLibrary.Name, EntryPoint = "luaL_where")]
    public static extern void PushLocation(nint l, int level);

    /// <summary>Returns the bytes of a string or number; a number is converted to a string in its stack slot.</summary>
    [DllImport(LuaLibrary.Name, EntryPoint = "lua_tolstring")]
    public static extern byte* ToBytes(nint l, int index, out nint length);

    /// <summary>Returns the bytes of a value that is known to be a string.</summary>
    [DllImport(LuaLibrary.Name, EntryPoint = "lua_tolstring"), SuppressGCTransition]
    public static extern byte* BytesOfString(nint l, int index, nint* length);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_gettop"), SuppressGCTransition]
    public static extern int Top(nint l);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_settop"), SuppressGCTransition]
    public static extern void SetTop(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_pushvalue"), SuppressGCTransition]
    public static extern void PushCopy(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_remove"), SuppressGCTransition]
    public static extern void Remove(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_insert"), SuppressGCTransition]
    public static extern void Insert(nint l, int index);

    /// <summary>Pops the top value into another stack index.</summary>
    [DllImport(LuaLibrary.Name, EntryPoint = "lua_replace"), SuppressGCTransition]
    public static extern void Replace(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_type"), SuppressGCTransition]
    public static extern LuaType TypeOf(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_tonumber"), SuppressGCTransition]
    public static extern double ToNumber(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_toboolean"), SuppressGCTransition]
    public static extern int ToBoolean(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_touserdata"), SuppressGCTransition]
    public static extern void* ToUserdata(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_topointer"), SuppressGCTransition]
    public static extern void* ToPointer(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_objlen"), SuppressGCTransition]
    public static extern nint Length(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_rawequal"), SuppressGCTransition]
    public static extern int RawEqual(nint l, int a, int b);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_pushnil"), SuppressGCTransition]
    public static extern void PushNil(nint l);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_pushnumber"), SuppressGCTransition]
    public static extern void PushNumber(nint l, double value);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_pushboolean"), SuppressGCTransition]
    public static extern void PushBoolean(nint l, int value);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_pushlightuserdata"), SuppressGCTransition]
    public static extern void PushPointer(nint l, void* pointer);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_rawget"), SuppressGCTransition]
    public static extern void RawGet(nint l, int table);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_rawset"), SuppressGCTransition]
    public static extern void RawSet(nint l, int table);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_rawgeti"), SuppressGCTransition]
    public static extern void RawGetIndex(nint l, int table, int key);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_rawseti"), SuppressGCTransition]
    public static extern void RawSetIndex(nint l, int table, int key);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_next"), SuppressGCTransition]
    public static extern int Next(nint l, int table);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_getmetatable"), SuppressGCTransition]
    public static extern int PushMetatable(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_setmetatable"), SuppressGCTransition]
    public static extern int SetMetatable(nint l, int index);

    [DllImport(LuaLibrary.Name, EntryPoint = "lua_sethook"), SuppressGCTransition]
    public static extern int SetHook(nint l, delegate* unmanaged[Cdecl]<nint, FunctionInfo*, void> hook, int events, int instructions);

    /// <summary>Finds a running function, counted from the current one. Returns 0 if there are fewer.</summary>
    [DllImport(LuaLibrary.Name, EntryPoint = "lua_getstack"), SuppressGCTransition]
    public static extern int FindRunning(nint l, int level, FunctionInfo* function);

    /// <summary>Fills in what the characters of a C string ask for.</summary>
    [DllImport(LuaLibrary.Name, EntryPoint = "lua_getinfo"), SuppressGCTransition]
    public static extern int GetInfo(nint l, byte* wanted, FunctionInfo* function);

    /// <summary>What LuaJIT tells of a running function: its lua_Debug.</summary>
    [StructLayout(LayoutKind.Sequential)]
    public struct FunctionInfo
    {
        private const int ShortSourceSize = 60;

        public int Event;
        public byte* Name;
        public byte* NameKind;
        public byte* Kind;
        public byte* Source;
        public int CurrentLine;
        public int Upvalues;
        public int Line;
        public int LastLine;
        public fixed byte ShortSource[ShortSourceSize];
        public int Frame;
    }
}
