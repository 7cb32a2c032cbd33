namespace Engine;

/// <summary>The forward renderer used without a pipeline asset: one sun and up to 32 other lights; opaques, sky, transparents, post effects.</summary>
internal static class BuiltInPath
{
    private const int DepthTextureBits = 24;

    private const ObjectData LitObjects = ObjectData.LightIndices | ObjectData.LightData | ObjectData.LightProbe
        | ObjectData.ReflectionProbes | ObjectData.Lightmaps | ObjectData.ShadowMask;

    private static readonly int DepthTextureId = Shader.Id("_CameraDepthTexture");

    public static void Render(RenderContext context, Camera camera)
    {
        camera.BeginRendering();
        try
        {
            Draw(context, camera);
        }
        finally
        {
            camera.EndRendering();
        }
    }

    private static void Draw(RenderContext context, Camera camera)
    {
        if (!CameraTarget.Exists(camera))
            return;
        var results = context.Cull(camera.GetCullingParameters());
        if (!CameraTarget.Exists(camera))
            return; // culling calls scripts
        context.SetCamera(camera);
        context.SetLights(results, FindSun(results));
        var target = CameraTarget.Begin(camera);
        using var postChain = new BuiltInPostChain(camera, target);
        var needsDepth = camera.DepthTextureMode == DepthTextureMode.Depth;
        if (needsDepth && postChain.Image == null)
            DrawDepthTexture(context, camera, results);
        Targets.Bind(TargetId.Camera, default);
        Targets.Clear(target.ClearsDepth, target.ClearsColor, camera.BackgroundColor);

        var opaque = Settings(camera, SortFlags.CommonOpaque);
        context.DrawRenderers(results, opaque, DrawFilter.Opaque);
        context.DrawProjectors(results, opaque, DrawFilter.Opaque);
        if (needsDepth && postChain.Image != null)
            CopyDepthTexture(postChain.Image);
        if (camera.ClearMode == CameraClear.Sky)
            context.DrawSky(camera);
        context.DrawRenderers(results, Settings(camera, SortFlags.CommonTransparent), DrawFilter.Transparent);
        postChain.Run();
        context.Submit();
    }

    private static void DrawDepthTexture(RenderContext context, Camera camera, CullingResults results)
    {
        var descriptor = new RenderTextureDescriptor(camera.PixelWidth, camera.PixelHeight, RenderTextureFormat.Depth, DepthTextureBits);
        NamedTargets.Acquire(DepthTextureId, descriptor, FilterMode.Point);
        Targets.Bind(TargetId.Named(DepthTextureId), default);
        Targets.Clear(true, false, Color.Clear);
        context.DrawRenderers(results, new DrawSettings("DepthOnly", camera, SortFlags.CommonOpaque), DrawFilter.Opaque);
    }

    /// <summary>Saves the depth pass, and also covers opaque objects whose shaders have none.</summary>
    private static void CopyDepthTexture(RenderTexture image)
    {
        NamedTargets.Acquire(DepthTextureId, image.Descriptor with { Format = RenderTextureFormat.Depth }, FilterMode.Point);
        image.CopyDepthTo(NamedTargets.Find(DepthTextureId)!);
    }

    private static DrawSettings Settings(Camera camera, SortFlags sorting)
    {
        var settings = new DrawSettings("Forward", camera, sorting) { ObjectData = LitObjects };
        settings.AddTag(PassTag.Id(ShaderPass.DefaultName));
        return settings;
    }

    private static int FindSun(CullingResults results)
    {
        var sun = SceneEnvironment.Sun;
        for (var i = 0; i < results.VisibleLights.Length; i++)
        {
            if (results.VisibleLights[i].Light == sun)
                return i;
        }
        return -1;
    }
}
