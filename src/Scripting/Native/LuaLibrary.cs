using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>Loads LuaJIT and the C modules that scripts may require, from the system's packages.</summary>
internal static partial class LuaLibrary
{
    public const string Name = "libluajit-5.1.so.2";

    private const int Now = 2;

    // The C modules aren't linked with LuaJIT: they find its functions only if these are visible to the whole process.
    private const int Global = 0x100;

#pragma warning disable CA2255 // Calls into the library can come from anywhere in this assembly.
    [ModuleInitializer]
    internal static void Initialize() =>
        NativeLibrary.SetDllImportResolver(typeof(LuaLibrary).Assembly, static (name, _, _) => name == Name ? Load(name) : 0);
#pragma warning restore CA2255

    /// <summary>The address of a module's opener, the C function that makes the module's table.</summary>
    public static nint Opener(string library, string function) => NativeLibrary.GetExport(Load(library), function);

    private static nint Load(string name)
    {
        if (name != Name)
            Load(Name);
        LastError(); // Binding the function on its first call would clear the error.
        var library = Open(name, Now | Global);
        var error = Marshal.PtrToStringUTF8(LastError());
        return library != 0 ? library : throw new DllNotFoundException($"{name} could not be loaded: {error}");
    }

    [LibraryImport("libc", EntryPoint = "dlopen", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint Open(string name, int flags);

    [LibraryImport("libc", EntryPoint = "dlerror")]
    private static partial nint LastError();
}
