namespace Engine.Tests;

public sealed class SurroundingsTests : EngineTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_scene_that_goes_takes_its_surroundings_along_but_not_what_scripts_have_set(bool newestFirst)
    {
        var town = Surround(2f);
        SceneEnvironment.FogEnd = 3f;
        var hills = Surround(4f);
        Assert.Equal(4f, SceneEnvironment.FogEnd);

        EngineObject.DestroyNow(newestFirst ? hills : town);
        Assert.Equal(newestFirst ? 3f : 4f, SceneEnvironment.FogEnd);
        EngineObject.DestroyNow(newestFirst ? town : hills);
        Assert.Equal((3f, 0f), (SceneEnvironment.FogEnd, SceneEnvironment.FogStart));
    }

    [Fact]
    public void Colours_that_a_file_leaves_out_stay_those_of_the_map()
    {
        var cave = new GameObject("cave");
        cave.SetActive(false);
        cave.AddComponent<Surroundings>().AmbientGround = Color.Black;
        (SceneEnvironment.AmbientSky, SceneEnvironment.AmbientGround, SceneEnvironment.FogColor) = (Color.White, Color.White, Color.White);
        cave.SetActive(true);
        Assert.Equal((Color.White, Color.Black, Color.White), (SceneEnvironment.AmbientSky, SceneEnvironment.AmbientGround, SceneEnvironment.FogColor));
    }

    [Fact]
    public void A_clock_that_goes_on_from_map_to_map_shows_over_the_surroundings_of_each()
    {
        var clock = new Override<float>(SceneEnvironment.FogEndState);
        clock.Set(9f);
        var map = Surround(4f);
        Assert.Equal((9f, 0.5f), (SceneEnvironment.FogEnd, SceneEnvironment.FogStart));
        clock.Clear();
        Assert.Equal(4f, SceneEnvironment.FogEnd);
        EngineObject.DestroyNow(map);
    }

    private static GameObject Surround(float fogEnd)
    {
        var scene = new GameObject("surroundings");
        scene.SetActive(false);
        var surroundings = scene.AddComponent<Surroundings>();
        (surroundings.FogStart, surroundings.FogEnd) = (0.5f, fogEnd);
        scene.SetActive(true);
        return scene;
    }
}
