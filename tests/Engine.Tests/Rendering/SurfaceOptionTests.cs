/*
 * Checks two options of the surface shaders, day and night colours and swaying in the wind, by
 * switching them on with a keyword and watching the pixels of a wall in white ambient light.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class SurfaceOptionTests : RenderingTest
{
    [Fact]
    public void The_day_night_colours_replace_the_probe_and_the_probe_weight_fades_it()
    {
        SceneEnvironment.AmbientLight = Color.White;
        var material = Matte();
        material.SetFloat("_AmbientIntensity", 1f);
        material.SetVector("_AmbientEquatorColor", new Vector4(0f, 1f, 0f, 1f));
        Wall(material);
        Near(White, Draw());
        EnableKeyword("_EnabledDayNight");
        // The wall's normal is level, so it takes the equator colour, which had no effect before
        // the keyword.
        Near(Green, Draw());
        material.SetVector("_SampleSH", Vector4.UnitY);
        Near(Black, Draw());
    }

    [Fact]
    public void Wind_moves_the_top_of_a_surface_and_leaves_its_roots()
    {
        SceneEnvironment.AmbientLight = Color.White;
        var material = new Material(Shader.Find("Brennik/Lit"));
        material.SetFloat("_Sway", 1f);
        material.EnableKeyword("ENABLE_VERT_ANIM_GRASS_WAVE");
        Wall(material, halfSize: 2f);
        Time.Clock = new FixedStepClock(0.3);
        var (tops, roots) = (new HashSet<bool>(), new HashSet<bool>());
        for (var frame = 0; frame < 24; frame++)
        {
            // Near the wall's edge the swaying top must show both wall and background within 24
            // steps of 0.3 seconds, while the roots, read from the same frame, always show the
            // wall.
            tops.Add(Draw(0.83f, 0.72f).R > 128);
            roots.Add(At(Camera.TargetTexture!, 0.8f, 0.2f).R > 128);
        }
        Assert.Equal(2, tops.Count);
        Assert.True(Assert.Single(roots));
    }
}
