using System.IO.Hashing;
using System.Runtime.InteropServices;
using System.Text;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The GLSL of one variant of a shader pass. It can be compiled on any thread that has an OpenGL context.</summary>
internal sealed class ProgramSource
{
    private readonly ShaderFile shader;
    private readonly ShaderPassSource pass;

    /// <summary>The code of each stage in two parts. Only the second one has includes.</summary>
    private readonly (ShaderType Type, string Head, string Code)[] stages;

    /// <param name="shader">The shader's file.</param>
    /// <param name="pass">One of its passes.</param>
    /// <param name="keywords">The keywords that are on, and the macros of the pass.</param>
    /// <param name="layout">The properties that vary per instance.</param>
    public ProgramSource(ShaderFile shader, ShaderPassSource pass, IEnumerable<string> keywords, InstancedLayout layout)
    {
        (this.shader, this.pass) = (shader, pass);
        var head = new StringBuilder("#version 450 core\n");
        foreach (var keyword in keywords)
            head.Append("#define ").Append(keyword).Append(" 1\n");
        var declarations = head + PropertyDeclarations.Of(shader, layout, isVertexStage: false);
        stages = IsCompute
            ? [(ShaderType.ComputeShader, declarations, $"#define COMPUTE 1\n{shader.CommonCode}{pass.ComputeCode}")]
            :
            [
                (ShaderType.VertexShader, head + PropertyDeclarations.Of(shader, layout, isVertexStage: true),
                    $"#define VERTEX 1\n{shader.CommonCode}{pass.VertexCode}{PropertyDeclarations.VertexMain(shader, layout)}"),
                (ShaderType.FragmentShader, declarations, $"#define FRAGMENT 1\n{shader.CommonCode}{pass.FragmentCode}"),
            ];
        var hash = new XxHash128();
        foreach (var (_, first, code) in stages)
        {
            hash.Append(MemoryMarshal.AsBytes(first.AsSpan()));
            ShaderIncludes.AddTo(hash, code);
        }
        Hash = hash.GetCurrentHashAsUInt128();
    }

    public bool IsCompute => pass.ComputeCode.Length > 0;

    /// <summary>Equal for equal code.</summary>
    public UInt128 Hash { get; }

    /// <summary>Compiles and links the program, and returns its handle or 0.</summary>
    /// <param name="gl">The functions of the calling thread's context.</param>
    /// <param name="logsErrors">Whether errors are logged.</param>
    public uint Link(GL gl, bool logsErrors)
    {
        var compiled = Array.ConvertAll(stages, stage => Compile(gl, stage.Type, stage.Head, stage.Code, logsErrors));
        if (compiled.Contains(0u))
        {
            foreach (var stage in compiled)
                gl.DeleteShader(stage);
            return 0;
        }
        var program = gl.CreateProgram();
        foreach (var stage in compiled)
            gl.AttachShader(program, stage);
        gl.LinkProgram(program);
        foreach (var stage in compiled)
        {
            gl.DetachShader(program, stage);
            gl.DeleteShader(stage);
        }
        if (gl.GetProgram(program, ProgramPropertyARB.LinkStatus) != 0)
            return program;
        if (logsErrors)
            Log.Error($"{shader.FileName}: pass {pass.Name} doesn't link: {gl.GetProgramInfoLog(program).Trim()}");
        gl.DeleteProgram(program);
        return 0;
    }

    private uint Compile(GL gl, ShaderType type, string head, string code, bool logsErrors)
    {
        var (text, files) = ShaderIncludes.Expand(code);
        var stage = gl.CreateShader(type);
        if (TryCompile(gl, stage, head + text))
            return stage;
        var separate = IncludeScope.Separate(text, [false, .. files.Select(ShaderIncludes.IsBuiltIn)], ReadCompilerLog(gl, stage));
        if (separate != text && TryCompile(gl, stage, head + separate))
            return stage;
        if (logsErrors)
        {
            foreach (var line in ReadCompilerLog(gl, stage).Split('\n', StringSplitOptions.RemoveEmptyEntries))
                Log.Error($"{CompilerMessage.WithFileName(line, [shader.FileName, .. files])} (pass {pass.Name})");
        }
        gl.DeleteShader(stage);
        return 0;
    }

    private static bool TryCompile(GL gl, uint stage, string text)
    {
        SetSource(gl, stage, Encoding.UTF8.GetBytes(text));
        gl.CompileShader(stage);
        return gl.GetShader(stage, ShaderParameterName.CompileStatus) != 0;
    }

    // The string overloads of the GL binding take a length in characters for one in bytes, which breaks on non-ASCII text.
    private static unsafe void SetSource(GL gl, uint stage, byte[] text)
    {
        var length = text.Length;
        fixed (byte* first = text)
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
