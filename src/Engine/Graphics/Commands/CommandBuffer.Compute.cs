/*
 * Records compute work and replays it later. Each public method only appends a Command to the list
 * shared with the other kinds of command, and Execute hands it to RunCompute through the default
 * case of Run. Vectors and matrices go into side lists, and their command holds the range. Replay
 * keeps the recording order, so a value must be recorded before the dispatch that is to see it.
 * Command's fields change their meaning with the kind, so a recording method and its case in
 * RunCompute must be changed together.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

// Compute commands.
public sealed partial class CommandBuffer
{
    /// <summary>
    /// Stands in Part in place of a kernel index and makes RunCompute call Set on the whole shader
    /// instead of Bind on one kernel.
    /// </summary>
    private const int AllKernels = int.MinValue;

    public void SetComputeFloat(ComputeShader shader, int id, float value) => SetCompute(shader, AllKernels, id, PropertyValue.From(value));

    public void SetComputeInt(ComputeShader shader, int id, int value) => SetCompute(shader, AllKernels, id, PropertyValue.From(value));

    public void SetComputeVector(ComputeShader shader, int id, Vector4 value) => SetCompute(shader, AllKernels, id, PropertyValue.From(value));

    public void SetComputeVectorArray(ComputeShader shader, int id, ReadOnlySpan<Vector4> values)
    {
        // First is read before the values are added, so it is the index where they will start.
        // With 5 vectors already recorded and 3 values, First is 5 and Count is 3, and replay
        // slices entries 5 to 7. Adding the values first would make the slice start behind them.
        commands.Add(new Command { Kind = CommandKind.SetComputeVectors, Compute = shader, Id = id, First = vectors.Count, Count = values.Length });
        vectors.AddRange(values);
    }

    public void SetComputeMatrix(ComputeShader shader, int id, in Matrix4 value)
    {
        // A single matrix is recorded as an array of one and replayed by SetMatrixArray. As with
        // the vectors, the command must be added before the matrix.
        commands.Add(new Command { Kind = CommandKind.SetComputeMatrices, Compute = shader, Id = id, First = matrices.Count, Count = 1 });
        matrices.Add(value);
    }

    public void SetComputeBuffer(ComputeShader shader, int kernel, int id, GraphicsBuffer? buffer) =>
        SetCompute(shader, kernel, id, PropertyValue.From(buffer, 0, 0));

    /// <inheritdoc cref="ComputeShader.SetTexture"/>
    [OverloadResolutionPriority(1)]
    public void SetComputeTexture(ComputeShader shader, int kernel, int id, Texture? texture, int mipLevel = 0) =>
        SetCompute(shader, kernel, id, PropertyValue.From(texture, mipLevel));

    /// <summary>Binds a texture to a kernel's sampler, or one of its mip levels to an image.</summary>
    public void SetComputeTexture(ComputeShader shader, int kernel, int id, TargetId texture, int mipLevel = 0) => commands.Add(new Command
    {
        Kind = CommandKind.SetComputeTexture,
        Compute = shader,
        Part = kernel,
        Id = id,
        Source = texture,
        First = mipLevel,
    });

    /// <summary>Dispatches work groups along each axis; nothing runs if a count is 0.</summary>
    public void Dispatch(ComputeShader shader, int kernel, int groupsX, int groupsY, int groupsZ) => commands.Add(new Command
    {
        Kind = CommandKind.Dispatch,
        Compute = shader,
        Part = kernel,
        Id = groupsX,
        First = groupsY,
        Count = groupsZ,
    });

    /// <inheritdoc cref="ComputeShader.DispatchIndirect"/>
    public void DispatchIndirect(ComputeShader shader, int kernel, GraphicsBuffer arguments, int byteOffset = 0) =>
        commands.Add(new Command { Kind = CommandKind.DispatchIndirect, Compute = shader, Part = kernel, Buffer = arguments, First = byteOffset });

    /// <inheritdoc cref="GraphicsBuffer.SetCounter"/>
    public void SetCounter(GraphicsBuffer buffer, uint value) =>
        commands.Add(new Command { Kind = CommandKind.SetCounter, Buffer = buffer, Count = (int)value });

    /// <inheritdoc cref="GraphicsBuffer.CopyCounterTo"/>
    public void CopyCounter(GraphicsBuffer source, GraphicsBuffer destination, int byteOffset) =>
        commands.Add(new Command { Kind = CommandKind.CopyCounter, Buffer = source, Value = PropertyValue.From(destination, 0, 0), First = byteOffset });

    /// <summary>Reads back what the buffer holds at this point of the commands, see <see cref="AsyncReadback"/>.</summary>
    public void RequestReadback(GraphicsBuffer buffer, Action<ReadbackResult> callback) =>
        commands.Add(new Command { Kind = CommandKind.RequestReadback, Buffer = buffer, Callback = callback });

    /// <summary>
    /// The kernel, or AllKernels, travels in Part, which alone decides how RunCompute applies the
    /// value.
    /// </summary>
    private void SetCompute(ComputeShader shader, int kernel, int id, in PropertyValue value) =>
        commands.Add(new Command { Kind = CommandKind.SetComputeValue, Compute = shader, Part = kernel, Id = id, Value = value });

    /// <summary>
    /// Gets the kinds that Run has no case for. There is no default here, so a kind without a case,
    /// or one whose guard fails, does nothing.
    /// </summary>
    private void RunCompute(in Command command)
    {
        // Null for the counter and readback commands, which record no shader; only the cases that
        // record one may use it.
        var shader = command.Compute!;
        switch (command.Kind)
        {
            // The guarded case must stay ahead of the plain one, which would otherwise take
            // AllKernels for a kernel index.
            case CommandKind.SetComputeValue when command.Part == AllKernels: shader.Set(command.Id, command.Value); break;
            case CommandKind.SetComputeValue: shader.Bind(command.Part, command.Id, command.Value); break;
            case CommandKind.SetComputeTexture:
                // The target is looked up during replay, so the result depends on the state of the
                // targets at this point of the commands, not on that at recording.
                shader.SetTexture(command.Part, command.Id, Targets.Resolve(command.Source), command.First);
                break;
            case CommandKind.SetComputeVectors:
                shader.SetVectorArray(command.Id, CollectionsMarshal.AsSpan(vectors).Slice(command.First, command.Count));
                break;
            case CommandKind.SetComputeMatrices: shader.SetMatrixArray(command.Id, Matrices(command)); break;
            // The group counts lie in Id, First and Count: a dispatch of 8 × 4 × 1 groups has Id
            // 8, First 4 and Count 1.
            case CommandKind.Dispatch: shader.Dispatch(command.Part, command.Id, command.First, command.Count); break;
            case CommandKind.DispatchIndirect: shader.DispatchIndirect(command.Part, command.Buffer!, command.First); break;
            // Count is signed, so large values pass through it as negative ones: 4,000,000,000 is
            // stored as −294,967,296, and the cast back restores it.
            case CommandKind.SetCounter when command.Buffer != null: command.Buffer.SetCounter((uint)command.Count); break;
            // The destination travels in Value, as Command has only one Buffer field. It is tested
            // at replay because it may have been destroyed since the recording; the copy is then
            // skipped.
            case CommandKind.CopyCounter when command.Buffer != null && command.Value.Reference is GraphicsBuffer { IsDestroyed: false } destination:
                command.Buffer.CopyCounterTo(destination, command.First);
                break;
            case CommandKind.RequestReadback: AsyncReadback.Request(command.Buffer, command.Callback!); break;
        }
    }
}
