using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A reusable list of graphics commands. Recorded draws keep the material values they had when they were recorded.</summary>
public sealed partial class CommandBuffer
{
    private static readonly Stack<CommandBuffer> Free = new();

    private readonly List<Command> commands = [];
    private readonly List<Matrix4> matrices = [];
    private readonly List<Vector4> vectors = [];
    private readonly List<TextureCopy> copies = [];
    private readonly List<PropertySheet> blocks = [];
    private int usedBlocks;

    public string Name { get; set; } = "";

    /// <summary>An empty buffer from the pool.</summary>
    public static CommandBuffer Get(string name = "")
    {
        var buffer = Free.TryPop(out var used) ? used : new CommandBuffer();
        buffer.Name = name;
        return buffer;
    }

    /// <summary>Clears a buffer and returns it to the pool.</summary>
    public static void Release(CommandBuffer buffer)
    {
        buffer.Clear();
        Free.Push(buffer);
    }

    /// <summary>Removes all commands and keeps the name.</summary>
    public void Clear()
    {
        foreach (ref var command in CollectionsMarshal.AsSpan(commands))
            command.Material?.ReleaseCapture();
        commands.Clear();
        matrices.Clear();
        vectors.Clear();
        copies.Clear();
        for (var i = 0; i < usedBlocks; i++)
            blocks[i].Clear();
        usedBlocks = 0;
    }

    /// <summary>Binds a colour target with its own depth, or with that of another target.</summary>
    public void SetTarget(TargetId color, TargetId depth = default, int mipLevel = 0) =>
        commands.Add(new Command { Kind = CommandKind.SetTarget, Target = color, Source = depth, Id = mipLevel });

    /// <summary>Clears the bound target; the stencil is cleared together with the depth.</summary>
    public void Clear(bool depth, bool color, Color background) =>
        commands.Add(new Command { Kind = CommandKind.Clear, Flag1 = depth, Flag2 = color, Value = PropertyValue.From(background.ToVector()) });

    /// <summary>Acquires a temporary render target, which is a global texture of this name until it is released or the camera is done.</summary>
    public void AcquireTarget(int id, RenderTextureDescriptor descriptor, FilterMode filter = FilterMode.Bilinear) =>
        commands.Add(new Command { Kind = CommandKind.AcquireTarget, Id = id, Descriptor = descriptor, Part = (int)filter });

    public void ReleaseTarget(int id) => commands.Add(new Command { Kind = CommandKind.ReleaseTarget, Id = id });

    /// <summary>Draws a full-screen pass from a texture into a target, a plain copy without a material. The target stays bound.</summary>
    public void Blit(TargetId source, TargetId target, Material? material = null, int pass = -1, PropertyBlock? values = null) =>
        commands.Add(new Command { Kind = CommandKind.Blit, Source = source, Target = target, Material = material.OrNull()?.Capture(), Id = pass, Block = Snapshot(values) });

    /// <inheritdoc cref="Blit(TargetId, TargetId, Material?, int, PropertyBlock?)"/>
    [OverloadResolutionPriority(1)]
    public void Blit(Texture? source, TargetId target, Material? material = null, int pass = -1, PropertyBlock? values = null) =>
        commands.Add(new Command { Kind = CommandKind.Blit, Texture = source, Target = target, Material = material.OrNull()?.Capture(), Id = pass, Block = Snapshot(values) });

    public void SetGlobalFloat(int id, float value) => SetGlobal(id, PropertyValue.From(value));

    public void SetGlobalInt(int id, int value) => SetGlobal(id, PropertyValue.From(value));

    public void SetGlobalVector(int id, Vector4 value) => SetGlobal(id, PropertyValue.From(value));

    /// <summary>Sets an sRGB colour, which shaders receive in linear space.</summary>
    public void SetGlobalColor(int id, Color value) => SetGlobalVector(id, value.ToLinear().ToVector());

    [OverloadResolutionPriority(1)]
    public void SetGlobalTexture(int id, Texture? value) => SetGlobal(id, PropertyValue.From(value));

    public void SetGlobalTexture(int id, TargetId value) =>
        commands.Add(new Command { Kind = CommandKind.SetGlobalTexture, Id = id, Source = value });

    /// <summary>Binds a buffer, or a range of its bytes, to the storage or uniform block of this name in all shaders.</summary>
    public void SetGlobalBuffer(int id, GraphicsBuffer? buffer, int byteOffset = 0, int byteCount = 0) =>
        SetGlobal(id, PropertyValue.From(buffer, byteOffset, byteCount));

    public void SetGlobalMatrix(int id, in Matrix4 value) => SetGlobalMatrixArray(id, new ReadOnlySpan<Matrix4>(in value));

    public void SetGlobalVectorArray(int id, ReadOnlySpan<Vector4> values)
    {
        commands.Add(new Command { Kind = CommandKind.SetGlobalVectors, Id = id, First = vectors.Count, Count = values.Length });
        vectors.AddRange(values);
    }

    public void SetGlobalMatrixArray(int id, ReadOnlySpan<Matrix4> values)
    {
        commands.Add(new Command { Kind = CommandKind.SetGlobalMatrices, Id = id, First = matrices.Count, Count = values.Length });
        matrices.AddRange(values);
    }

    public void SetKeyword(string keyword, bool on) =>
        commands.Add(new Command { Kind = CommandKind.SetKeyword, Id = KeywordSet.Id(keyword), Flag1 = on });

    public void EnableKeyword(string keyword) => SetKeyword(keyword, true);

    public void DisableKeyword(string keyword) => SetKeyword(keyword, false);

    /// <summary>The matrices apply to all later draws, including those of other buffers and of the render context.</summary>
    public void SetViewAndProjection(in Matrix4 view, in Matrix4 projection) => SetViewAndProjection(view, projection, projection);

    /// <inheritdoc cref="SetViewAndProjection(in Matrix4, in Matrix4)"/>
    /// <param name="view">From world to view space.</param>
    /// <param name="projection">From view to clip space.</param>
    /// <param name="unprojected">What shaders get the inverse of: with an oblique near plane, the largest depth may lie behind the camera.</param>
    public void SetViewAndProjection(in Matrix4 view, in Matrix4 projection, in Matrix4 unprojected)
    {
        commands.Add(new Command { Kind = CommandKind.SetView, First = matrices.Count, Count = 3 });
        matrices.Add(view);
        matrices.Add(projection);
        matrices.Add(unprojected);
    }

    /// <summary>Pixels from the lower left corner of the bound target.</summary>
    public void SetViewport(Rect area) => AddArea(CommandKind.SetViewport, area);

    public void EnableScissor(Rect area) => AddArea(CommandKind.SetScissor, area);

    public void DisableScissor() => commands.Add(new Command { Kind = CommandKind.EndScissor });

    /// <summary>Swaps front and back faces until it is switched off again, for mirrored views.</summary>
    public void SetInvertCulling(bool invert) => commands.Add(new Command { Kind = CommandKind.InvertCulling, Flag1 = invert });

    /// <summary>Copies texels between textures, see <see cref="TextureCopy"/>.</summary>
    public void CopyTexture(in TextureCopy copy)
    {
        commands.Add(new Command { Kind = CommandKind.CopyTexture, First = copies.Count });
        copies.Add(copy);
    }

    /// <summary>Begins a named debug group for GPU debuggers and profilers.</summary>
    public void BeginSample(string name) => commands.Add(new Command { Kind = CommandKind.BeginGroup, Label = name });

    public void EndSample() => commands.Add(new Command { Kind = CommandKind.EndGroup });

    private void SetGlobal(int id, in PropertyValue value) =>
        commands.Add(new Command { Kind = CommandKind.SetGlobalValue, Id = id, Value = value });

    private void AddArea(CommandKind kind, Rect area) =>
        commands.Add(new Command { Kind = kind, Value = PropertyValue.From(new Vector4(area.X, area.Y, area.Width, area.Height)) });

    private PropertySheet? Snapshot(PropertyBlock? values) => values is null || values.IsEmpty ? null : CopyOf(values);

    private PropertySheet CopyOf(PropertyBlock? values)
    {
        if (usedBlocks == blocks.Count)
            blocks.Add(new PropertySheet());
        var kept = blocks[usedBlocks++];
        if (values is not null)
            kept.CopyFrom(values.Values);
        return kept;
    }
}
