/*
 * Records mesh draws and turns them into draw calls at execution. Both kinds first write their
 * instance data with AppendInstances, then DrawPasses issues a call for each chosen pass with the
 * index of the first instance, so the passes of a command share one upload. Direct draws take
 * their instance count from the recorded matrices. Indirect ones write a single instance and leave
 * the count to the argument buffer.
 */
using System.Numerics;

namespace Engine;

// Mesh draws: single, instanced and indirect.
public sealed partial class CommandBuffer
{
    private static readonly int IndirectInstanceId = Shader.Id("indirectInstance");
    private static readonly int InstanceProbesKeyword = KeywordSet.Id("INSTANCE_PROBES");

    /// <param name="mesh">The mesh.</param>
    /// <param name="localToWorld">The transform from object space to world space.</param>
    /// <param name="material">Its current values are recorded.</param>
    /// <param name="subMesh">The index of the sub-mesh.</param>
    /// <param name="pass">−1 for all passes in order.</param>
    /// <param name="values">Property overrides for this draw.</param>
    public void DrawMesh(Mesh mesh, in Matrix4 localToWorld, Material material, int subMesh = 0, int pass = -1, PropertyBlock? values = null) =>
        DrawInstanced(mesh, subMesh, material, pass, new ReadOnlySpan<Matrix4>(in localToWorld), values);

    /// <summary>Draws one instance of the mesh for each matrix.</summary>
    public void DrawInstanced(Mesh mesh, int subMesh, Material material, int pass, ReadOnlySpan<Matrix4> transforms, PropertyBlock? values = null)
    {
        // First must be taken before the transforms are added below, so that it points at the
        // first of them.
        commands.Add(new Command
        {
            Kind = CommandKind.DrawMesh,
            Mesh = mesh,
            Material = material.Capture(),
            Part = subMesh,
            Id = pass,
            First = matrices.Count,
            Count = transforms.Length,
            Block = Snapshot(values),
        });
        matrices.AddRange(transforms);
    }

    /// <summary>
    /// Draws with the <see cref="IndirectDrawArguments"/> at a byte offset of a buffer. All instances share the identity transform and
    /// the block's lights; the shader fetches its own data by gl_InstanceID.
    /// </summary>
    public void DrawIndirect(Mesh mesh, int subMesh, Material material, int pass, GraphicsBuffer arguments, int byteOffset = 0, PropertyBlock? values = null)
    {
        // Checked at recording, before the command is added, since replay uses the offset as it
        // stands.
        arguments.CheckBytes(byteOffset, IndirectDrawArguments.ByteCount);
        // The block comes from CopyOf, not Snapshot: replay writes the instance index into it, so
        // there must be a sheet even if values is null, and one that belongs to this command
        // alone.
        commands.Add(new Command
        {
            Kind = CommandKind.DrawIndirect,
            Mesh = mesh,
            Material = material.Capture(),
            Part = subMesh,
            Id = pass,
            Buffer = arguments,
            First = byteOffset,
            Block = CopyOf(values),
        });
    }

    private static void DrawIndirect(in Command command)
    {
        if (command.Buffer == null)
            return;
        var instance = AppendInstances([Matrix4.Identity], command.Block);
        // Stored plus one, so slot 0 is sent as 1 and the value is at least 1. Each execution
        // appends a new instance and overwrites the value of the last.
        command.Block!.Set(IndirectInstanceId, PropertyValue.From(instance + 1));
        DrawPasses(command, instance, instanceCount: 0);
    }

    private static int AppendInstances(ReadOnlySpan<Matrix4> transforms, PropertySheet? block)
    {
        // Defaults for what the block leaves out: the main light reaches the object, no other
        // lights, and a lightmap region with scale 1 and offset 0.
        var instance = new InstanceData { MainLight = 1, LightmapScaleOffset = new Vector4(1f, 1f, 0f, 0f) };
        ReadOnlySpan<Vector4> lightmapRegions = [];
        if (block is not null)
        {
            // Apply sets what all instances have in common and skips a lightmap region given as an
            // array, which is therefore read separately.
            PerObjectProperties.Apply(block, ref instance);
            lightmapRegions = block.Get(PerObjectProperties.LightmapScaleOffset).Elements<Vector4>();
        }

        var instances = InstanceBuffer.Append(transforms.Length, out var first);
        for (var i = 0; i < transforms.Length; i++)
        {
            instance.SetLocalToWorld(transforms[i]);
            // The same struct serves each round, so a short array leaves its last region in place:
            // with 2 regions and 5 transforms, instances 2 to 4 keep region 1.
            if (i < lightmapRegions.Length)
                instance.LightmapScaleOffset = lightmapRegions[i];
            instances[i] = instance;
        }

        return first;
    }

    private static void DrawPasses(in Command command, int firstInstance, int instanceCount)
    {
        // Without a block the comparison is with null and gives false.
        var hasProbes = command.Block?.IndexOf(PerObjectProperties.InstanceProbes) >= 0;
        ShaderValues.GlobalKeywords.Set(InstanceProbesKeyword, hasProbes);
        var passes = command.Material!.Shader.Passes;
        for (var i = 0; i < passes.Length; i++)
        {
            // A negative Id draws the passes that aren't alternatives, in order. Otherwise only
            // the pass with that index is drawn, even an alternative one; an index past the end
            // draws nothing.
            if (command.Id < 0 ? passes[i].IsAlternative : command.Id != i)
                continue;
            if (command.Kind == CommandKind.DrawIndirect)
                DrawCalls.DrawIndirect(command.Mesh!, command.Part, command.Material, passes[i], command.Block, firstInstance, command.Buffer!, command.First);
            else
                DrawCalls.Draw(command.Mesh!, command.Part, command.Material, passes[i], command.Block, firstInstance, instanceCount);
        }

        // The keyword is global, so draws after this one would see it too if it stayed on.
        ShaderValues.GlobalKeywords.Set(InstanceProbesKeyword, false);
    }

    private void DrawMesh(in Command command)
    {
        // An empty list of transforms writes no instances and draws nothing.
        if (command.Count > 0)
            DrawPasses(command, AppendInstances(Matrices(command), command.Block), command.Count);
    }
}
