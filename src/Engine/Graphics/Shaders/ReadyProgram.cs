using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A program that was compiled ahead of its first use.</summary>
internal sealed class ReadyProgram
{
    private readonly uint handle;
    private readonly GLEnum format;
    private readonly byte[] code = [];

    /// <param name="gl">The functions of the compiling thread's context.</param>
    /// <param name="program">The program, which is freed if it is kept as code.</param>
    /// <param name="asCode">
    /// Whether to keep it as the driver's own code. That takes some 20 KB instead of most of a megabyte, and up to a millisecond to load. Drivers
    /// that give out no code keep the program.
    /// </param>
    public ReadyProgram(GL gl, uint program, bool asCode)
    {
        var length = asCode ? gl.GetProgram(program, ProgramPropertyARB.ProgramBinaryLength) : 0;
        if (length > 0)
        {
            code = new byte[length];
            gl.GetProgramBinary(program, (uint)length, out _, out format, out code[0]);
            gl.DeleteProgram(program);
            return;
        }
        handle = program;
        // Other contexts see the program once the driver has finished with it.
        gl.Finish();
    }

    /// <summary>Returns the program's handle, or 0 if the driver doesn't take its code back.</summary>
    public uint Load(GL gl)
    {
        if (code.Length == 0)
            return handle;
        var program = gl.CreateProgram();
        gl.ProgramBinary(program, format, in code[0], (uint)code.Length);
        if (gl.GetProgram(program, ProgramPropertyARB.LinkStatus) != 0)
            return program;
        gl.DeleteProgram(program);
        return 0;
    }

    public void Release()
    {
        if (code.Length == 0)
            GraphicsDevice.Release(GpuResourceKind.Program, handle);
    }
}
