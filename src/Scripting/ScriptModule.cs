namespace Scripting;

/// <summary>A native Lua module that scripts can require.</summary>
/// <param name="Library">The file name.</param>
/// <param name="Opener">The function that makes the module's table.</param>
public sealed record ScriptModule(string Library, string Opener)
{
    public static readonly ScriptModule Json = new("liblua5.1-cjson.so.0", "luaopen_cjson");
    public static readonly ScriptModule SafeJson = new("liblua5.1-cjson.so.0", "luaopen_cjson_safe");
    public static readonly ScriptModule Mime = new("liblua5.1-mime.so.2", "luaopen_mime_core");

    /// <summary>Throws a <see cref="DllNotFoundException"/> if LuaJIT or a module is missing, so that no game starts without scripts.</summary>
    public static void CheckAll()
    {
        foreach (var module in new[] { Json, SafeJson, Mime })
            LuaLibrary.Opener(module.Library, module.Opener);
    }
}
