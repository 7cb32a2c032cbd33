using System.Numerics;

namespace Engine;

/// <summary>
/// A set of compute kernels. They share numbers, vectors and matrices; textures and buffers
/// are bound for each kernel. Whatever isn't set here comes from the global shader values.
/// </summary>
public sealed class ComputeShader : EngineObject
{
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

    internal void Set(int id, in PropertyValue value) => values.Values.Set(id, value);

    internal void SetVectors(int id, ReadOnlySpan<Vector4> vectors) => values.Values.SetArray(id, PropertyKind.Vectors, vectors);

    internal void SetMatrices(int id, ReadOnlySpan<Matrix4> matrices) => values.Values.SetArray(id, PropertyKind.Matrices, matrices);

    internal void Bind(int kernel, int id, in PropertyValue value) => bindings[kernel].Set(id, value);

    internal void Dispatch(int kernel, int groupsX, int groupsY, int groupsZ)
    {
        if (groupsX <= 0 || groupsY <= 0 || groupsZ <= 0)
            return;
        var program = Program(kernel);
        if (program.GroupSize == default)
            return; // the compile error has been logged
        program.Use(source, values, bindings[kernel]);
        GraphicsDevice.Gl.DispatchCompute((uint)groupsX, (uint)groupsY, (uint)groupsZ);
        // Any later command may read what the kernel wrote.
        GraphicsDevice.Gl.MemoryBarrier(uint.MaxValue);
    }

    protected override void OnRelease() => DestroyNow(source);

    private ShaderProgram Program(int kernel) => values.Program(source.Passes[kernel]);
}
