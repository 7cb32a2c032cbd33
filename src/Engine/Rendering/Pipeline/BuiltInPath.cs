using System.Numerics;

namespace Engine;

/// <summary>The forward renderer used without a pipeline asset: one sun and up to 32 other lights; opaques, sky, transparents.</summary>
internal static class BuiltInPath
{
    private const int MaxLights = 32;

    private static readonly int MainDirectionId = Shader.Id("_MainLightDirection");
    private static readonly int MainColorId = Shader.Id("_MainLightColor");
    private static readonly int CountId = Shader.Id("_AdditionalLightsCount");
    private static readonly int ColorsId = Shader.Id("_AdditionalLightsColor");
    private static readonly int PositionsId = Shader.Id("_AdditionalLightsPosition");
    private static readonly int AttenuationsId = Shader.Id("_AdditionalLightsAttenuation");
    private static readonly int ConesId = Shader.Id("_AdditionalLightsCone");

    public static void Render(RenderContext context, Camera[] cameras)
    {
        foreach (var camera in cameras)
        {
            Camera.Current = camera;
            camera.RaiseOnSiblings(Behaviour.BeforeCull);
            Render(context, camera);
            camera.RaiseOnSiblings(Behaviour.AfterRender);
        }
    }

    private static void Render(RenderContext context, Camera camera)
    {
        var results = context.Cull(camera.GetCullingParameters());
        context.SetCamera(camera);
        Targets.Bind(TargetId.Camera, default);
        if (camera.ClearMode != CameraClear.Nothing)
            Targets.Clear(true, camera.ClearMode != CameraClear.Depth, camera.BackgroundColor);
        SetLightGlobals(results);

        var opaque = Settings(camera, SortFlags.CommonOpaque);
        context.DrawRenderers(results, opaque, DrawFilter.Opaque);
        if (camera.ClearMode == CameraClear.Sky)
            context.DrawSky(camera);
        var transparent = Settings(camera, SortFlags.CommonTransparent);
        context.DrawRenderers(results, transparent, DrawFilter.Transparent);
        context.Submit();
    }

    private static DrawSettings Settings(Camera camera, SortFlags sorting)
    {
        var settings = new DrawSettings("Forward", camera, sorting) { ObjectData = ObjectData.LightIndices | ObjectData.LightData | ObjectData.ReflectionProbes };
        settings.AddTag(PassTag.Id(ShaderPass.DefaultName));
        return settings;
    }

    private static void SetLightGlobals(CullingResults results)
    {
        Span<Vector4> colors = stackalloc Vector4[MaxLights];
        Span<Vector4> positions = stackalloc Vector4[MaxLights];
        Span<Vector4> attenuations = stackalloc Vector4[MaxLights];
        Span<Vector4> cones = stackalloc Vector4[MaxLights];
        var sun = SceneEnvironment.Sun;
        var (direction, color) = (Vector3.UnitY, Vector4.Zero);
        var count = 0;
        var map = results.LightIndexMap;
        for (var i = 0; i < results.VisibleLights.Length; i++)
        {
            var light = results.VisibleLights[i];
            map[i] = -1;
            if (light.Light == sun)
            {
                direction = light.Source.Xyz();
                color = light.FinalColor.ToVector();
            }
            else if (count < MaxLights)
            {
                map[i] = count;
                colors[count] = light.FinalColor.ToVector();
                positions[count] = light.Source;
                cones[count] = light.Cone;
                attenuations[count++] = new Vector4(light.Range, 0f, 0f, 0f);
            }
        }
        Shader.SetGlobalVector(MainDirectionId, new Vector4(direction, 0f));
        Shader.SetGlobalVector(MainColorId, color);
        Shader.SetGlobalVector(CountId, new Vector4(count, 0f, 0f, 0f));
        Shader.SetGlobalVectorArray(ColorsId, colors);
        Shader.SetGlobalVectorArray(PositionsId, positions);
        Shader.SetGlobalVectorArray(AttenuationsId, attenuations);
        Shader.SetGlobalVectorArray(ConesId, cones);
    }
}
