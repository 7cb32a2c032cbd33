using Game;

namespace Runtime.Tests.Actors;

public sealed class SceneAdditiveTests : AssetTest
{
    private sealed class EmptyMap : SceneAsset
    {
        public override IReadOnlyList<GameObject> Build() => [];
    }

    private sealed class DetailedMap : SceneAsset
    {
        public override IReadOnlyList<GameObject> Build()
        {
            var map = GameObject.CreateInert("map");
            map.AddComponent<SceneDetails>().detailScene = new AssetID("streets", "square.scene");
            return [map];
        }
    }

    private static Scene? Square => Scenes.Find("square");

    [Fact]
    public void A_shared_scene_is_loaded_once_shows_for_any_enabled_user_and_goes_with_the_last()
    {
        var (first, second) = (AddUser(), AddUser());
        first.Enabled = second.Enabled = false;
        RunUntil(static () => Square is { IsLoaded: true });
        RunSeconds(0.2f);
        var root = Assert.Single(Square!.Roots);
        Assert.False(root.ActiveSelf);

        first.Enabled = second.Enabled = true;
        EngineObject.DestroyNow(first);
        Frame.Run();
        Assert.True(root.ActiveSelf && !root.IsDestroyed);
        EngineObject.DestroyNow(second);
        Frame.Run();
        Assert.True(root.IsDestroyed);
        Assert.Null(Square);
    }

    [Fact]
    public void A_scene_whose_user_is_destroyed_during_the_load_is_unloaded_when_it_arrives()
    {
        EngineObject.DestroyNow(AddUser());
        RunUntil(static () => Square is not null);
        var scene = Square!;
        RunUntil(() => !scene.IsValid);
        Assert.Null(Square);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_scene_that_still_loads_when_the_map_changes_comes_only_if_the_new_map_wants_it(bool isWanted)
    {
        AddUser();
        var byScript = AssetManager.LoadLevel("streets", "square", SceneLoadMode.Additive);
        Scenes.Load(new EmptyMap { Name = "next" });
        Frame.Run();
        if (isWanted)
            AddUser();
        RunUntil(() => byScript.Error is not null && (!isWanted || Square is { IsLoaded: true }));
        RunSeconds(1f);
        Assert.Equal(isWanted ? ["next", "square"] : ["next"], Scenes.All.Select(static scene => scene.Name));
    }

    [Theory]
    [InlineData("shown")]
    [InlineData("loading")]
    [InlineData("loaded twice")]
    public void The_bundles_are_released_with_the_last_user(string moment)
    {
        var before = OpenBundles();
        var user = AddUser();
        if (moment != "loading")
        {
            RunUntil(static () => Square is { IsLoaded: true });
            RunSeconds(2f);
            Assert.Contains("streets", OpenBundles());
        }
        if (moment == "loaded twice")
        {
            Scenes.Unload(Square!);
            user.Enabled = false;
            user.Enabled = true;
        }

        EngineObject.DestroyNow(user);
        if (moment != "shown")
            RunUntil(static () => Square is not null);
        RunUntil(static () => Square is null);
        RunSeconds(5f);
        Assert.Equal(before, OpenBundles());
    }

    [Fact]
    public void A_scene_from_before_a_new_start_of_the_asset_system_releases_nothing_that_was_loaded_since()
    {
        var user = AddUser();
        RunUntil(static () => Square is { IsLoaded: true });
        RunSeconds(0.2f);
        var ending = AssetManager.Dispose();
        RunUntil(() => !ending.KeepWaiting);
        AssetManager.LoadLocalManifest(ManifestName);
        Frame.Run();
        Assert.NotNull(AssetManager.LoadBundleLocal("streets"));
        EngineObject.DestroyNow(user);
        RunSeconds(5f);
        Assert.Contains("streets", OpenBundles());
    }

    [Fact]
    public void A_scene_that_is_named_with_its_folder_is_hidden_with_its_user()
    {
        var user = AddUser("streets/square.scene");
        RunUntil(static () => Square is { IsLoaded: true });
        RunSeconds(0.2f);
        user.Enabled = false;
        Assert.False(Assert.Single(Square!.Roots).ActiveSelf);
    }

    [Fact]
    public void A_maps_detail_scene_is_loaded_once()
    {
        var map = new GameObject("map");
        map.SetActive(false);
        map.AddComponent<SceneDetails>().detailScene = new AssetID("streets", "square.scene");
        map.SetActive(true);
        RunUntil(static () => Square is { IsLoaded: true });

        EngineObject.Instantiate(map);
        RunSeconds(0.5f);
        Assert.Single(Scenes.FindAll<Transform>(), static part => part.Name == "Square lantern");

        EngineObject.Destroy(map);
        RunSeconds(5f);
        Assert.Contains("streets", OpenBundles());
        Scenes.Load(new EmptyMap { Name = "next" });
        RunSeconds(5f);
        Assert.Empty(OpenBundles());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_details_of_a_map_that_is_left_at_once_come_only_if_the_next_one_has_them_too(bool areShared)
    {
        Scenes.Load(new DetailedMap { Name = "map" });
        Scenes.Load(areShared ? new DetailedMap { Name = "next" } : new EmptyMap { Name = "next" });
        RunSeconds(2f);
        Assert.Equal(areShared ? ["next", "square"] : ["next"], Scenes.All.Select(static scene => scene.Name));
    }

    [Fact]
    public void A_missing_scene_is_reported_and_its_bundle_is_released()
    {
        var user = AddUser("lost.scene");
        RunUntil(static () => OpenBundles().Contains("streets"));
        RunSeconds(1f);
        Assert.Contains("no scene 'lost", TakeErrors()[0]);
        EngineObject.DestroyNow(user);
        RunSeconds(5f);
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void Missing_details_of_a_map_are_reported()
    {
        var map = new GameObject("map");
        map.SetActive(false);
        map.AddComponent<SceneDetails>().detailScene = new AssetID("streets", "lost.scene");
        map.SetActive(true);
        RunUntil(static () => OpenBundles().Contains("streets"));
        RunSeconds(1f);
        Assert.Contains("no scene 'lost", Assert.Single(TakeErrors()));
    }

    private static SceneAdditive AddUser(string scene = "square.scene")
    {
        var holder = new GameObject("user");
        holder.SetActive(false);
        var user = holder.AddComponent<SceneAdditive>();
        user.sceneAsset = new AssetID("streets", scene);
        holder.SetActive(true);
        return user;
    }
}
