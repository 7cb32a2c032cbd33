namespace Runtime.Tests.Actors;

public sealed class CutSceneTests : PresentationTest
{
    private int ends;

    protected override Dictionary<string, string> Files => new()
    {
        ["slide.asset"] = SlideClip,
        ["intro.asset"] = """
            { "class": "TimelineAsset", "tracks": [{ "class": "AnimationTrack", "name": "Hero", "clips": [{ "clip": "slide.asset" }] }] }
            """,
        ["intro.prefab"] = """
            {
              "TimelineDirector": { "timeline": "intro.asset", "bindings": [{ "track": "Hero", "target": "./StandIn" }] },
              "CGController": {
                "roleEffcts": ["./Glow"],
                "frameOperaList": [
                  { "frame": 0.1, "operaType": "CallBack", "value": 2.7 },
                  { "frame": 0.2, "operaType": "ControlSize", "obj": "./Title", "value": 1, "param1": 0.2, "param2": "0,0,0", "param4": 2 },
                  { "frame": 0.5, "operaType": "Time", "value": 0 },
                  { "operaType": "ButtonTime", "obj": "./Continue", "value": 1 },
                ],
              },
              "children": [
                { "name": "StandIn", "Animator": {}, "AttachTransform": { "target": "../Title" }, "children": [{ "name": "Body" }] },
                { "name": "Glow", "AttachTransform": { "target": "../StandIn/Body" } },
                { "name": "Title" }, { "name": "Continue", "Button": {} }, { "name": "ClickEff", "active": false },
                { "name": "Film", "VideoPlayer": {} },
              ],
            }
            """,
    };

    private CGController Intro()
    {
        var intro = Spawn("intro").GetComponent<CGController>()!;
        intro.SetPlayEndCallback(() => ends++);
        return intro;
    }

    [Fact]
    public void Operations_run_in_order_and_a_button_resumes_the_timeline()
    {
        var (intro, codes) = (Intro(), new List<int>());
        var title = intro.Transform.Find("Title")!;
        intro.AddFrameOperaCallBack((_, code) => codes.Add(code));
        intro.Play();
        RunUntil(() => intro.GetTimelineDirector()!.Time > 0.31);
        Assert.Equal(0.5f, title.LocalScale.X, 0.11f);
        RunSeconds(2f);
        AssertNear(new(0, 3, 0), title.LocalPosition);
        Assert.Equal([2], codes);
        Assert.Equal(0, ends);
        intro.GetComponentInChildren<Button>()!.Click.Invoke();
        Assert.True(intro.Transform.Find("ClickEff")!.GameObject.ActiveSelf);
        RunSeconds(1f);
        Assert.False(intro.Transform.Find("ClickEff")!.GameObject.ActiveSelf);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void The_last_uses_click_leaves_the_next_ones_effect_alone()
    {
        var prefab = Intro().GameObject;
        for (var use = 0; use < 2; use++)
        {
            var intro = GameObjectPool.Instance.Spawn(prefab)!;
            Frame.Run();
            var effect = intro.Transform.Find("ClickEff")!.GameObject;
            Assert.False(effect.ActiveSelf);
            intro.Transform.Find("Continue")!.GetComponent<Button>()!.Click.Invoke();
            RunSeconds(0.4f);
            Assert.True(effect.ActiveSelf);
            GameObjectPool.Instance.Free(intro);
        }
    }

    [Fact]
    public void The_screen_is_black_when_the_timeline_ends()
    {
        var fade = new GameObject("Fade").AddComponent<CameraFadeInAndOut>();
        var intro = Intro();
        (fade.time, intro.needFadeOut, intro.frameOperaList) = (0.4f, true, []);
        for (var round = 1; round <= 2; round++)
        {
            intro.SetPlayEndCallback(() => ends++);
            intro.Play();
            RunSeconds(0.5f);
            Assert.Equal(1f, fade.fadeProcess);
            RunUntil(() => ends == round);
            Assert.InRange(fade.fadeProcess, 0f, 0.15f);
            RunSeconds(0.5f);
        }
        intro.needFadeOut = false;
        intro.Play();
        RunSeconds(0.9f);
        Assert.Equal(1f, fade.fadeProcess);
    }

    [Fact]
    public void A_held_timeline_hands_over_to_the_next()
    {
        var chain = new GameObject().AddComponent<CGNext>();
        var (first, second) = (Spawn("intro").GetComponent<TimelineDirector>()!, Spawn("intro").GetComponent<TimelineDirector>()!);
        first.GetComponent<CGController>()!.Enabled = false;
        (chain.current, chain.next, first.WrapMode) = (first, second, WrapMode.ClampForever);
        first.Play();
        RunSeconds(0.9f);
        Assert.Equal(DirectorState.Stopped, second.State);
        RunSeconds(0.2f);
        Assert.Equal((DirectorState.Stopped, DirectorState.Playing), (first.State, second.State));
    }

    [Theory]
    [InlineData("skip", 1)]
    [InlineData("stop", 0)]
    [InlineData("destroy", 0)]
    [InlineData("free", 0)]
    [InlineData("hide", 0)]
    [InlineData("hide and show", 1)]
    [InlineData("missing video", 1)]
    [InlineData("broken video", 1)]
    public void A_live_actor_plays_its_track_and_is_released_however_the_scene_ends(string ending, int expectedEnds)
    {
        var (intro, hero, body) = (Intro(), new GameObject("Hero"), new GameObject("Body").Transform);
        body.SetParent(hero.Transform);
        Assert.False(intro.AddActor(hero, "Nobody"));
        Assert.True(intro.AddActor(hero, "Hero"));
        intro.Play();
        RunSeconds(0.3f);
        Assert.Equal(0.3f, body.LocalPosition.X, 0.05f);
        Assert.Equal((body, true), (intro.roleEffcts![0]!.target, hero.HasComponent<AttachTransform>()));
        var film = intro.GetCGVideoPlayers()[0];
        film.Url = ending == "broken video" ? User + "/lost.mp4" : "";
        if (ending == "skip")
            intro.Skip();
        else if (ending == "stop")
            intro.Stop();
        else if (ending == "destroy")
            EngineObject.Destroy(intro.GameObject);
        else if (ending == "free")
            GameObjectPool.Instance.Free(intro.GameObject);
        else if (ending.StartsWith("hide"))
            intro.GameObject.SetActive(false);
        else
            intro.frameOperaList![2] = new FrameOpera { operaType = FrameOperaType.Video, obj = film.GameObject, value = 1 };
        RunUntil(() => !hero.HasComponent<AttachTransform>());
        if (ending == "free")
            Spawn("intro");
        else if (ending == "hide and show")
            intro.GameObject.SetActive(true);
        RunFrames(2);
        intro.SetPlayEndCallback(() => ends += 10);
        RunSeconds(1.5f);
        Assert.Equal(expectedEnds, ends);
        if (ending == "broken video")
            TakeErrors();
    }

    [Theory]
    [InlineData("hide")]
    [InlineData("free")]
    [InlineData("destroy")]
    public void An_actor_who_was_hidden_before_the_scene_is_left_stays_hidden(string leaving)
    {
        var (intro, hero) = (Intro(), new GameObject("Hero"));
        intro.AddActor(hero, "Hero");
        intro.Play();
        RunFrames(3);
        hero.SetActive(false);
        if (leaving == "hide")
            intro.GameObject.SetActive(false);
        else
            GameObjectPool.Instance.Free(intro.GameObject, destroy: leaving == "destroy");
        RunFrames(2);
        Assert.Equal((false, false), (hero.ActiveSelf, hero.HasComponent<AttachTransform>()));
    }

    [Fact]
    public void A_scene_that_starts_over_when_it_is_shown_again_keeps_its_actor()
    {
        var (intro, hero, body) = (Intro(), new GameObject("Hero"), new GameObject("Body").Transform);
        body.SetParent(hero.Transform);
        intro.GetTimelineDirector()!.PlayOnEnable = true;
        intro.AddActor(hero, "Hero");
        intro.Play();
        RunFrames(3);
        intro.GameObject.SetActive(false);
        RunFrames(3);
        intro.GameObject.SetActive(true);
        RunSeconds(0.3f);
        Assert.Equal(0.3f, body.LocalPosition.X, 0.05f);
    }

    [Fact]
    public void It_can_be_played_again_with_the_same_hero_another_or_none()
    {
        var intro = Intro();
        intro.frameOperaList = [];
        var (mark, standIn) = (intro.Transform.Find("Title")!, intro.Transform.Find("StandIn")!);
        mark.Position = new System.Numerics.Vector3(5f, 0f, 0f);
        var (first, second) = (Hero(), Hero());
        foreach (var hero in new[] { first, first, second, standIn.GameObject, first })
        {
            var cast = new[] { first, second, standIn.GameObject };
            foreach (var actor in cast)
                actor.Transform.Position = new System.Numerics.Vector3(99f, 0f, 0f);
            if (hero != standIn.GameObject)
                intro.AddActor(hero, "Hero");
            intro.Play();
            RunSeconds(0.5f);
            foreach (var actor in cast)
            {
                AssertNear(new(actor == hero ? 5f : 99f, 0f, 0f), actor.Transform.Position);
                Assert.Equal(actor == hero ? 0.5f : 0f, actor.Transform.Find("Body")!.LocalPosition.X, 0.05f);
            }
            Assert.Equal((true, true, hero == standIn.GameObject), (first.ActiveSelf, second.ActiveSelf, standIn.GameObject.ActiveInHierarchy));
            Assert.Same(hero.Transform.Find("Body"), intro.roleEffcts![0]!.target);
            intro.Skip();
            hero.Transform.Find("Body")!.LocalPosition = default;
        }
        Assert.Equal(1, ends);

        static GameObject Hero()
        {
            var hero = new GameObject("Hero");
            new GameObject("Body").Transform.SetParent(hero.Transform);
            return hero;
        }
    }

    [Fact]
    public void A_live_actor_keeps_his_own_attachment_and_stays_for_the_fight()
    {
        var (intro, hero, boat) = (Intro(), new GameObject("Hero"), new GameObject("Boat").Transform);
        hero.AddComponent<AttachTransform>().target = boat;
        hero.SetActive(false);
        intro.AddActor(hero, "Hero");
        Assert.True(hero.ActiveSelf);
        intro.Play();
        intro.Skip();
        Assert.Equal((boat, true), (hero.GetComponent<AttachTransform>()!.target, hero.ActiveSelf));

        // The stand-in belongs to scripts again.
        var standIn = intro.Transform.Find("StandIn")!.GameObject;
        Assert.False(standIn.ActiveSelf);
        standIn.SetActive(true);
        Assert.True(standIn.ActiveInHierarchy);
    }

    [Fact]
    public void A_role_may_be_cast_anew()
    {
        var (intro, first, second) = (Intro(), new GameObject("First"), new GameObject("Second"));
        intro.AddActor(first, "Hero");
        intro.AddActor(second, "Hero");
        Assert.Equal((false, true), (first.ActiveSelf, second.ActiveSelf));
        intro.Play();
        intro.Skip();
        Assert.True(first.ActiveSelf && second.ActiveSelf && !first.HasComponent<AttachTransform>() && !second.HasComponent<AttachTransform>());
        intro.Play();
        Assert.True(intro.Transform.Find("StandIn")!.GameObject.ActiveSelf);
    }

    [Fact]
    public void It_keeps_game_time_also_as_a_part_of_the_UI()
    {
        var intro = Intro();
        intro.GameObject.AddComponent<RectTransform>();
        intro.Play();
        RunFrames(5);
        var time = intro.GetTimelineDirector()!.Time;
        Time.Scale = 0f;
        RunFrames(5);
        Assert.Equal(time, intro.GetTimelineDirector()!.Time);
    }

    [Fact]
    public void The_next_cut_scene_may_take_an_actor_over_before_the_first_ends()
    {
        var (first, second, hero) = (Intro(), Intro(), new GameObject("Hero"));
        second.Transform.Find("Title")!.Position = new System.Numerics.Vector3(5f, 0f, 0f);
        hero.SetActive(false);
        foreach (var intro in new[] { first, second })
        {
            intro.frameOperaList = [];
            intro.AddActor(hero, "Hero");
            intro.Play();
            RunSeconds(0.2f);
        }
        first.Skip();
        RunSeconds(0.1f);
        Assert.True(hero.ActiveSelf);
        AssertNear(new(5f, 0f, 0f), hero.Transform.Position);
        second.Skip();
        Assert.Equal((true, false), (hero.ActiveSelf, hero.HasComponent<AttachTransform>()));
    }

    [Fact]
    public void An_actor_who_has_gone_back_to_the_pool_leaves_the_scene()
    {
        var (intro, prefab) = (Intro(), new GameObject("Hero"));
        new GameObject("Body").Transform.SetParent(prefab.Transform);
        var hero = GameObjectPool.Instance.Spawn(prefab)!;
        intro.AddActor(hero, "Hero");
        intro.Play();
        RunFrames(3);
        GameObjectPool.Instance.Free(hero);
        Frame.Run();
        Assert.Same(hero, GameObjectPool.Instance.Spawn(prefab));
        hero.Transform.Find("Body")!.LocalPosition = default;
        RunFrames(3);
        AssertNear(default, hero.Transform.Find("Body")!.LocalPosition);
        Assert.False(hero.HasComponent<AttachTransform>());
        GameObjectPool.Instance.Free(hero);
        intro.Skip();
        Assert.False(hero.ActiveSelf);
    }

    [Fact]
    public void A_scene_from_the_pool_reports_to_nobody_who_used_it_before()
    {
        var (intro, codes) = (Intro(), new List<int>());
        intro.AddFrameOperaCallBack((_, code) => codes.Add(code));
        Reuse(intro.GameObject, "intro");
        intro.Play();
        RunSeconds(0.3f);
        intro.Skip();
        Assert.Equal((0, 0), (ends, codes.Count));
    }

    [Fact]
    public void Effects_keep_up_with_an_actor_who_follows_his_mark()
    {
        var (intro, hero) = (Intro(), new GameObject("Hero"));
        new GameObject("Body").Transform.SetParent(hero.Transform);
        intro.AddActor(hero, "Hero");
        intro.Transform.Find("Title")!.Position += System.Numerics.Vector3.UnitZ;
        Frame.Run();
        AssertNear(hero.Transform.Find("Body")!.Position, intro.Transform.Find("Glow")!.Position);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(30)]
    [InlineData(50)]
    [InlineData(60)]
    public void Operations_run_at_every_frame_rate_and_only_while_it_plays(int framesPerSecond)
    {
        Time.Clock = new FixedStepClock(1.0 / framesPerSecond);
        var (intro, codes) = (Spawn("intro").GetComponent<CGController>()!, new List<int>());
        intro.frameOperaList =
        [
            new() { value = 1f, operaType = FrameOperaType.CallBack },
            new() { value = 2f, operaType = FrameOperaType.CallBack, frame = 0.98 },
            new() { value = 0f, operaType = FrameOperaType.Time, frame = 0.99 },
            new() { value = 3f, operaType = FrameOperaType.CallBack, frame = 1.0 },
        ];
        intro.AddFrameOperaCallBack((_, code) => codes.Add(code));
        RunSeconds(0.2f);
        Assert.Empty(codes);
        for (var round = 0; round < 2; round++)
        {
            intro.Play();
            Frame.Run();
            intro.Skip();
            codes.Clear();
            intro.SetPlayEndCallback(() => codes.Add(4));
            intro.Play();
            RunSeconds(1.5f);
            Assert.Equal(DirectorState.Playing, intro.GetTimelineDirector()!.State);
            intro.SetTimeLineSpeed(1f);
            RunSeconds(0.2f);
            Assert.Equal([1, 2, 3, 4], codes);
        }
    }

    [Theory]
    [InlineData(20)]
    [InlineData(50)]
    public void Operations_run_again_when_the_timeline_starts_over_or_moves_back(int framesPerSecond)
    {
        Time.Clock = new FixedStepClock(1.0 / framesPerSecond);
        var (intro, codes) = (Intro(), new List<int>());
        intro.frameOperaList = [.. new[] { 0.0, 0.01, 0.5, 0.995 }.Select(static (time, i) => new FrameOpera { frame = time, value = i, operaType = FrameOperaType.CallBack })];
        intro.AddFrameOperaCallBack((_, code) => codes.Add(code));
        intro.GetTimelineDirector()!.WrapMode = WrapMode.Loop;
        intro.Play();
        RunSeconds(1.7f);
        Assert.Equal([0, 1, 2, 3, 0, 1, 2], codes);
        codes.Clear();
        intro.GetTimelineDirector()!.Time = 0.5;
        RunSeconds(0.2f);
        Assert.Equal([2], codes);
    }

    [Fact]
    public void A_restart_in_the_middle_is_silent()
    {
        using var state = new Scripting.ScriptState(new NoScripts());
        state.Bind();
        var intro = Spawn("intro");
        intro.Name = "Intro";
        state.Run("""
            local scene = Engine.GameObject.Find("Intro"):GetComponent(CGController)
            scene:SetPlayEndCallback(function() end)
            scene:AddFrameOperaCallBack(function() end)
            scene:Play()
            """);
        Frame.Run();
        state.Dispose();
        RunSeconds(0.3f);
        EngineObject.Destroy(intro);
        Frame.Run();
    }

    [Fact]
    public void The_scene_plays_to_its_end_when_its_actor_is_destroyed()
    {
        var (intro, hero) = (Intro(), new GameObject("Hero"));
        new GameObject("Body").Transform.SetParent(hero.Transform);
        intro.frameOperaList = [];
        intro.AddActor(hero, "Hero");
        intro.Play();
        RunSeconds(0.3f);
        EngineObject.Destroy(hero);
        RunSeconds(1f);
        Assert.Equal(1, ends);
        intro.Play();
        RunSeconds(0.1f);
        Assert.True(intro.AddActor(new GameObject("Understudy"), "Hero"));
    }

    [Fact]
    public void Lower_levels_of_detail_and_the_scenes_fog_return_after_the_cut_scene()
    {
        var (intro, hero) = (Intro(), ActorModels.SkinnedActor("Hero", "Body_LOD1", "Hips"));
        var lods = hero.GameObject.AddComponent<LodGroup>();
        SceneEnvironment.FogEnd = 70f;
        intro.GameObject.AddComponent<CGCameraFog>();
        intro.AddActor(hero.GameObject, "Hero");
        intro.Play();
        Assert.Equal((false, true, 0f), (lods.IsActiveAndEnabled, hero.First().ForceRenderingOff, SceneEnvironment.FogEnd));
        EngineObject.DestroyNow(intro.GameObject);
        Assert.Equal((true, false, 70f), (lods.IsActiveAndEnabled, hero.First().ForceRenderingOff, SceneEnvironment.FogEnd));
    }

    [Fact]
    public void A_bound_button_reports_its_index_and_gaps_in_the_list_are_ignored()
    {
        var (intro, clicks) = (Intro(), new List<int>());
        var button = intro.GetComponentInChildren<Button>()!;
        intro.operaBtns = [null, button];
        for (var index = -1; index <= 2; index++)
            intro.SetOperaBtnCallback(index, clicks.Add);

        button.Click.Invoke();
        Assert.Equal([1], clicks);
    }

    [Fact]
    public void A_muted_track_moves_nothing()
    {
        var intro = Intro();
        intro.SetTrackMute("Hero", true);
        intro.Play();
        RunSeconds(0.3f);
        Assert.Equal(0f, intro.Transform.Find("StandIn/Body")!.LocalPosition.X);
    }
}
