using System.Text;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A linked program on the device and the values that it takes.</summary>
internal sealed class ShaderProgram
{
    private readonly uint handle;
    private readonly Uniform[] uniforms;
    private readonly SamplerSlot[] samplers;

    private MaterialState? lastMaterial;
    private long lastMaterialStamp;
    private PropertySheet? lastBlock;
    private long lastBlockStamp;
    private long lastGlobalStamp;

    private ShaderProgram(uint handle, Shader shader)
    {
        this.handle = handle;
        (uniforms, samplers) = ProgramInterface.Read(handle, shader);
    }

    /// <summary>Compiles one variant of a pass; none if that fails, with a log line for each error.</summary>
    public static ShaderProgram? Compile(Shader shader, ShaderPassSource pass, string[] keywords)
    {
        var head = new StringBuilder("#version 450 core\n");
        foreach (var keyword in keywords)
            head.Append("#define ").Append(keyword).Append(" 1\n");
        foreach (var property in shader.Properties)
            head.Append(property.Declaration).Append('\n');

        var gl = GraphicsDevice.Gl;
        var vertex = Stage(gl, ShaderType.VertexShader, $"#define VERTEX 1\n{shader.CommonCode}{pass.VertexCode}", head, shader, pass);
        var fragment = Stage(gl, ShaderType.FragmentShader, $"#define FRAGMENT 1\n{shader.CommonCode}{pass.FragmentCode}", head, shader, pass);
        if (vertex == 0 || fragment == 0)
        {
            gl.DeleteShader(vertex);
            gl.DeleteShader(fragment);
            return null;
        }
        var program = gl.CreateProgram();
        gl.AttachShader(program, vertex);
        gl.AttachShader(program, fragment);
        gl.LinkProgram(program);
        gl.DetachShader(program, vertex);
        gl.DetachShader(program, fragment);
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        if (gl.GetProgram(program, ProgramPropertyARB.LinkStatus) != 0)
            return new ShaderProgram(program, shader);
        Log.Error($"{shader.FileName}: pass {pass.Name} doesn't link: {gl.GetProgramInfoLog(program).Trim()}");
        gl.DeleteProgram(program);
        return null;
    }

    /// <summary>Makes the program current and gives it the values for a draw.</summary>
    public void Use(Shader shader, MaterialState material, PropertySheet? block)
    {
        DeviceState.UseProgram(handle);
        if (!IsUpToDate(material, block))
        {
            foreach (var uniform in uniforms)
                uniform.Set(handle, in ShaderValues.Find(uniform.Id, shader, material, block));
        }
        foreach (var sampler in samplers)
            sampler.Bind(in ShaderValues.Find(sampler.Id, shader, material, block));
    }

    public void Release() => GraphicsDevice.Release(DeviceObject.Program, handle);

    private bool IsUpToDate(MaterialState material, PropertySheet? block)
    {
        var materialStamp = material.Stamp;
        var blockStamp = block?.Stamp ?? 0;
        var globalStamp = ShaderValues.Global.Stamp;
        if (ReferenceEquals(material, lastMaterial) && materialStamp == lastMaterialStamp
            && ReferenceEquals(block, lastBlock) && blockStamp == lastBlockStamp && globalStamp == lastGlobalStamp)
            return true;
        (lastMaterial, lastMaterialStamp, lastBlock, lastBlockStamp, lastGlobalStamp) = (material, materialStamp, block, blockStamp, globalStamp);
        return false;
    }

    private static uint Stage(GL gl, ShaderType type, string code, StringBuilder head, Shader shader, ShaderPassSource pass)
    {
        var files = new List<string> { shader.FileName };
        var text = head + ShaderIncludes.Expand(code, files);
        var stage = gl.CreateShader(type);
        gl.ShaderSource(stage, text);
        gl.CompileShader(stage);
        if (gl.GetShader(stage, ShaderParameterName.CompileStatus) != 0)
            return stage;
        foreach (var line in gl.GetShaderInfoLog(stage).Split('\n', StringSplitOptions.RemoveEmptyEntries))
            Log.Error($"{CompilerMessage.Place(line, files)} (pass {pass.Name})");
        gl.DeleteShader(stage);
        return 0;
    }
}
