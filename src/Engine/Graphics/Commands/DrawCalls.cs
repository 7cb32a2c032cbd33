using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The last step of every draw: binds program, uniforms and render state, and issues the draw call.</summary>
internal static class DrawCalls
{
    private static readonly PropertySheet BlitValues = new();
    private static readonly int MainTextureId = Shader.Id("_MainTex");

    /// <summary>Draw calls since the program started.</summary>
    public static long Count { get; private set; }

    private static Shader CopyShader => field != null ? field : field = ShaderLibrary.Find("Brennik/Copy")!;

    /// <summary>Draws a sub-mesh for a range of the instance buffer.</summary>
    public static unsafe void Draw(Mesh mesh, int subMesh, MaterialState material, ShaderPass pass, PropertySheet? block,
        int firstInstance, int instanceCount, DepthOverride? depth = null, bool isTwoSided = false, InstancedLayout layout = default)
    {
        if (!TryGetRange(mesh, subMesh, out var range))
            return;
        Bind(mesh, material, pass, block, depth, isTwoSided, layout);
        GraphicsDevice.Gl.DrawElementsInstancedBaseVertexBaseInstance(Primitive(range), (uint)range.IndexCount, mesh.IndexType,
            (void*)((nint)range.IndexStart * mesh.IndexBytes), (uint)instanceCount, range.BaseVertex, (uint)firstInstance);
        EarlyFlush.AfterDraw((long)range.IndexCount * instanceCount);
        Count++;
    }

    /// <summary>Draws a mesh of one part with all passes in order, but for those that replace another.</summary>
    public static void DrawPasses(Mesh mesh, MaterialState material, PropertySheet? block, int instance)
    {
        foreach (var pass in material.Shader.Passes)
        {
            if (!pass.IsAlternative)
                Draw(mesh, 0, material, pass, block, instance, 1);
        }
    }

    /// <summary>Draws with arguments from a buffer; all instances share one entry of the instance buffer.</summary>
    public static unsafe void DrawIndirect(Mesh mesh, int subMesh, MaterialState material, ShaderPass pass, PropertySheet? block,
        int instance, GraphicsBuffer arguments, int byteOffset)
    {
        if (!TryGetRange(mesh, subMesh, out var range))
            return;
        var vertexArray = Bind(mesh, material, pass, block, depth: null, isTwoSided: false, layout: default);
        var gl = GraphicsDevice.Gl;
        gl.BindBuffer(BufferTargetARB.DrawIndirectBuffer, arguments.Handle);
        InstanceAttributes.Pin(vertexArray, instance);
        gl.DrawElementsIndirect(Primitive(range), mesh.IndexType, (void*)byteOffset);
        InstanceAttributes.Unpin(vertexArray);
        EarlyFlush.AfterIndirectDraw();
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
        var drawn = Targets.Resolve(TargetId.Current);
        var readable = source != null && !ReferenceEquals(source, drawn) ? source : null;
        if (readable is RenderTexture { IsPremultiplied: true })
            drawn.OrNull()?.IsPremultiplied = true;
        if (values is null)
            BlitValues.Clear();
        else
            BlitValues.CopyFrom(values);
        BlitValues.Set(MainTextureId, PropertyValue.From(readable));
        material ??= MaterialState.Empty(CopyShader);
        var inverted = RenderStates.InvertCulling;
        RenderStates.InvertCulling = false;
        var instance = InstanceBuffer.Append(Matrix4.Identity);
        var passes = material.Shader.Passes;
        if (ReferenceEquals(passes, Shader.Error.Passes))
            pass = 0;
        for (var i = 0; i < passes.Length; i++)
        {
            if (pass == i || (pass < 0 && !passes[i].IsAlternative))
                BlitPass(material, passes[i], instance, hasImage: readable != null);
        }
        RenderStates.InvertCulling = inverted;
    }

    /// <summary>An effect whose shader doesn't compile leaves the image as it is: the copy goes on to the next effect.</summary>
    private static void BlitPass(MaterialState material, ShaderPass pass, int instance, bool hasImage)
    {
        if (ReferenceEquals(material.Program(pass).Owner, Shader.Error))
        {
            var state = pass.State.Resolve(pass.Shader, material, BlitValues);
            // What blends only adds to what is there, and what has no other image to read works on it in place.
            if (!hasImage || state is not { SourceBlend: 1, DestinationBlend: 0 })
                return;
            material = MaterialState.Empty(CopyShader);
            pass = CopyShader.Passes[0];
        }
        Draw(BuiltInMeshes.FullScreen, 0, material, pass, BlitValues, instance, 1);
    }

    private static bool TryGetRange(Mesh mesh, int subMesh, out SubMesh range)
    {
        range = mesh != null && (uint)subMesh < (uint)mesh.SubMeshCount ? mesh.GetSubMesh(subMesh) : default;
        return range.IndexCount > 0;
    }

    /// <summary>Sets all state of a draw and returns the bound vertex array.</summary>
    private static uint Bind(Mesh mesh, MaterialState material, ShaderPass pass, PropertySheet? block,
        DepthOverride? depth, bool isTwoSided, InstancedLayout layout)
    {
        var shader = pass.Shader;
        var state = pass.State.Resolve(shader, material, block);
        if (depth is { } fixedDepth && fixedDepth.AppliesTo(shader))
        {
            state.DepthWrite = fixedDepth.Write ? (byte)1 : (byte)0;
            state.DepthTest = (byte)fixedDepth.Test;
        }

        if (isTwoSided)
            state.Cull = 0;
        Targets.BeginWriting(isDepthOnly: state.ColorMask == 0 && state.DepthWrite != 0);
        var vertexArray = mesh.Prepare();
        material.Program(pass, layout).Use(shader, material, block);
        RenderStates.Apply(state);
        ViewBlock.Upload();
        GlBindings.UseVertexArray(vertexArray);
        return vertexArray;
    }

    private static PrimitiveType Primitive(in SubMesh range) => range.Topology switch
    {
        MeshTopology.Lines => PrimitiveType.Lines,
        MeshTopology.Points => PrimitiveType.Points,
        _ => PrimitiveType.Triangles,
    };
}
