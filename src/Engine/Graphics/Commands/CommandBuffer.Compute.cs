using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

// Compute commands.
public sealed partial class CommandBuffer
{
    private const int AllKernels = -1;

    public void SetComputeFloat(ComputeShader shader, int id, float value) => SetCompute(shader, AllKernels, id, PropertyValue.From(value));

    public void SetComputeInt(ComputeShader shader, int id, int value) => SetCompute(shader, AllKernels, id, PropertyValue.From(value));

    public void SetComputeVector(ComputeShader shader, int id, Vector4 value) => SetCompute(shader, AllKernels, id, PropertyValue.From(value));

    public void SetComputeVectorArray(ComputeShader shader, int id, ReadOnlySpan<Vector4> values)
    {
        commands.Add(new Command { Kind = CommandKind.SetComputeVectors, Compute = shader, Id = id, First = vectors.Count, Count = values.Length });
        vectors.AddRange(values);
    }

    public void SetComputeMatrix(ComputeShader shader, int id, in Matrix4 value)
    {
        commands.Add(new Command { Kind = CommandKind.SetComputeMatrices, Compute = shader, Id = id, First = matrices.Count, Count = 1 });
        matrices.Add(value);
    }

    public void SetComputeBuffer(ComputeShader shader, int kernel, int id, GraphicsBuffer? buffer) =>
        SetCompute(shader, kernel, id, new PropertyValue { Kind = PropertyKind.Buffer, Reference = buffer });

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

    private void SetCompute(ComputeShader shader, int kernel, int id, in PropertyValue value) =>
        commands.Add(new Command { Kind = CommandKind.SetComputeValue, Compute = shader, Part = kernel, Id = id, Value = value });

    private void RunCompute(in Command command)
    {
        var shader = command.Compute!;
        switch (command.Kind)
        {
            case CommandKind.SetComputeValue when command.Part == AllKernels: shader.Set(command.Id, command.Value); break;
            case CommandKind.SetComputeValue: shader.Bind(command.Part, command.Id, command.Value); break;
            case CommandKind.SetComputeTexture:
                var texture = PropertyValue.From(Targets.Resolve(command.Source));
                texture.Vector.X = command.First;
                shader.Bind(command.Part, command.Id, texture);
                break;
            case CommandKind.SetComputeVectors:
                shader.SetVectors(command.Id, CollectionsMarshal.AsSpan(vectors).Slice(command.First, command.Count));
                break;
            case CommandKind.SetComputeMatrices: shader.SetMatrices(command.Id, Matrices(command)); break;
            case CommandKind.Dispatch: shader.Dispatch(command.Part, command.Id, command.First, command.Count); break;
        }
    }
}
