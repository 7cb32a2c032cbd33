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
    public void What_a_file_leaves_out_isnt_taken_from_the_scene_in_which_it_is_read()
    {
        var authored = new Surroundings();
        (SceneEnvironment.AmbientSky, SceneEnvironment.FogColor) = (Color.Black, Color.White);
        var later = new Surroundings();
        Assert.Equal((authored.AmbientSky, authored.FogColor), (later.AmbientSky, later.FogColor));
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
