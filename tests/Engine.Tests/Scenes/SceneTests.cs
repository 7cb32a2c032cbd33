namespace Engine.Tests;

public sealed class SceneTests : EngineTest
{
    private sealed class CodeScene(params string[] names) : SceneAsset
    {
        public Action<string, Recorder>? Act { get; init; }

        public override IReadOnlyList<GameObject> Build() => [.. names.Select(name =>
        {
            var root = GameObject.CreateInert(name);
            root.AddComponent<Recorder>().Act = Act;
            return root;
        })];
    }

    [Fact]
    public void Replacing_destroys_the_old_scene_before_the_new_one_wakes()
    {
        Recorder.Take();
        Scenes.Register(new CodeScene("a", "b") { Name = "Next" });
        new GameObject("old").AddComponent<Recorder>();
        var kept = new GameObject("kept");
        kept.AddComponent<Recorder>();
        kept.KeepAcrossScenes();
        Recorder.Take();
        var load = Scenes.Load("Next");
        Assert.NotNull(Scenes.Find("Next"));
        Assert.False(load.IsDone);
        Frame.Run();
        Assert.True(load.IsDone);
        Assert.EndsWith("old.disable old.destroy a.create a.enable b.create b.enable", Recorder.Take());
        Assert.True(kept != null);
        Assert.Equal("Next", Scenes.Active.Name);
        Assert.Equal(2, Scenes.Active.RootCount);
        Frame.Run();
        Assert.StartsWith("a.start b.start", Recorder.Take());
    }

    [Theory]
    [InlineData(SceneLoadMode.Single)]
    [InlineData(SceneLoadMode.Additive)]
    public void Whoever_is_created_first_finds_the_others_and_may_change_them(SceneLoadMode mode)
    {
        Recorder.Take();
        Scenes.Load(new CodeScene("first", "gone", "hidden", "again", "moved") { Act = Change }, mode);
        Frame.Run();
        Assert.StartsWith("first.create again.create again.enable first.enable moved.create moved.enable", Recorder.Take());
        Assert.Equal(["first", "hidden", "again"], Scenes.All[^1].Roots.Select(static root => root.Name));

        static void Change(string call, Recorder caller)
        {
            if (call != "create" || caller.Name != "first")
                return;
            EngineObject.DestroyNow(GameObject.Find("gone"));
            GameObject.Find("hidden")!.SetActive(false);
            var again = GameObject.Find("again")!;
            again.SetActive(false);
            again.SetActive(true);
            GameObject.Find("moved")!.Transform.SetParent(caller.Transform);
        }
    }

    [Fact]
    public void An_additive_scene_is_there_when_the_call_returns()
    {
        Scenes.Register(new CodeScene("extra") { Name = "More" });
        new GameObject("here");
        Scenes.Load("More", SceneLoadMode.Additive);
        Assert.NotNull(GameObject.Find("extra"));
        Assert.NotNull(GameObject.Find("here"));
        Scenes.Unload(Scenes.Find("More")!);
        Frame.Run();
        Assert.Null(GameObject.Find("extra"));
    }

    [Fact]
    public void A_scene_whose_bundle_was_closed_meanwhile_replaces_nothing()
    {
        var asset = new CodeScene("late") { Name = "Late" };
        Scenes.Register(asset);
        var here = new GameObject("here");
        var load = Scenes.Load("Late");
        EngineObject.DestroyNow(asset);
        Frame.Run();
        Assert.NotNull(load.Error);
        Assert.True(here != null);
        Assert.Null(Scenes.Find("Late"));
    }

    [Fact]
    public void A_scene_unloaded_while_loading_never_appears()
    {
        Scenes.Register(new CodeScene("a") { Name = "Next" });
        new GameObject("here");
        var load = Scenes.Load("Next");
        var heard = 0;
        load.Completed += _ => throw new InvalidOperationException("one listener");
        load.Completed += _ => heard++;
        Scenes.Unload(Scenes.Find("Next")!);
        Frame.Run();
        Assert.NotNull(load.Error);
        Assert.Equal((1, 1), (heard, TakeErrors().Length));
        Assert.NotNull(GameObject.Find("here"));
    }

    [Fact]
    public void A_replacing_scene_ends_what_was_asked_for_before_it_and_spares_what_came_later()
    {
        var (early, late) = (Scenes.TakeTurn(), new CodeScene("early") { Name = "Early" });
        Scenes.Load(new CodeScene("before") { Name = "Before" }, SceneLoadMode.Additive);
        Scenes.Load(new CodeScene("map") { Name = "Map" });
        Scenes.Load(new CodeScene("after") { Name = "After" }, SceneLoadMode.Additive);
        Frame.Run();
        foreach (var mode in Enum.GetValues<SceneLoadMode>())
        {
            var load = Scenes.LoadAsync(late, mode, early);
            Frame.Run();
            Assert.NotNull(load.Error);
        }
        Assert.Equal(["Map", "After"], Scenes.All.Select(static scene => scene.Name));
        Assert.Equal(["map", "after"], Scenes.All.SelectMany(static scene => scene.Roots).Select(static root => root.Name));
    }

    [Fact]
    public void What_outlives_a_map_keeps_its_lightmaps()
    {
        var kept = GameObject.CreateInert("kept");
        kept.AddComponent<SceneLightmaps>().Lightmaps = [new Lightmap()];
        EngineObject.Instantiate(kept).KeepAcrossScenes();
        Scenes.Load(new CodeScene("map"));
        Frame.Run();
        Assert.NotEmpty(LightmapTable.Lightmaps);
    }

    [Fact]
    public void What_leaves_an_object_stays_in_its_scene()
    {
        var (layer, window, map) = (new GameObject("UI layer"), new GameObject("window"), new GameObject("map"));
        layer.KeepAcrossScenes();
        foreach (var (parent, scene) in new[] { (layer, Scenes.Kept), (map, Scenes.Active) })
        {
            window.Transform.SetParent(parent.Transform);
            window.Transform.SetParent(null);
            Assert.Same(scene, window.Scene);
        }
    }

    [Fact]
    public void Roots_keep_their_order_through_removals_and_moves()
    {
        var roots = Enumerable.Range(0, 8).Select(static index => new GameObject($"{index}")).ToArray();
        var scene = roots[0].Scene!;
        foreach (var index in (int[])[0, 2, 3, 5, 6])
            EngineObject.DestroyNow(roots[index]);
        var added = new GameObject("8");
        roots[1].Transform.SetParent(added.Transform);
        added.Transform.SiblingIndex = 1;
        EngineObject.DestroyNow(roots[7]);
        roots[1].Transform.SetParent(null);

        Assert.Equal(3, scene.RootCount);
        Assert.Equal(["4", "8", "1"], scene.Roots.Select(static root => root.Name));
    }

    private sealed class Undying : Behaviour
    {
        protected override void OnDestroy() => new GameObject("undying").AddComponent<Undying>();
    }

    [Fact]
    public void Objects_that_respawn_on_destroy_cannot_block_the_next_scene()
    {
        Scenes.Register(new CodeScene("a") { Name = "Next" });
        new GameObject("undying").AddComponent<Undying>();
        Scenes.Load("Next");
        Frame.Run();
        Assert.Contains("undying", Assert.Single(TakeErrors()));
        Assert.Null(GameObject.Find("undying"));
        Assert.NotNull(GameObject.Find("a"));
    }

    [Fact]
    public void A_scene_that_does_not_exist_ends_with_an_error()
    {
        var load = Scenes.Load("Nowhere");
        Assert.True(load.IsDone);
        Assert.Contains("Nowhere", load.Error);
        Assert.Single(TakeErrors());
    }
}
