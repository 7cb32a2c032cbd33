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
    public void A_clock_that_goes_on_shows_over_each_maps_own_surroundings_and_below_those_shown_later()
    {
        Scenes.Register(new Place("map", 4f) { Name = "Map" });
        Scenes.Register(new Place("cellar", 5f) { Name = "Cellar" });
        var clock = new Override<float>(SceneEnvironment.FogEndState);
        clock.Set(9f);
        Scenes.Load("Map");
        Frame.Run();
        Assert.Equal((9f, 0.5f), (SceneEnvironment.FogEnd, SceneEnvironment.FogStart));

        // Shown by a prefab or by a further scene.
        var cave = Surround(2f);
        clock.Set(10f);
        Assert.Equal(2f, SceneEnvironment.FogEnd);
        EngineObject.DestroyNow(cave);
        Assert.Equal(10f, SceneEnvironment.FogEnd);
        Scenes.Load("Cellar", SceneLoadMode.Additive);
        Assert.Equal(5f, SceneEnvironment.FogEnd);
        Scenes.Unload(Scenes.Find("Cellar")!);
        Frame.Run();

        // The map's own stay so when a script switches them off for a while.
        var map = GameObject.Find("map")!;
        map.SetActive(false);
        map.SetActive(true);
        Assert.Equal(10f, SceneEnvironment.FogEnd);
        clock.Clear();
        Assert.Equal(4f, SceneEnvironment.FogEnd);
    }

    private static GameObject Surround(float fogEnd)
    {
        var scene = new GameObject("surroundings");
        scene.SetActive(false);
        SetUp(scene, fogEnd);
        scene.SetActive(true);
        return scene;
    }

    private static void SetUp(GameObject scene, float fogEnd)
    {
        var surroundings = scene.AddComponent<Surroundings>();
        (surroundings.FogStart, surroundings.FogEnd) = (0.5f, fogEnd);
    }

    private sealed class Place(string root, float fogEnd) : SceneAsset
    {
        public override IReadOnlyList<GameObject> Build()
        {
            var scene = GameObject.CreateInert(root);
            SetUp(scene, fogEnd);
            return [scene];
        }
    }
}
