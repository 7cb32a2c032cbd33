/*
 * Compares a lit metal wall at full quality, under a low shader limit and after a reset, which
 * must bring back the very same pixel.
 */
namespace Engine.Tests;

public sealed class ShaderQualityTests : RenderingTest
{
    [Fact]
    public void The_lowest_shader_quality_drops_the_highlight()
    {
        var sun = new GameObject("sun").AddComponent<Light>();
        sun.Type = LightType.Directional;
        var metal = new Material(Shader.Find("Brennik/Lit"));
        metal.SetFloat("_Metallic", 1f);
        metal.SetFloat("_Smoothness", 0.5f);
        Wall(metal);
        var full = Draw();

        Shader.MaximumLod = 100;
        var low = Draw();
        // MaximumLod is static, so it is reset before the asserts, where a failure would leave it
        // set.
        QualitySettings.Reset();

        Assert.NotEqual(full, low);
        Assert.True(low.R > 100, "Metal has no diffuse light, which is all that is left.");
        Assert.Equal(full, Draw());
    }
}
