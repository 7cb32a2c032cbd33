namespace Engine.Tests;

public sealed class SurroundingsTests : EngineTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_scene_that_goes_takes_its_surroundings_along(bool newestFirst)
    {
        SceneEnvironment.FogEnd = 1f;
        var town = Surround(2f);
        SceneEnvironment.FogEnd = 3f;
        var hills = Surround(4f);
        Assert.Equal(4f, SceneEnvironment.FogEnd);

        EngineObject.DestroyNow(newestFirst ? hills : town);
        Assert.Equal(newestFirst ? 3f : 4f, SceneEnvironment.FogEnd);
        EngineObject.DestroyNow(newestFirst ? town : hills);
        Assert.Equal(1f, SceneEnvironment.FogEnd);
    }

    private static GameObject Surround(float fogEnd)
    {
        var scene = new GameObject("surroundings");
        scene.SetActive(false);
        scene.AddComponent<Surroundings>().FogEnd = fogEnd;
        scene.SetActive(true);
        return scene;
    }
}
