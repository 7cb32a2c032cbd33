/*
 * Replays the recorded commands in order. Execute wraps them in a debug group if the buffer has a
 * name, and Run sends each to the code for its kind, with compute, counter and readback commands
 * going on to RunCompute. Commands refer to matrices, vectors and copies by index into the side
 * lists, so these must stay unchanged until the replay is over. The lists aren't emptied here,
 * which allows another execution.
 */
using System.Runtime.InteropServices;
using System.Text;
using Silk.NET.OpenGL;

namespace Engine;

// Execution of the recorded commands.
public sealed partial class CommandBuffer
{
    /// <summary>Executes the commands now; afterwards the buffer can be executed again, cleared or released.</summary>
    public void Execute()
    {
        if (Name.Length > 0)
            BeginGroup(Name);
        // The group is closed even if a command throws, so that pushes and pops stay balanced.
        try
        {
            // The span looks straight into the list's storage and spares a copy of the large
            // struct. Nothing that runs in the loop may therefore record into this buffer.
            foreach (ref readonly var command in CollectionsMarshal.AsSpan(commands))
                Run(command);
        }
        finally
        {
            if (Name.Length > 0)
                EndGroup();
        }
    }

    private void Run(in Command command)
    {
        switch (command.Kind)
        {
            case CommandKind.SetTarget: Targets.Bind(command.Target, command.Source, command.Id); break;
            case CommandKind.Clear: Targets.Clear(command.Flag1, command.Flag2, Color.From(command.Value.Vector)); break;
            case CommandKind.AcquireTarget: NamedTargets.Acquire(command.Id, command.Descriptor, (FilterMode)command.Part); break;
            case CommandKind.ReleaseTarget: NamedTargets.Release(command.Id); break;
            case CommandKind.Blit:
                // A source that is none means that the texture was recorded directly; otherwise
                // the target is looked up now.
                DrawCalls.Blit(command.Source.IsNone ? command.Texture : Targets.Resolve(command.Source), command.Target, command.Material, command.Id, command.Block);
                break;
            case CommandKind.SetGlobalValue: ShaderValues.Global.Set(command.Id, command.Value); break;
            case CommandKind.SetGlobalTexture: Shader.SetGlobalTexture(command.Id, Targets.Resolve(command.Source)); break;
            case CommandKind.SetGlobalVectors:
                Shader.SetGlobalVectorArray(command.Id, CollectionsMarshal.AsSpan(vectors).Slice(command.First, command.Count));
                break;
            case CommandKind.SetGlobalMatrices: Shader.SetGlobalMatrixArray(command.Id, Matrices(command)); break;
            case CommandKind.SetKeyword: ShaderValues.GlobalKeywords.Set(command.Id, command.Flag1); break;
            // Three matrices in a row: view, projection, and the projection whose inverse shaders
            // get. With First at 6 they are entries 6, 7 and 8.
            case CommandKind.SetView: ViewBlock.Set(matrices[command.First], matrices[command.First + 1], matrices[command.First + 2]); break;
            case CommandKind.SetViewport: Targets.SetViewport(Area(command)); break;
            case CommandKind.SetScissor: Targets.SetScissor(Area(command)); break;
            case CommandKind.EndScissor: Targets.SetScissor(null); break;
            case CommandKind.InvertCulling: RenderStates.InvertCulling = command.Flag1; break;
            case CommandKind.DrawMesh: DrawMesh(command); break;
            case CommandKind.DrawIndirect: DrawIndirect(command); break;
            case CommandKind.CopyTexture: copies[command.First].Run(); break;
            case CommandKind.BeginGroup: BeginGroup(command.Label!); break;
            case CommandKind.EndGroup: EndGroup(); break;
            // A new kind that gets no case here or in RunCompute is ignored without an error.
            default: RunCompute(command); break;
        }
    }

    /// <summary>
    /// A view into the list, not a copy; it must be used before matrices can grow.
    /// </summary>
    private ReadOnlySpan<Matrix4> Matrices(in Command command) =>
        CollectionsMarshal.AsSpan(matrices).Slice(command.First, command.Count);

    private static Rect Area(in Command command) =>
        new(command.Value.Vector.X, command.Value.Vector.Y, command.Value.Vector.Z, command.Value.Vector.W);

    private static unsafe void BeginGroup(string name)
    {
        const int longest = 64;
        var text = stackalloc byte[longest];
        // A name of more than 64 bytes in UTF-8 makes this return false rather than throw. The
        // group is pushed all the same, so the later pop has its match. No terminating zero is
        // needed, as the length is passed along.
        Encoding.UTF8.TryGetBytes(name, new Span<byte>(text, longest), out var length);
        GraphicsDevice.Gl.PushDebugGroup(DebugSource.DebugSourceApplication, 0, (uint)length, text);
    }

    /// <summary>
    /// Closes the group opened last, so recorded groups must come in pairs; an extra end would
    /// close the group that Execute opened.
    /// </summary>
    private static void EndGroup() => GraphicsDevice.Gl.PopDebugGroup();
}
