using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

/// <summary>A gate with its shadow, two lamps and a pane of glass, drawn in all the ways that the settings offer.</summary>
public sealed class PictureTests : PipelineTest
{
    private static readonly Dictionary<string, Action<QelRenderPipelineAsset>> Ways = new()
    {
        ["plain"] = static _ => { },
        ["HDR"] = static p => p.quality.isHDR = true,
        ["depth first"] = static p => (p.optimizeSetting.preZSetting.usePreZ, p.optimizeSetting.preZSetting.onlyAlphaTest) = (true, false),
        ["depth copied"] = static p => p.depthmap = DepthMapOption.DelayBlit,
        ["depth drawn before"] = static p => p.depthmap = DepthMapOption.PerDraw,
        ["two cascades"] = static p => p.shadow.shadowCascades = ShadowCascadesOption.TwoCascades,
        ["one small shadow map"] = static p => (p.shadow.shadowCascades, p.shadow.shadowResolution) = (ShadowCascadesOption.NoCascades, ShadowResolution.Size1024),
        ["small transparents"] = static p => p.quality.mainCameraTransparentResolution = RtDimensionSize.Percent50,
        ["half size"] = static p => p.quality.mainCameraResolution = RtDimensionSize.Percent50,
        ["screen shadow"] = static p => p.shadow.useScreenShadow = true,
        ["screen shadow with depth by compute"] = static p => (p.shadow.useScreenShadow, p.gpuDrivenFlag) = (true, GPUDrivenFlag.GenDepthMap),
        ["soft screen shadow"] = static p => (p.shadow.useScreenShadow, p.shadow.useScreenSoftShadow) = (true, true),
    };

    /// <summary>The smallest difference of a colour that counts, of 255.</summary>
    private const int Visible = 12;

    private readonly RenderTexture picture;

    public PictureTests()
    {
        SceneEnvironment.AmbientSky = new Color(0.45f, 0.45f, 0.55f);
        Pipeline.shadow.isSupportShadow = true;
        Pipeline.shadow.isSupportSoftShadow = true;
        Pipeline.shadow.shadowDistance = 40;
        Camera.TargetTexture = picture = new RenderTexture(new RenderTextureDescriptor(192, 108, DepthBits: 24));
        Camera.Transform.Position = new Vector3(-5, 3.2f, -10);
        Camera.Transform.EulerAngles = new Vector3(8, 25, 0);
        var sun = new GameObject("sun").AddComponent<Light>();
        sun.Type = LightType.Directional;
        sun.Shadows = LightShadows.Soft;
        sun.Transform.EulerAngles = new Vector3(40, 35, 0);
        foreach (var x in (ReadOnlySpan<float>)[-2f, 2f])
        {
            var lamp = new GameObject("lamp").AddComponent<Light>();
            lamp.Transform.Position = new Vector3(x, 1.5f, -2.5f);
            lamp.Color = new Color(1, 0.5f, 0.2f);
            lamp.Intensity = 3;
        }
        var (stone, lacquer) = (Lit(new Color(0.6f, 0.56f, 0.5f)), Lit(new Color(0.7f, 0.2f, 0.15f)));
        Box(new Vector3(0, -0.5f, 0), new Vector3(200, 1, 200), stone);
        Box(new Vector3(-3, 2, 0), new Vector3(0.6f, 4, 0.6f), lacquer);
        Box(new Vector3(3, 2, 0), new Vector3(0.6f, 4, 0.6f), lacquer);
        Box(new Vector3(0, 4.2f, 0), new Vector3(9, 0.5f, 1), lacquer);
        Box(new Vector3(0, 1, -1.5f), new Vector3(1.5f, 2, 0.1f), Flat(new Color(0.3f, 0.6f, 1, 0.4f), queue: 3000));
        Box(new Vector3(4, 0.5f, -2), Vector3.One, Flat(new Color(1, 0.8f, 0.3f)));
    }

    /// <summary>A picture that differs is saved, to be looked at and, if it is right, to take the old one's place.</summary>
    [Theory]
    [InlineData("plain", "gate", 0.05)]
    [InlineData("HDR", "gate", 0.05)]
    [InlineData("depth first", "gate", 0.05)]
    [InlineData("depth copied", "gate", 0.05)]
    [InlineData("depth drawn before", "gate", 0.05)]
    [InlineData("two cascades", "gate", 0.3)]
    [InlineData("one small shadow map", "gate", 0.3)]
    [InlineData("small transparents", "gate", 0.4)]
    [InlineData("half size", "gate", 4.0)]
    [InlineData("screen shadow", "gate-screen-shadow", 0.05)]
    [InlineData("screen shadow with depth by compute", "gate-screen-shadow", 0.05)]
    [InlineData("soft screen shadow", "gate-screen-shadow", 0.8)]
    public void Looks_as_it_did(string way, string reference, double tolerance)
    {
        Ways[way](Pipeline);
        Frame.Run();
        Frame.Run();
        var drawn = picture.Read();
        var known = ImageFile.Decode(File.ReadAllBytes($"{AppContext.BaseDirectory}/Render/Pictures/{reference}.png"))!;
        var difference = 100.0 * drawn.Rgba.Zip(known.Rgba).Count(static pair => Math.Abs(pair.First - pair.Second) > Visible) / known.Rgba.Length;
        if (difference <= tolerance)
            return;
        var file = Path.Combine(Path.GetTempPath(), $"{reference}, {way}.png");
        File.WriteAllBytes(file, ImageFile.EncodePng(drawn));
        Assert.Fail($"{difference:0.00} % of the picture differ: {file}");
    }
}
