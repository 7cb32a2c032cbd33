using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// A set of compute kernels. They share numbers, vectors and matrices; textures and buffers
/// are bound for each kernel. Whatever isn't set here comes from the global shader values.
/// </summary>
public sealed class ComputeShader : EngineObject
{
    private static long drawsAtBarrier;

    private readonly Shader source;
    private readonly MaterialState values;
    private readonly PropertySheet[] bindings;

    private ComputeShader(ShaderFile file)
    {
        source = new Shader(file);
        Name = file.Name;
        values = new MaterialState(source);
        bindings = [.. source.Passes.Select(static _ => new PropertySheet())];
    }

    /// <summary>Creates a compute shader from its source. Errors are logged.</summary>
    public static ComputeShader Create(string text, string fileName)
    {
        var file = ShaderParser.Parse(text, fileName);
        foreach (var error in file.Errors)
            Log.Error(error);
        return new ComputeShader(file);
    }

    /// <summary>Creates the embedded compute shader with this name, or returns null.</summary>
    public static ComputeShader? Find(string name) =>
        ShaderLibrary.FindCompute(name) is var (text, file) ? Create(text, file) : null;

    /// <summary>The index of a kernel, or −1.</summary>
    public int FindKernel(string name) => source.FindPass(name);

    /// <summary>The work group size of a kernel.</summary>
    public (int X, int Y, int Z) GetGroupSize(int kernel) => Program(kernel).GroupSize;

    public void SetFloat(int id, float value) => Set(id, PropertyValue.From(value));

    public void SetInt(int id, int value) => Set(id, PropertyValue.From(value));

    public void SetVector(int id, Vector4 value) => Set(id, PropertyValue.From(value));

    public void SetMatrix(int id, in Matrix4 value) => SetMatrixArray(id, new ReadOnlySpan<Matrix4>(in value));

    public void SetVectorArray(int id, ReadOnlySpan<Vector4> value) => values.Values.SetArray(id, PropertyKind.Vectors, value);

    public void SetMatrixArray(int id, ReadOnlySpan<Matrix4> value) => values.Values.SetArray(id, PropertyKind.Matrices, value);

    /// <summary>Binds a texture to a kernel's sampler, or one mip level of a render texture to an image.</summary>
    public void SetTexture(int kernel, int id, Texture? texture, int mipLevel = 0) => Bind(kernel, id, PropertyValue.From(texture, mipLevel));

    public void SetBuffer(int kernel, int id, GraphicsBuffer? buffer) => Bind(kernel, id, PropertyValue.From(buffer, 0, 0));

    /// <summary>Dispatches work groups along each axis; nothing runs if a count is 0.</summary>
    public void Dispatch(int kernel, int groupsX, int groupsY, int groupsZ)
    {
        if (groupsX <= 0 || groupsY <= 0 || groupsZ <= 0 || !TryUse(kernel))
            return;
        BeforeDispatch();
        GraphicsDevice.Gl.DispatchCompute((uint)groupsX, (uint)groupsY, (uint)groupsZ);
        InsertBarrier();
    }

    /// <summary>Dispatches as many work groups as three unsigned integers in a buffer say.</summary>
    public void DispatchIndirect(int kernel, GraphicsBuffer arguments, int byteOffset = 0)
    {
        if (arguments == null || !TryUse(kernel))
            return;
        arguments.CheckBytes(byteOffset, 3 * sizeof(uint));
        GraphicsDevice.Gl.BindBuffer(BufferTargetARB.DispatchIndirectBuffer, arguments.Handle);
        BeforeDispatch();
        GraphicsDevice.Gl.DispatchComputeIndirect(byteOffset);
        InsertBarrier();
    }

    internal void Set(int id, in PropertyValue value) => values.Values.Set(id, value);

    internal void Bind(int kernel, int id, in PropertyValue value) => bindings[Checked(kernel)].Set(id, value);

    protected override void OnRelease() => DestroyNow(source);

    /// <summary>
    /// Any later command may read what a kernel wrote: as a buffer, a texture, vertices or indirect arguments. The software rasteriser
    /// runs a kernel inside its dispatch, where a barrier would only wait for all its threads.
    /// It doesn't know which buffers fragments are still to read, so no kernel may overwrite one that a fragment stage reads.
    /// </summary>
    private static void InsertBarrier()
    {
        if (GraphicsDevice.IsLlvmpipe)
            return;
        GraphicsDevice.Gl.MemoryBarrier(uint.MaxValue);
        drawsAtBarrier = DrawCalls.Count;
    }

    /// <summary>Draws since the last barrier may still read what the kernel overwrites.</summary>
    private static void BeforeDispatch()
    {
        if (drawsAtBarrier != DrawCalls.Count)
            InsertBarrier();
    }

    private bool TryUse(int kernel)
    {
        if (IsDestroyed)
            return false;
        var program = Program(kernel);
        if (program.GroupSize == default)
            return false; // the compile error has been logged
        program.Use(source, values, bindings[kernel]);
        ViewBlock.Upload();
        return true;
    }

    private ShaderProgram Program(int kernel) => values.Program(source.Passes[Checked(kernel)]);

    private int Checked(int kernel) => (uint)kernel < (uint)bindings.Length
        ? kernel
        : throw new ArgumentOutOfRangeException(nameof(kernel), $"The compute shader '{Name}' has no kernel {kernel}.");
}
