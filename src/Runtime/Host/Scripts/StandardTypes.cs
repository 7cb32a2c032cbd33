// Script bindings of external types, which can't have attributes themselves.

[assembly: ScriptForeignType(typeof(Brennik.Singleton<Brennik.TexturePool>), "Brennik.Singleton_Brennik_TexturePool")]

[assembly: ScriptForeignType(typeof(Brennik.Singleton<Brennik.RuntimeGUIMgr>), "Brennik.Singleton_RuntimeGUIMgr")]
[assembly: ScriptForeignType(typeof(GC), "Std.GC", "Collect")]
[assembly: ScriptForeignType(typeof(Directory), "Std.IO.Directory", "Exists", "CreateDirectory", "GetFiles", "GetDirectories", "Delete")]
[assembly: ScriptForeignType(typeof(Path), "Std.IO.Path", "GetFileName", "GetFileNameWithoutExtension", "GetExtension", "GetDirectoryName")]
[assembly: ScriptForeignType(typeof(SearchOption), "Std.IO.SearchOption")]
[assembly: ScriptForeignType(typeof(List<string>), "Std.Collections.List_string", "New", "Add", "Remove", "Clear", "Contains")]
[assembly: ScriptForeignType(typeof(List<Sprite>), "Std.Collections.List_Sprite", "New", "Add", "Remove", "Clear", "Contains")]

// With these a script binds a function to the table that it is to get as its first argument.
[assembly: ScriptForeignType(typeof(Action), "Std.Action")]
[assembly: ScriptForeignType(typeof(Action<bool>), "Std.Action_bool")]
[assembly: ScriptForeignType(typeof(Action<int>), "Std.Action_int")]
[assembly: ScriptForeignType(typeof(Action<float>), "Std.Action_float")]
[assembly: ScriptForeignType(typeof(Action<string>), "Std.Action_string")]
[assembly: ScriptForeignType(typeof(Action<EngineObject>), "Std.Action_EngineObject")]
[assembly: ScriptForeignType(typeof(Action<GameObject>), "Std.Action_GameObject")]
[assembly: ScriptForeignType(typeof(Action<Texture>), "Std.Action_Texture")]
[assembly: ScriptForeignType(typeof(Action<Texture2D>), "Std.Action_Texture2D")]
[assembly: ScriptForeignType(typeof(Action<Tween>), "Std.Action_Tween")]
[assembly: ScriptForeignType(typeof(Action<bool, string>), "Std.Action_bool_string")]
[assembly: ScriptForeignType(typeof(Action<string, string, EngineObject>), "Std.Action_string_string_EngineObject")]
[assembly: ScriptForeignType(typeof(Func<object>), "Std.Func_object")]
