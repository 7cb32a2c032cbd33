using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>
/// A native trampoline between Lua and C#. A Lua error unwinds the stack to whoever catches it, which
/// ends the process if there is C# code on the way. So C# returns that it has failed, and the error is raised here, when
/// nothing of C# is left on the stack. It costs a quarter of what a Lua function with the same task does.
/// </summary>
internal static unsafe partial class Trampoline
{
    private const int PageSize = 4096;
    private const int Read = 1, Write = 2, Execute = 4;
    private const int PrivateMemory = 0x22;
    private const int Address = 8;

    /// <summary>Makes a C function for Lua that calls another one and raises its topmost value if that returns -1.</summary>
    public static delegate* unmanaged[Cdecl]<nint, int> To(delegate* unmanaged[Cdecl]<nint, int> function)
    {
        if (RuntimeInformation.ProcessArchitecture != Architecture.X64)
            throw new PlatformNotSupportedException("Scripts run on x64 processors only.");
        ReadOnlySpan<byte> code =
        [
            0x53,                   // push rbx
            0x48, 0x89, 0xfb,       // mov rbx, rdi         the Lua state
            0x48, 0xb8, .. stackalloc byte[Address], // mov rax, function
            0xff, 0xd0,             // call rax
            0x85, 0xc0,             // test eax, eax
            0x78, 0x02,             // js raise
            0x5b,                   // pop rbx
            0xc3,                   // ret
            0x48, 0x89, 0xdf,       // raise: mov rdi, rbx
            0x5b,                   // pop rbx
            0x48, 0xb8, .. stackalloc byte[Address], // mov rax, lua_error
            0xff, 0xe0,             // jmp rax
        ];
        const int functionAt = 6;
        const int raiseAt = 28;
        var memory = Allocate(0, PageSize, Read | Write, PrivateMemory, -1, 0);
        var page = new Span<byte>((void*)memory, PageSize);
        code.CopyTo(page);
        BinaryPrimitives.WriteInt64LittleEndian(page[functionAt..], (nint)function);
        BinaryPrimitives.WriteInt64LittleEndian(page[raiseAt..], LuaLibrary.Function("lua_error"));
        if (Protect(memory, PageSize, Read | Execute) != 0)
            throw new InvalidOperationException("The system allows no generated code, which scripts need.");
        return (delegate* unmanaged[Cdecl]<nint, int>)memory;
    }

    [LibraryImport("libc", EntryPoint = "mmap")]
    private static partial nint Allocate(nint address, nint length, int protection, int flags, int file, nint offset);

    [LibraryImport("libc", EntryPoint = "mprotect")]
    private static partial int Protect(nint address, nint length, int protection);
}
