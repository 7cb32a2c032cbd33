using System.Numerics;

namespace Runtime.Tests.Render;

public sealed class ShadowTests : PipelineTest
{
    [Fact]
    public void Shadows_fall_only_on_receivers()
    {
        SceneEnvironment.AmbientSky = Color.Black;
        Pipeline.shadow.isSupportShadow = true;
        var sun = new GameObject("sun").AddComponent<Light>();
        sun.Type = LightType.Directional;
        sun.Shadows = LightShadows.Hard;
        var wall = Box(new Vector3(0, 0, 4), new Vector3(20, 20, 1), Lit(Color.White)).GetComponent<MeshRenderer>()!;
        // Stands between the sun and the wall, behind the camera.
        Box(new Vector3(0, 0, -9), new Vector3(2, 2, 0.1f), Lit(Color.White));
        Assert.True(Draw(0.5f, 0.5f).R < 5);
        Assert.True(At(Display.Screen, 0.1f, 0.5f).R > 200);
        wall.ReceiveShadows = false;
        Assert.True(Draw(0.5f, 0.5f).R > 200);
    }
}
