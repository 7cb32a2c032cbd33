using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A linked OpenGL program and its inputs.</summary>
internal sealed class ShaderProgram : IDisposable
{
    private readonly uint handle;
    private readonly UInt128 sourceHash;
    private readonly Uniform[] uniforms;
    private readonly SamplerSlot[] samplers;
    private readonly ImageSlot[] images;
    private readonly BufferSlot[] buffers;

    // Numbers, as a program of a built-in shader would keep a closed bundle's material in memory.
    private long lastMaterial;
    private long lastMaterialVersion;
    private long lastBlockVersion;
    private long lastGlobalVersion;

    private ShaderProgram(uint handle, Shader shader, UInt128 sourceHash)
    {
        (this.handle, this.sourceHash) = (handle, sourceHash);
        Owner = shader;
        (uniforms, samplers, images) = ProgramInterface.Read(handle, shader);
        buffers = ProgramInterface.ReadBuffers(handle);
        ProgramCache.Add(this);
    }

    // A shader whose bundle was closed is collected without being destroyed.
    ~ShaderProgram() => Release();

    public Shader Owner { get; }

    /// <summary>When it was last drawn with, in unscaled time; 0 before the first draw. Warming up doesn't count.</summary>
    public float LastUse { get; private set; }

    /// <summary>It has to be compiled again before the next use.</summary>
    public bool IsReleased { get; private set; }

    /// <summary>The work group size of a compute program; 0 for other programs.</summary>
    public (int X, int Y, int Z) GroupSize { get; private init; }

    /// <summary>Compiles one variant of a pass, unless that was done ahead of its use. On failure it logs each error and returns null.</summary>
    public static ShaderProgram? Compile(Shader shader, ProgramSource source)
    {
        var gl = GraphicsDevice.Gl;
        var program = ShaderPrecompiler.Take(source.Hash);
        if (program == 0)
            program = source.Link(gl, logsErrors: true);
        return program == 0 ? null : new ShaderProgram(program, shader, source.Hash) { GroupSize = source.IsCompute ? ReadGroupSize(gl, program) : default };
    }

    /// <summary>Binds the program with its uniforms, textures and buffers for a draw.</summary>
    public void Use(Shader shader, MaterialState material, PropertySheet? block)
    {
        if (!ShaderVariantCollection.IsWarming)
            LastUse = Time.UnscaledNow;
        GlBindings.UseProgram(handle);
        if (!IsUpToDate(material, block))
        {
            foreach (var uniform in uniforms)
                uniform.Set(handle, in ShaderValues.Find(uniform.Id, shader, material, block));
        }
        foreach (var sampler in samplers)
        {
            ref readonly var value = ref ShaderValues.Find(sampler.Id, shader, material, block);
            sampler.Bind(in value);
            if (GroupSize != default)
                GraphicsDevice.WaitForDrawing(value.Reference);
        }
        foreach (var image in images)
            image.Bind(in ShaderValues.Find(image.Id, shader, material, block));
        foreach (var buffer in buffers)
            buffer.Bind(in ShaderValues.Find(buffer.Id, shader, material, block));
    }

    public void Dispose()
    {
        IsReleased = true;
        Release();
        GC.SuppressFinalize(this);
    }

    private void Release()
    {
        ShaderPrecompiler.GiveBack(sourceHash);
        GraphicsDevice.Release(GpuResourceKind.Program, handle);
    }

    private bool IsUpToDate(MaterialState material, PropertySheet? block)
    {
        var materialVersion = material.Version;
        var blockVersion = block?.Version ?? 0;
        var globalVersion = ShaderValues.Global.Version;
        if (material.Id == lastMaterial && materialVersion == lastMaterialVersion && blockVersion == lastBlockVersion && globalVersion == lastGlobalVersion)
            return true;
        (lastMaterial, lastMaterialVersion, lastBlockVersion, lastGlobalVersion) = (material.Id, materialVersion, blockVersion, globalVersion);
        return false;
    }

    private static (int, int, int) ReadGroupSize(GL gl, uint program)
    {
        Span<int> size = stackalloc int[3];
        gl.GetProgram(program, GLEnum.ComputeWorkGroupSize, size);
        return (size[0], size[1], size[2]);
    }
}
