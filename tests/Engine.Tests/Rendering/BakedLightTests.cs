/*
 * Renders walls with lightmaps, shadow masks or light probes and compares the colour at chosen
 * points across the picture. Lightmapped gives a renderer its own SceneLightmaps component with a
 * single lightmap, and the tests then change the renderer, the light or global shader values
 * between draws. Blends happen in linear light, so an equal mix of two full colours reads back as
 * 188 and not as 128.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class BakedLightTests : RenderingTest
{
    [Fact]
    public void Each_renderer_samples_its_own_part_of_its_own_scenes_lightmap()
    {
        var material = Matte();
        var (left, right) = (Wall(material, -2, 1), Wall(material, 2, 1));
        Wall(material, 0, 1);
        var first = Lightmapped(left, new Lightmap { Color = Row(Red, Green), Range = 1 });
        Lightmapped(right, new Lightmap { Color = Row(Blue), Range = 1 });
        // Scale 0.5 and offset 0.5 map the wall's width to the right half of the row, which is
        // green.
        left.LightmapScaleOffset = new Vector4(0.5f, 1, 0.5f, 0);

        Near(Green, Draw(0.1f));
        Near(Black, Draw(0.5f));
        // Both renderers use index 0, so blue here and green on the left show that the index is
        // looked up in each one's own component.
        Near(Blue, Draw(0.9f));

        first.Enabled = false;
        Near(Blue, Draw(0.9f));
        first.Enabled = true;
        Near(Green, Draw(0.1f));
    }

    [Theory]
    [InlineData(true, 0f, 255, 0)]
    [InlineData(true, 0.5f, 188, 188)]
    [InlineData(true, 1f, 0, 255)]
    [InlineData(false, 1f, 255, 0)]
    public void A_day_night_atlas_cross_fades(bool isAtlas, float blend, byte red, byte blue)
    {
        var wall = Wall(Matte());
        Lightmapped(wall, new Lightmap { Color = Row(Red, Blue), Range = 1, IsDayNightAtlas = isAtlas });
        wall.LightmapScaleOffset = new Vector4(0.5f, 1, 0, 0);
        // Moves the lookup by half the width for the second state: the wall itself covers the red
        // half, the shifted lookup the blue one.
        Shader.SetGlobalVector("_DayNightLightmapUVs", new Vector4(0, 0, 0.5f, 0));
        Shader.SetGlobalFloat("_DayNightTime", blend);

        Near(new Color32(red, 0, blue, 255), Draw());
    }

    [Fact]
    public void A_shader_can_read_its_lightmap_from_a_slice_of_an_array()
    {
        const string source = """
            shader "Test/ArrayLightmap"
            surface color
                define LIGHTMAP_ON LIGHTMAP_ARRAY
                vertex
                    void modifyVertex(inout Vertex v) { v.lightmapUv.z = 1.0; }
                end
            """;
        var lightmaps = new Texture2DArray(1, 1, 2);
        lightmaps.SetData<Color32>([Red, Green]);
        var material = new Material(Shader.Create(source, "array.shader"));
        material.SetTexture(PerObjectProperties.Lightmap, lightmaps);
        Wall(material);

        Near(Green, Draw());
    }

    /// <summary>A green light shines on a wall with a red lightmap, whose shadow mask is dark on the left.</summary>
    [Theory]
    [InlineData(LightType.Directional, LightBakeMode.Realtime, false, true)]
    [InlineData(LightType.Directional, LightBakeMode.Baked, false, false)]
    [InlineData(LightType.Directional, LightBakeMode.Subtractive, false, false)]
    [InlineData(LightType.Point, LightBakeMode.Realtime, true, true)]
    [InlineData(LightType.Point, LightBakeMode.Baked, false, false)]
    public void Baked_lights_are_not_added_twice_and_the_shadow_mask_hides_the_sun(LightType type, LightBakeMode mode, bool litLeft, bool litRight)
    {
        var wall = Wall(Matte());
        Lightmapped(wall, new Lightmap { Color = Row(Red), ShadowMask = Row(Black, White) });
        var light = new GameObject("light").AddComponent<Light>();
        (light.Type, light.BakeMode, light.Color, light.Intensity) = (type, mode, new Color(0, 1, 0), 20f);
        light.Transform.Position = new Vector3(0, 0, -2);

        // The two samples lie on either side of the middle, where the mask changes from black to
        // white. Only the directional realtime light obeys it; the point light reaches both
        // halves.
        Assert.Equal((litLeft, litRight), (Draw(0.4f).G > 200, Draw(0.6f).G > 200));

        // Without a lightmap the wall holds no baked light, so even a baked light must now shine
        // on it directly.
        wall.LightmapIndex = -1;
        Near(Green, Draw(0.4f));
    }

    [Fact]
    public void Light_probes_are_interpolated_for_each_renderer_inside_their_grid()
    {
        var material = Matte();
        var left = Wall(material, -2, 1);
        Wall(material, 0, 1);
        // Just beyond the grid, which ends at x = 2, so this wall gets no probe light and stays
        // black.
        Wall(material, 2.1f, 1);
        var grid = new GameObject("probes").AddComponent<LightProbeGrid>();
        (grid.Size, grid.CountY, grid.CountZ, grid.Coefficients) = (new Vector3(4), 1, 1, new float[2 * 27]);
        // Each probe takes 27 values, nine for each colour: index 0 is red in the first probe, 27
        // + 9 is green in the second. The wall halfway between them gets half of each.
        grid.Coefficients[0] = grid.Coefficients[27 + 9] = 1f;

        Near(Red, Draw(0.1f));
        Near(new Color32(188, 188, 0, 255), Draw(0.5f));
        Near(Black, Draw(0.9f));

        left.UseLightProbes = false;
        Near(Black, Draw(0.1f));
    }

    private static SceneLightmaps Lightmapped(Renderer renderer, Lightmap lightmap)
    {
        renderer.LightmapIndex = 0;
        // The component is added while the object is inactive, so that it already has its lightmap
        // when it becomes enabled.
        renderer.GameObject.SetActive(false);
        var lightmaps = renderer.GameObject.AddComponent<SceneLightmaps>();
        lightmaps.Lightmaps = [lightmap];
        renderer.GameObject.SetActive(true);
        return lightmaps;
    }
}
