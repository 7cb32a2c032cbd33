// What scripts see of types that can't carry marks themselves.

[assembly: ScriptForeignType(typeof(Brennik.Singleton<Brennik.TexturePool>), "Brennik.Singleton_Brennik_TexturePool")]
[assembly: ScriptForeignType(typeof(GC), "Std.GC", "Collect")]
[assembly: ScriptForeignType(typeof(File), "Std.IO.File", "Exists", "ReadAllText")]
[assembly: ScriptForeignType(typeof(Directory), "Std.IO.Directory", "Exists", "CreateDirectory")]
