// What scripts see of the standard library.

[assembly: ScriptForeignType(typeof(GC), "Std.GC", "Collect")]
[assembly: ScriptForeignType(typeof(File), "Std.IO.File", "Exists", "ReadAllText")]
[assembly: ScriptForeignType(typeof(Directory), "Std.IO.Directory", "Exists", "CreateDirectory")]
