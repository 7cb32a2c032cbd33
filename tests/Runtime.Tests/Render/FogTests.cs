using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

public sealed class FogTests : PipelineTest
{
    /// <summary>They all darken or brighten the finished image, in which nothing but fog is left.</summary>
    [Theory]
    [InlineData("screen shadow")]
    [InlineData("soft screen shadow")]
    [InlineData("occlusion")]
    [InlineData("SrpEngine/ProjectedShadow")]
    [InlineData("Brennik/Caustics")]
    public void Nothing_shows_through_dense_fog(string effect)
    {
        var sun = new GameObject("sun").AddComponent<Light>();
        (sun.Type, sun.Shadows, sun.Transform.Rotation) = (LightType.Directional, LightShadows.Hard, Rotations.Euler(30, 30, 0));
        Box(new Vector3(0, 0, 12), new Vector3(200, 200, 1), Lit(new Color(0.4f, 0.4f, 0.4f)));
        Box(new Vector3(0, 0, 11), new Vector3(2, 2, 2), Lit(new Color(0.4f, 0.4f, 0.4f)));
        (SceneEnvironment.Fog, SceneEnvironment.FogEnd, SceneEnvironment.FogColor) = (true, 1000, new Color(0.5f, 0.5f, 0.5f));
        Frame.Run();
        var plain = Display.Screen.Read().Rgba;
        if (effect == "occlusion")
        {
            Pipeline.postProcessing.scenePostProcessing = PipelinePostProcessingSetting.PostProcessingFlag.AmbientOcclusion;
            var occlusion = Camera.GameObject.AddComponent<Volume>().Profile.Add<AmbientOcclusion>();
            occlusion.openSSAO.Override(true);
            occlusion.radius.Override(1f);
            occlusion.intensity.Override(1f);
        }
        else if (effect.Contains("screen"))
        {
            (Pipeline.shadow.isSupportShadow, Pipeline.shadow.useScreenShadow, Pipeline.shadow.useScreenSoftShadow) = (true, true, effect.Contains("soft"));
        }
        else
        {
            var projector = new GameObject("projector").AddComponent<Projector>();
            projector.Material = new Material(Shader.Find(effect));
            projector.Material.SetTexture("_ProjectionShadowTexture", Texture2D.White);
            projector.Material.SetTexture("_Texture", Texture2D.White);
            projector.Material.SetFloat("_WaterHeight", 100);
        }
        RunFrames(2);
        Assert.NotEqual(plain, Display.Screen.Read().Rgba);

        SceneEnvironment.FogEnd = 5;
        RunFrames(2);
        var shades = Display.Screen.Read().Rgba.Chunk(4).Select(static pixel => pixel[0]).ToArray();
        Assert.InRange(shades.Min(), 127, 128);
        Assert.InRange(shades.Max(), 127, 128);
    }
}
