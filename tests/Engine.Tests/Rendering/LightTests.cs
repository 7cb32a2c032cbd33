/*
 * Tests how lights and reflections arrive on surfaces, by reading pixels from a small target after
 * a frame. The constructor takes away sky, fog and ambient light, so what a test sees comes from
 * the lights, probes or emission it adds itself. Surfaces are cubes from Wall, whose front face
 * lies half their depth before their position; with a depth of 1 at the origin that is z = -0.5,
 * from which the distances below are reckoned.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class LightTests : GraphicsTest
{
    private readonly RenderTexture target;

    public LightTests()
    {
        SceneEnvironment.Sky = null;
        SceneEnvironment.Fog = false;
        SceneEnvironment.AmbientMode = AmbientMode.Flat;
        SceneEnvironment.AmbientSky = Color.Black;
        var camera = new GameObject("camera").AddComponent<Camera>();
        camera.BackgroundColor = Color.Black;
        camera.TargetTexture = target = new RenderTexture(new RenderTextureDescriptor(64, 64, DepthBits: 24));
        camera.Transform.Position = new Vector3(0, 0, -5);
    }

    [Fact]
    public void A_spot_light_shines_within_its_cone()
    {
        Wall(Vector3.Zero, new Vector3(20, 20, 1), smoothness: 0);
        var pointLight = new GameObject("light").AddComponent<Light>();
        pointLight.Transform.Position = new Vector3(0, 0, -4);
        pointLight.Intensity = 30;
        Frame.Run();
        // As a point light it reaches this spot, so the darkness found there later is due to the
        // cone.
        Assert.True(At(target, 0.1f, 0.5f).R > 50);
        pointLight.Type = LightType.Spot;
        pointLight.SpotAngle = 40;
        Frame.Run();
        Assert.True(At(target, 0.5f, 0.5f).R > 200);
        Assert.Equal(0, At(target, 0.1f, 0.5f).R);
        // Turned to the right, it leaves the middle.
        pointLight.Transform.EulerAngles = new Vector3(0, 35, 0);
        // The cone of 20 degrees to either side now spans 15 to 55 degrees. On the wall, 3.5 units
        // away, that is x from 3.5 * tan 15 = 0.9 to 3.5 * tan 55 = 5.0, which leaves out the
        // middle.
        Frame.Run();
        Assert.Equal(0, At(target, 0.4f, 0.5f).R);
        Assert.True(At(target, 0.9f, 0.5f).R > 100);
    }

    [Theory]
    [InlineData(1e10f)]
    [InlineData(float.PositiveInfinity)]
    public void A_light_that_reaches_everywhere_shines_from_its_place_also_beside_a_spot_light(float range)
    {
        Wall(Vector3.Zero, new Vector3(20, 20, 1), smoothness: 0);
        var light = new GameObject("light").AddComponent<Light>();
        light.Transform.Position = new Vector3(-1, 0, -1.5f);
        light.Range = range;
        Frame.Run();
        var (left, right) = (At(target, 0.3f, 0.5f), At(target, 0.9f, 0.5f));
        // A light treated as if it came from infinitely far would shine equally on both spots;
        // this one stands a single unit before the wall, near the left one.
        Assert.True(left.R > right.R + 50);
        // The spot light stays at the origin, inside the wall and behind its front face, so it
        // adds no light of its own and the pixels must match exactly.
        new GameObject("spot").AddComponent<Light>().Type = LightType.Spot;
        Frame.Run();
        Assert.Equal((left, right), (At(target, 0.3f, 0.5f), At(target, 0.9f, 0.5f)));
    }

    [Fact]
    public void Each_of_eight_lamps_at_an_object_shines()
    {
        Wall(Vector3.Zero, new Vector3(20, 20, 1), smoothness: 0);
        for (var i = 0; i < 8; i++)
        {
            var light = new GameObject("light").AddComponent<Light>();
            light.Transform.Position = new Vector3(0, 0, -2);
            light.Color = i < 4 ? new Color(1, 0, 0) : new Color(0, 1, 0);
            light.Intensity = 0.2f;
        }
        Frame.Run();
        var seen = At(target, 0.5f, 0.5f);
        // Four red and four green lamps of equal strength balance only if no colour loses more of
        // them than the other. The range below keeps the sum from being clipped, where 255 would
        // equal 255 even with a lamp missing.
        Assert.Equal(seen.R, seen.G);
        Assert.InRange(seen.R, 50, 250);
    }

    [Fact]
    public void A_games_shader_can_compute_with_the_lights_places_and_ranges()
    {
        Wall(Vector3.Zero, new Vector3(20, 20, 1), smoothness: 0).SharedMaterial = new Material(Shader.Create("""
            shader "Test/Reach"
            surface
                fragment
                    void describeSurface(inout Surface s)
                    {
                        s.color = vec3(0.0);
                        float reach = distance(_AdditionalLightsPosition[0].xyz, s.position) / _AdditionalLightsAttenuation[0].x;
                        s.emission = vec3(step(reach, 1.0));
                    }
                end
            """, "reach.shader"));
        var light = new GameObject("light").AddComponent<Light>();
        light.Range = 1.5f;
        light.Transform.Position = new Vector3(0, 0, -0.5f);
        Frame.Run();
        // The light touches the wall's face, so the emission is a disc of radius 1.5 about the
        // middle: step gives 1 where distance / range is at most 1.
        Assert.Equal((0, 255, 0), (At(target, 0.1f, 0.5f).R, At(target, 0.5f, 0.5f).R, At(target, 0.9f, 0.5f).R));
    }

    [Fact]
    public void A_lamps_reflection_fades_until_its_range_ends()
    {
        Wall(Vector3.Zero, Vector3.One, smoothness: 0.9f);
        var light = new GameObject("light").AddComponent<Light>();
        light.Range = 10;
        var last = 256;
        foreach (var distance in (ReadOnlySpan<float>)[9.5f, 9.7f, 9.85f, 9.95f, 10f])
        {
            light.Transform.Position = new Vector3(0, 0, -0.5f - distance);
            Frame.Run();
            var seen = At(target, 0.5f, 0.5f).R;
            // Each step must be darker than the last, by 128 at most, so the highlight neither
            // jumps nor reaches zero before the end. Starting at 256, the first value may be 128
            // to 255.
            Assert.InRange(seen, last - 128, last - 1);
            last = seen;
        }
        Assert.Equal(0, last);
    }

    [Fact]
    public void Smooth_surfaces_reflect_the_enclosing_probe_or_the_environment()
    {
        SceneEnvironment.Reflection = All(new Color32(0, 255, 0, 255));
        Wall(new Vector3(-1.5f, 0, 0), Vector3.One, smoothness: 1);
        Wall(new Vector3(1.5f, 0, 0), Vector3.One, smoothness: 1);
        var probe = new GameObject("probe").AddComponent<ReflectionProbe>();
        probe.Transform.Position = new Vector3(1.5f, 0, 0);
        // The box spans x from 0.5 to 2.5 and so holds the right cube, from 1 to 2, but not the
        // left one, which falls back to the environment.
        probe.Size = new Vector3(2);
        probe.Texture = All(new Color32(0, 0, 255, 255));
        Frame.Run();
        var (left, right) = (At(target, 0.22f, 0.5f), At(target, 0.78f, 0.5f));
        Assert.True(left is { R: 0, G: > 240, B: 0 }, left.ToString());
        Assert.True(right is { R: 0, G: 0, B: > 240 }, right.ToString());
        SceneEnvironment.Reflection = null;
        Frame.Run();
        Assert.Equal(0, At(target, 0.22f, 0.5f).G);
    }

    /// <summary>
    /// Eight equal texels make the reflected colour independent of direction.
    /// </summary>
    private static Cubemap All(Color32 color) => new(new ImageData(4, 2, [.. Enumerable.Repeat((byte[])[color.R, color.G, color.B, color.A], 8).SelectMany(static texel => texel)]));

    /// <summary>
    /// The one value sets both smoothness and metalness: 0 gives a matte surface for diffuse light,
    /// values near 1 a metal that shows little but reflections.
    /// </summary>
    private static MeshRenderer Wall(Vector3 position, Vector3 size, float smoothness)
    {
        var wall = new GameObject("wall", typeof(MeshRenderer));
        var material = new Material(Shader.Find("Brennik/Lit"));
        material.SetFloat("_Smoothness", smoothness);
        material.SetFloat("_Metallic", smoothness);
        wall.GetComponent<MeshFilter>()!.SharedMesh = BuiltInMeshes.Cube;
        wall.GetComponent<MeshRenderer>()!.SharedMaterials = [material];
        wall.Transform.Position = position;
        wall.Transform.LocalScale = size;
        return wall.GetComponent<MeshRenderer>()!;
    }
}
