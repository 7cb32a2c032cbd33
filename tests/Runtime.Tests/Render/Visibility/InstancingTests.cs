using System.Numerics;
using SrpEngine;
using SrpEngine.Modules;

namespace Runtime.Tests.Render.Visibility;

public sealed class InstancingTests : VisibilityTest
{
    private static readonly Color32 Red = new(255, 0, 0, 255), Green = new(0, 255, 0, 255), Blue = new(0, 0, 255, 255);
    private static readonly Matrix4[] LeftAndRight = [Place(-2, mirror: 1), Place(2, mirror: 1)];
    private static readonly List<Vector4> Halves = [new(0, 0, 0.25f, 0.5f), new(0, 0, 0.75f, 0.5f)];

    [Fact]
    public void Each_instance_samples_its_region_of_the_present_scenes_lightmap()
    {
        SceneEnvironment.AmbientSky = Color.Black;
        LightmapTable.Lightmaps = [LightmapOf(Red, Green)];
        var key = GPUInstances.Instance.AddInstancing(BuiltInMeshes.Cube, Lit(Color.White), LeftAndRight, false, 0, Halves);
        Near(Red, Draw(0.22f, 0.5f), 12);
        Near(Green, Draw(0.78f, 0.5f), 12);

        LightmapTable.Lightmaps = [LightmapOf(Blue, Red)];
        Near(Blue, Draw(0.22f, 0.5f), 12);

        // The pooled item must not keep its lightmap.
        GPUInstances.Instance.RemoveInstancing(key);
        GPUInstances.Instance.AddInstancing(BuiltInMeshes.Cube, Lit(Color.White), LeftAndRight, false, -1, null);
        Near(new Color32(0, 0, 0, 255), Draw(0.22f, 0.5f), 12);
        Assert.Throws<ArgumentException>(static () => GPUInstances.Instance.AddInstancing(BuiltInMeshes.Cube, Lit(Color.White), LeftAndRight, false, 0, []));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_scene_loaded_beside_another_lights_its_instances_with_its_own_lightmap(bool areLightmapsFirst)
    {
        SceneEnvironment.AmbientSky = Color.Black;
        LightmapTable.Lightmaps = [LightmapOf(Red, Red)];
        var map = new GameObject("map");
        map.SetActive(false);
        var lightmaps = map.AddComponent<SceneLightmaps>();
        (lightmaps.Lightmaps, lightmaps.Enabled) = ([LightmapOf(Green, Green)], areLightmapsFirst);
        map.AddComponent<SRPScene>().instances =
            [new() { mesh = BuiltInMeshes.Cube, material = Lit(Color.White), matrices = LeftAndRight, lightmapIndex = 0, lightmapScaleOffsets = Halves }];
        map.SetActive(true);
        lightmaps.Enabled = true;
        Near(Green, Draw(0.22f, 0.5f), 12);
        Assert.Equal(0, Allocated(Frame.Run));
    }

    [Fact]
    public void Instances_look_like_renderers_in_their_place_also_mirrored_and_under_light_probes()
    {
        var grid = new GameObject("probes").AddComponent<LightProbeGrid>();
        grid.Enabled = false;
        var coefficientCount = 3 * SphericalHarmonics.PerChannel;
        grid.Coefficients = [.. Enumerable.Range(0, 8 * coefficientCount).Select(i => i % coefficientCount == i / coefficientCount % 2 * SphericalHarmonics.PerChannel ? 0.6f : 0f)];
        grid.Enabled = true;
        new GameObject("sun").AddComponent<Light>().Type = LightType.Directional;
        var material = Lit(new Color(0.5f, 0.5f, 0.5f));
        GameObject[] boxes = [Box(new(-2, 0, 0), new(-2, 2, 2), material), Box(new(2, 0, 0), new(-2, 2, 2), material)];
        var (left, right) = (Draw(0.22f, 0.5f), Draw(0.78f, 0.5f));
        Assert.NotEqual(left, right);

        Array.ForEach(boxes, EngineObject.DestroyNow);
        grid.Enabled = false;
        GPUInstances.Instance.AddInstancing(BuiltInMeshes.Cube, material, [Place(-2, mirror: -1), Place(2, mirror: -1)], true, -1, null);
        var withoutProbes = Draw(0.22f, 0.5f);
        grid.Enabled = true;
        Near(left, Draw(0.22f, 0.5f));
        Near(right, Draw(0.78f, 0.5f));
        grid.Enabled = false;
        Near(withoutProbes, Draw(0.22f, 0.5f));
        Assert.NotEqual(left, withoutProbes);
    }

    private static Matrix4 Place(float x, float mirror) => Matrix4.FromTrs(new Vector3(x, 0, 0), Quaternion.Identity, new Vector3(2 * mirror, 2, 2));

    private static Lightmap LightmapOf(params Color32[] texels)
    {
        var texture = new Texture2D(texels.Length, 1, TextureFormat.RGBA32, false, false);
        texture.SetPixels32(texels);
        texture.Apply();
        return new Lightmap { Color = texture, Range = 1 };
    }
}
