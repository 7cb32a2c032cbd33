using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The last step of every draw: program, values and state to the device, then the triangles.</summary>
internal static class DrawCalls
{
    private static readonly PropertySheet BlitValues = new();
    private static readonly int MainTextureId = Shader.Id("_MainTex");

    /// <summary>Device calls since the program started; the difference between two frames is what one of them took.</summary>
    public static long Count { get; private set; }

    /// <summary>Draws range of a mesh for a run of object instanceCount.</summary>
    public static unsafe void Draw(Mesh mesh, int subMesh, MaterialState material, ShaderPass pass, PropertySheet? block,
        int firstInstance, int instanceCount, DepthOverride? depth = null, bool isTwoSided = false)
    {
        if (mesh == null || subMesh >= mesh.SubMeshCount)
            return;
        var range = mesh.GetSubMesh(subMesh);
        if (range.IndexCount == 0)
            return;
        var shader = material.Shader;
        var vertexArray = mesh.Prepare();
        material.Program(pass).Use(shader, material, block);
        var state = pass.State.Resolve(shader, material, block);
        if (depth is { } fixedDepth && fixedDepth.AppliesTo(shader))
        {
            state.DepthWrite = fixedDepth.Write ? (byte)1 : (byte)0;
            state.DepthTest = (byte)fixedDepth.Test;
        }
        if (isTwoSided)
            state.Cull = 0;
        RenderStates.Apply(state);
        ViewBlock.Upload();
        GlBindings.UseVertexArray(vertexArray);
        var topology = range.Topology switch
        {
            MeshTopology.Lines => PrimitiveType.Lines,
            MeshTopology.Points => PrimitiveType.Points,
            _ => PrimitiveType.Triangles,
        };
        GraphicsDevice.Gl.DrawElementsInstancedBaseVertexBaseInstance(topology, (uint)range.IndexCount, mesh.IndexType,
            (void*)((nint)range.IndexStart * mesh.IndexBytes), (uint)instanceCount, range.BaseVertex, (uint)firstInstance);
        Count++;
    }

    /// <summary>Draws a picture over all of a target with the passes of a material, or copies it.</summary>
    /// <param name="source">What the material reads as "_MainTex"; the default texture if there is none.</param>
    /// <param name="target">Stays bound afterwards.</param>
    /// <param name="material">None copies.</param>
    /// <param name="pass">−1 for all passes in order.</param>
    /// <param name="values">Further values for this draw.</param>
    public static void Blit(Texture? source, TargetId target, MaterialState? material, int pass = -1, PropertySheet? values = null)
    {
        Targets.Bind(target, default);
        // A texture can't be read while it is drawn into.
        var readable = source != null && !ReferenceEquals(source, Targets.Resolve(TargetId.Current)) ? source : null;
        BlitValues.Clear();
        if (values is not null)
            BlitValues.Overlay(values);
        BlitValues.Set(MainTextureId, PropertyValue.From(readable));
        material ??= MaterialState.Empty(CopyShader);
        var inverted = RenderStates.InvertCulling;
        RenderStates.InvertCulling = false;
        var instance = InstanceBuffer.Append(Matrix4.Identity);
        var passes = material.Shader.Passes;
        for (var i = 0; i < passes.Length; i++)
        {
            if (pass < 0 || pass == i)
                Draw(BuiltInMeshes.FullScreen, 0, material, passes[i], BlitValues, instance, 1);
        }
        RenderStates.InvertCulling = inverted;
    }

    private static Shader CopyShader { get => field ??= ShaderLibrary.Find("Brennik/Copy")!; }
}
