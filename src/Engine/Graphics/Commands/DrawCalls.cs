using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The last step of every draw: binds program, uniforms and render state, and issues the draw call.</summary>
internal static class DrawCalls
{
    private static readonly PropertySheet BlitValues = new();
    private static readonly int MainTextureId = Shader.Id("_MainTex");

    /// <summary>Draw calls since the program started.</summary>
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

    /// <summary>Draws a full-screen pass from a texture into a target.</summary>
    /// <param name="source">Bound as "_MainTex"; null binds the default texture.</param>
    /// <param name="target">Stays bound afterwards.</param>
    /// <param name="material">Null makes a plain copy.</param>
    /// <param name="pass">−1 for all passes in order.</param>
    /// <param name="values">Property overrides for this draw.</param>
    public static void Blit(Texture? source, TargetId target, MaterialState? material, int pass = -1, PropertySheet? values = null)
    {
        Targets.Bind(target, default);
        // Sampling the bound render target would be a feedback loop.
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

    private static Shader CopyShader => field = field.OrNull() ?? ShaderLibrary.Find("Brennik/Copy")!;
}
