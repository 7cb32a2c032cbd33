namespace Brennik;

/// <summary>The script source folders on a developer's machine, and which optional modules are enabled.</summary>
[OutlivesRestart]
public static class LuaConst
{
    public static readonly string luaDir = Application.DataFolder + "/Game/Lua";
    public static readonly string bindingLuaDir = Application.DataFolder + "/Binding/Lua";
    public static readonly string luaCoreDir = Application.DataFolder + "/../../../core/lua";
    public static readonly string foreignLuaDir = Application.DataFolder + "/Foreign/Lua";
    public static readonly string osDir = "Android";
    public static readonly string luaResDir = $"{Application.PersistentDataFolder}/{osDir}/Lua";
    public static readonly string zbsDir = luaResDir + "/mobdebug/";

    public static bool openLuaSocket { get; set; }

    public static bool openLuaDebugger { get; set; }
}
