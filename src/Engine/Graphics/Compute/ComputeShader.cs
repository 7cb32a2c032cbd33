using System.Numerics;

namespace Engine;

/// <summary>
/// Programs for work on the device that draws nothing. Its kernels share numbers, vectors and matrices; textures and buffers
/// belong to one kernel. What isn't set here is taken from the values that hold for all shaders.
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

    /// <summary>Makes a compute shader from the text of its file. What is wrong with it is logged.</summary>
    public static ComputeShader Create(string text, string fileName)
    {
        var file = ShaderParser.Parse(text, fileName);
        foreach (var error in file.Errors)
            Log.Error(error);
        return new ComputeShader(file);
    }

    /// <summary>The compute shader with this name that is a part of the program, or none.</summary>
    public static ComputeShader? Find(string name) =>
        ShaderLibrary.FindCompute(name) is var (text, file) ? Create(text, file) : null;

    /// <summary>The number by which a kernel is dispatched, or −1.</summary>
    public int FindKernel(string name) => source.FindPass(name);

    /// <summary>How many threads work together along each axis.</summary>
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
            return; // it doesn't compile, which is in the log
        program.Use(source, values, bindings[kernel]);
        GraphicsDevice.Gl.DispatchCompute((uint)groupsX, (uint)groupsY, (uint)groupsZ);
        // Whatever comes next may read what was written.
        GraphicsDevice.Gl.MemoryBarrier(uint.MaxValue);
    }

    protected override void OnRelease() => DestroyNow(source);

    private ShaderProgram Program(int kernel) => values.Program(source.Passes[kernel]);
}
