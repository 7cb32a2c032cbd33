using System.Text;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A linked OpenGL program and its inputs.</summary>
internal sealed class ShaderProgram : IDisposable
{
    private readonly uint handle;
    private readonly Uniform[] uniforms;
    private readonly SamplerSlot[] samplers;
    private readonly ImageSlot[] images;
    private readonly BufferSlot[] buffers;

    private MaterialState? lastMaterial;
    private long lastMaterialVersion;
    private PropertySheet? lastBlock;
    private long lastBlockVersion;
    private long lastGlobalVersion;

    private ShaderProgram(uint handle, Shader shader)
    {
        this.handle = handle;
        Owner = shader;
        (uniforms, samplers, images) = ProgramInterface.Read(handle, shader);
        buffers = ProgramInterface.ReadBuffers(handle);
        ProgramCache.Add(this);
    }

    // A shader whose bundle was closed is collected without being destroyed.
    ~ShaderProgram() => GraphicsDevice.Release(GpuResourceKind.Program, handle);

    public Shader Owner { get; }

    /// <summary>The last frame in which it was drawn with; 0 before the first. Warming up doesn't count.</summary>
    public long LastUse { get; private set; }

    /// <summary>It has to be compiled again before the next use.</summary>
    public bool IsReleased { get; private set; }

    /// <summary>The work group size of a compute program; 0 for other programs.</summary>
    public (int X, int Y, int Z) GroupSize { get; private init; }

    /// <summary>Compiles one variant of a pass. On failure it logs each error and returns null.</summary>
    public static ShaderProgram? Compile(Shader shader, ShaderPassSource pass, string[] keywords, InstancedLayout layout)
    {
        var head = new StringBuilder("#version 450 core\n");
        foreach (var keyword in keywords)
            head.Append("#define ").Append(keyword).Append(" 1\n");
        var declarations = head + PropertyDeclarations.Of(shader, layout, isVertexStage: false);
        var vertexDeclarations = head + PropertyDeclarations.Of(shader, layout, isVertexStage: true);
        var vertexCode = pass.VertexCode + PropertyDeclarations.VertexMain(shader, layout);

        var gl = GraphicsDevice.Gl;
        var isCompute = pass.ComputeCode.Length > 0;
        uint[] stages = isCompute
            ? [Stage(gl, ShaderType.ComputeShader, $"#define COMPUTE 1\n{shader.CommonCode}{pass.ComputeCode}", declarations, shader, pass)]
            :
            [
                Stage(gl, ShaderType.VertexShader, $"#define VERTEX 1\n{shader.CommonCode}{vertexCode}", vertexDeclarations, shader, pass),
                Stage(gl, ShaderType.FragmentShader, $"#define FRAGMENT 1\n{shader.CommonCode}{pass.FragmentCode}", declarations, shader, pass),
            ];
        if (stages.Contains(0u))
        {
            foreach (var stage in stages)
                gl.DeleteShader(stage);
            return null;
        }
        var program = gl.CreateProgram();
        foreach (var stage in stages)
            gl.AttachShader(program, stage);
        gl.LinkProgram(program);
        foreach (var stage in stages)
        {
            gl.DetachShader(program, stage);
            gl.DeleteShader(stage);
        }
        if (gl.GetProgram(program, ProgramPropertyARB.LinkStatus) != 0)
            return new ShaderProgram(program, shader) { GroupSize = isCompute ? ReadGroupSize(gl, program) : default };
        Log.Error($"{shader.FileName}: pass {pass.Name} doesn't link: {gl.GetProgramInfoLog(program).Trim()}");
        gl.DeleteProgram(program);
        return null;
    }

    /// <summary>Binds the program with its uniforms, textures and buffers for a draw.</summary>
    public void Use(Shader shader, MaterialState material, PropertySheet? block)
    {
        if (!ShaderVariantCollection.IsWarming)
            LastUse = Time.FrameCount;
        GlBindings.UseProgram(handle);
        if (!IsUpToDate(material, block))
        {
            foreach (var uniform in uniforms)
                uniform.Set(handle, in ShaderValues.Find(uniform.Id, shader, material, block));
        }
        foreach (var sampler in samplers)
            sampler.Bind(in ShaderValues.Find(sampler.Id, shader, material, block));
        foreach (var image in images)
            image.Bind(in ShaderValues.Find(image.Id, shader, material, block));
        foreach (var buffer in buffers)
            buffer.Bind(in ShaderValues.Find(buffer.Id, shader, material, block));
    }

    public void Dispose()
    {
        IsReleased = true;
        GraphicsDevice.Release(GpuResourceKind.Program, handle);
        GC.SuppressFinalize(this);
    }

    private bool IsUpToDate(MaterialState material, PropertySheet? block)
    {
        var materialVersion = material.Version;
        var blockVersion = block?.Version ?? 0;
        var globalVersion = ShaderValues.Global.Version;
        if (ReferenceEquals(material, lastMaterial) && materialVersion == lastMaterialVersion
            && ReferenceEquals(block, lastBlock) && blockVersion == lastBlockVersion && globalVersion == lastGlobalVersion)
            return true;
        (lastMaterial, lastMaterialVersion, lastBlock, lastBlockVersion, lastGlobalVersion) = (material, materialVersion, block, blockVersion, globalVersion);
        return false;
    }

    private static (int, int, int) ReadGroupSize(GL gl, uint program)
    {
        Span<int> size = stackalloc int[3];
        gl.GetProgram(program, GLEnum.ComputeWorkGroupSize, size);
        return (size[0], size[1], size[2]);
    }

    private static uint Stage(GL gl, ShaderType type, string code, string head, Shader shader, ShaderPassSource pass)
    {
        var files = new List<string> { shader.FileName };
        var text = head + ShaderIncludes.Expand(code, files);
        var stage = gl.CreateShader(type);
        SetSource(gl, stage, text);
        gl.CompileShader(stage);
        if (gl.GetShader(stage, ShaderParameterName.CompileStatus) != 0)
            return stage;
        foreach (var line in ReadCompilerLog(gl, stage).Split('\n', StringSplitOptions.RemoveEmptyEntries))
            Log.Error($"{CompilerMessage.WithFileName(line, files)} (pass {pass.Name})");
        gl.DeleteShader(stage);
        return 0;
    }

    // The string overloads of the GL binding take a length in characters for one in bytes, which breaks on non-ASCII text.
    private static unsafe void SetSource(GL gl, uint stage, string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        var length = bytes.Length;
        fixed (byte* first = bytes)
        {
            var source = first;
            gl.ShaderSource(stage, 1, &source, &length);
        }
    }

    private static unsafe string ReadCompilerLog(GL gl, uint stage)
    {
        var bytes = new byte[gl.GetShader(stage, ShaderParameterName.InfoLogLength) + 1];
        uint length;
        fixed (byte* first = bytes)
            gl.GetShaderInfoLog(stage, (uint)bytes.Length, &length, first);
        return Encoding.UTF8.GetString(bytes, 0, (int)length);
    }
}
