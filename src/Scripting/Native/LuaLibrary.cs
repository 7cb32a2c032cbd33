using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>Loads LuaJIT and the C modules that scripts may require. A release has its own beside the program; else they are the system's.</summary>
internal static unsafe partial class LuaLibrary
{
    public const string Name = "libluajit-5.1.so.2";

    private const int Now = 2;

    // The C modules aren't linked with LuaJIT: they find its functions only if these are visible to the whole process.
    private const int Global = 0x100;

    private static readonly Lazy<nint> LuaJit = new(LoadLuaJit);

#pragma warning disable CA2255 // Calls into the library can come from anywhere in this assembly.
    [ModuleInitializer]
    internal static void Initialize() =>
        NativeLibrary.SetDllImportResolver(typeof(LuaLibrary).Assembly, static (name, _, _) => name == Name ? LuaJit.Value : 0);
#pragma warning restore CA2255

    /// <summary>The address of one of LuaJIT's own functions.</summary>
    public static nint Function(string name) => NativeLibrary.GetExport(LuaJit.Value, name);

    /// <summary>The address of a module's opener, the C function that makes the module's table.</summary>
    public static nint Opener(string library, string function)
    {
        _ = LuaJit.Value;
        var errors = new List<string>();
        foreach (var file in new[] { BesideProgram(library), library })
        {
            if (TryOpen(file, 0, errors) is not 0 and var module)
                return NativeLibrary.GetExport(module, function);
        }
        throw Failure(library, errors);
    }

    /// <summary>Whether this LuaJIT may compile scripts.</summary>
    public static bool MayCompile { get; private set; }

    /// <summary>
    /// Before November 2023 LuaJIT compiled ordinary scripts wrongly: tables in use were freed, loops ended early, and lengths and fields
    /// had old values. Since August 2023 its version ends with the time of its last change.
    /// </summary>
    internal static bool CompilesRightly(string version)
    {
        const int lastFix = 1699228800;
        return !(version.Split('.', '-') is [_, _, var time, ..] && long.TryParse(time, out var seconds) && seconds < lastFix);
    }

    /// <summary>A release that was made on an older system brings a LuaJIT that can only interpret, and the player's may be a better one.</summary>
    private static nint LoadLuaJit()
    {
        var errors = new List<string>();
        var best = "";
        // The loader takes a name without a folder for any library of that name that is loaded already. So the system's comes first.
        foreach (var file in new[] { Name, BesideProgram(Name) })
        {
            var library = TryOpen(file, 0, errors);
            if (library == 0)
                continue;
            var version = Version(library);
            NativeLibrary.Free(library);
            if (version is null)
                errors.Add($"{file} is too old");
            else if (CompilesRightly(version) is var isRight && (isRight || !MayCompile))
                (best, MayCompile) = (file, isRight);
        }
        return best.Length > 0 ? TryOpen(best, Global, errors) : throw Failure(Name, errors);
    }

    /// <summary>Null for a LuaJIT that lacks what the base scripts need.</summary>
    private static string? Version(nint library)
    {
        var newState = (delegate* unmanaged[Cdecl]<nint>)NativeLibrary.GetExport(library, "luaL_newstate");
        var openLibraries = (delegate* unmanaged[Cdecl]<nint, void>)NativeLibrary.GetExport(library, "luaL_openlibs");
        var load = (delegate* unmanaged[Cdecl]<nint, byte*, int>)NativeLibrary.GetExport(library, "luaL_loadstring");
        var call = (delegate* unmanaged[Cdecl]<nint, int, int, int, int>)NativeLibrary.GetExport(library, "lua_pcall");
        var toText = (delegate* unmanaged[Cdecl]<nint, int, nint, nint>)NativeLibrary.GetExport(library, "lua_tolstring");
        var close = (delegate* unmanaged[Cdecl]<nint, void>)NativeLibrary.GetExport(library, "lua_close");

        var state = newState();
        openLibraries(state);
        fixed (byte* code = "require('string.buffer') return jit.version"u8)
        {
            var version = load(state, code) == 0 && call(state, 0, 1, 0) == 0 ? Marshal.PtrToStringUTF8(toText(state, -1, 0)) : null;
            close(state);
            return version;
        }
    }

    private static string BesideProgram(string name) => Path.Join(AppContext.BaseDirectory, name);

    private static nint TryOpen(string file, int flags, List<string> errors)
    {
        LastError(); // Binding the function on its first call would clear the error.
        var library = Open(file, Now | flags);
        if (library == 0)
            errors.Add(Marshal.PtrToStringUTF8(LastError()) ?? file);
        return library;
    }

    private static DllNotFoundException Failure(string name, List<string> errors) => new($"{name} could not be loaded: {string.Join("; ", errors)}");

    [LibraryImport("libc", EntryPoint = "dlopen", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint Open(string name, int flags);

    [LibraryImport("libc", EntryPoint = "dlerror")]
    private static partial nint LastError();
}
