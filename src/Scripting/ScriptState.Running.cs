using System.Text;

namespace Scripting;

// Running scripts.
public sealed unsafe partial class ScriptState
{
    /// <summary>Runs a chunk of Lua.</summary>
    /// <param name="code">The source code.</param>
    /// <param name="chunkName">The name that messages show.</param>
    /// <returns>Its first result.</returns>
    public object? Run(string code, string chunkName = "chunk") => Run(Encoding.UTF8.GetBytes(code), chunkName);

    /// <summary>Runs a script of the loader; its name is what <c>require</c> takes, with or without extension.</summary>
    public object? RunFile(string name) =>
        Run(Loader.Read(name) ?? throw new ScriptException($"cannot open {name}"), "@" + Loader.FileOf(name));

    /// <inheritdoc cref="Run(string, string)"/>
    public object? Run(byte[] code, string chunkName)
    {
        using var call = new ScriptInvocation(this);
        if (!Load(call.Stack, code, chunkName))
            throw TakeError(call.Stack);
        call.Run(results: 1);
        return call.Result<object?>();
    }

    /// <summary>Compiles a script and pushes its function, or pushes the error.</summary>
    private static bool Load(ScriptStack stack, byte[] code, string chunkName)
    {
        foreach (var rewritten in ValueWrites.Rewrite(code))
        {
            if (Compile(stack, rewritten, chunkName))
                return true;
            stack.Pop();
        }
        // Without such assignments, or with a mistake, which is shown as it stands in the author's own code.
        return Compile(stack, code, chunkName);
    }

    private static bool Compile(ScriptStack stack, ReadOnlySpan<byte> code, string chunkName)
    {
        Span<byte> name = stackalloc byte[Encoding.UTF8.GetMaxByteCount(chunkName.Length) + 1];
        name[Encoding.UTF8.GetBytes(chunkName, name)] = 0;
        fixed (byte* start = code, nameStart = name)
            return Lua.Load(stack.Pointer, start, code.Length, nameStart) == 0;
    }

    /// <summary>Finds a required script: pushes its chunk, or a message that says where it was looked for.</summary>
    private static int Search(ScriptStack stack)
    {
        var name = stack.String(1)!;
        var path = name.Replace('.', '/');
        if (Active.Loader.Read(path) is not { } code)
            stack.Push($"\n\tno script '{path}'");
        else if (!Load(stack, code, "@" + Active.Loader.FileOf(path)))
            throw new ScriptException($"error loading module '{name}':\n\t{stack.Text(stack.Count)}");
        return 1;
    }
}
