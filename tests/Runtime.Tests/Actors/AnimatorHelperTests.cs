namespace Runtime.Tests.Actors;

public sealed class AnimatorHelperTests : PresentationTest
{
    protected override Dictionary<string, string> Files => new()
    {
        ["slide.asset"] = SlideClip,
        ["controller.asset"] = """
            {
              "class": "AnimatorController",
              "parameters": [{ "name": "pace", "default": 1 }, { "name": "status", "type": "Int" }, { "name": "go", "type": "Trigger" }],
              "layers": [{ "states": [
                { "name": "idle", "clip": "slide.asset", "loop": true, "behaviours": [
                  { "class": "AnimatorTimelineBehaviour", "timelineEvents": [
                    { "normalizedTime": 0.9, "action": { "eventName": "step", "eventParam": "late" } },
                    { "normalizedTime": 1.5, "action": { "eventName": "step", "eventParam": "never" } }] }] },
                { "name": "guard", "clip": "slide.asset", "behaviours": [{ "class": "AnimatorResetBehaviour", "enterResets": ["go"] }] },
                { "name": "dodge", "clip": "slide.asset", "behaviours": [{ "class": "AnimatorResetBehaviour", "exitResets": ["go"] }] },
                { "name": "chop", "clip": "slide.asset", "behaviours": [
                  { "class": "AnimatorStateBehaviour", "enterActions": [{ "eventName": "step", "eventParam": "in" }],
                    "exitActions": [{ "eventName": "step", "eventParam": "out" }] },
                  { "class": "AnimatorTimelineBehaviour", "timelineEvents": [
                    { "normalizedTime": 0, "action": { "eventName": "step", "eventParam": "first" } },
                    { "normalizedTime": 1, "action": { "eventName": "step", "eventParam": "last" } }] }] },
                { "name": "pray", "clip": "prayer.asset", "behaviours": [{ "class": "AnimatorTimelineBehaviour", "timelineEvents": [
                  { "normalizedTime": 0.1, "action": { "eventName": "glow" } }, { "normalizedTime": 0.7, "action": { "eventName": "dim" } }] }] }] },
                { "name": "Riding", "weight": 0, "states": [{ "name": "sit" }] }],
            }
            """,
        ["prayer.asset"] = """{ "class": "AnimationClip", "source": "slide.asset", "events": [{ "time": 9, "name": "amen" }] }""",
        ["aura.prefab"] = """{ "Brennik.EffectControl": { "looping": true, "duration": 0, "fadeout": 0 } }""",
        ["priest.prefab"] = """
            { "template": "actor.prefab", "ActorTriggers": { "effects": [
              { "eventName": "glow", "stopEvent": "dim", "isAttach": true, "effectAsset": { "bundleName": "props", "assetName": "aura.prefab" } }] } }
            """,
        ["actor.prefab"] = """{ "Animator": { "controller": "controller.asset" }, "children": [{ "name": "Body" }] }""",
        ["saddle.asset"] = """
            { "class": "AnimatorController", "layers": [{ "states": [{ "name": "mount" }, { "name": "gallop" }] }, { "name": "Face", "states": [{ "name": "smile" }] }] }
            """,
        ["horseman.prefab"] = """{ "Animator": { "controller": "saddle.asset" } }""",
        ["stomper.prefab"] = """
            { "template": "actor.prefab", "ActorTriggers": { "cameraFOVs": [{ "eventName": "step" }], "cameraShakes": [{ "eventName": "step" }] } }
            """,
        ["early.prefab"] = """
            { "template": "actor.prefab", "ActorTimelineEvent": { "eventTimes": [{ "EventName": "step", "NormalizedTime": 0.2 }] } }
            """,
        ["copier.prefab"] = """
            {
              "template": "actor.prefab",
              "AnimatorSynchronizer": { "source": "./Rider", "integerParams": ["status"] },
              "children": [{ "name": "Rider", "template": "actor.prefab",
                "AnimatorParameterGroup": { "animator": "../Rider", "parameters": [
                  { "Name": "status", "ParameterType": 3, "IntegerValue": 7 }, { "Name": "go", "ParameterType": 9, "BooleanValue": true }] } }],
            }
            """,
    };

    private static (Animator Animator, List<string> Events) Listen(string prefab)
    {
        var animator = Spawn(prefab).GetComponent<Animator>()!;
        var events = new List<string>();
        animator.ListenEvent("step", (param, _) => events.Add(param));
        return (animator, events);
    }

    [Fact]
    public void A_timeline_event_fires_once_per_loop_in_either_direction_even_if_it_is_jumped_over()
    {
        var (animator, events) = Listen("actor");
        foreach (var (seconds, count) in new[] { (0.85f, 0), (0.2f, 1), (0.8f, 1), (0.1f, 2), (0.1f, 2), (-0.1f, 2), (-0.1f, 3), (-0.9f, 3), (-0.2f, 4), (0.2f, 5), (0.8f, 5), (0.2f, 6) })
        {
            animator.Update(seconds);
            Assert.Equal(Enumerable.Repeat("late", count), events);
        }
    }

    [Fact]
    public void A_state_that_doesnt_loop_raises_each_event_once()
    {
        var (animator, events) = Listen("actor");
        animator.Play("chop");
        RunSeconds(2.5f);
        animator.Play("idle");
        Frame.Run();
        Assert.Equal(["in", "first", "last", "out"], events);
    }

    [Fact]
    public void A_culled_actor_doesnt_raise_the_events_behind_him_again()
    {
        var (animator, events) = Listen("actor");
        var render = animator.GameObject.AddComponent<ActorRender>();
        animator.Play("chop");
        RunSeconds(2f);
        render.SetIsCulled(true);
        RunFrames(2);
        render.SetIsCulled(false);
        RunFrames(2);
        animator.Play("chop", 0, 1f);
        RunFrames(2);
        Assert.Equal(["in", "first", "last", "out", "in", "first", "last"], events);
    }

    [Theory]
    [InlineData(0.5f, 1)]
    [InlineData(1.5f, 0)]
    public void A_culled_actor_goes_on_with_the_endless_effects_that_his_state_had_begun(float seconds, int count)
    {
        var animator = Spawn("priest").GetComponent<Animator>()!;
        var clipEvents = 0;
        animator.EventRaised += _ => clipEvents++;
        var render = animator.GameObject.AddComponent<ActorRender>();
        animator.Play("pray");
        RunSeconds(seconds);
        animator.Speed = 0f;
        for (var i = 0; i < 2; i++)
        {
            RunUntil(() => LiveEffects().Length == count);
            render.SetIsCulled(true);
            RunFrames(3);
            Assert.Empty(LiveEffects());
            render.SetIsCulled(false);
            RunFrames(5);
        }
        Assert.Equal(1 - count, clipEvents);
    }

    [Fact]
    public void A_state_that_begins_where_it_ended_in_the_last_use_raises_its_events()
    {
        var (animator, events) = Listen("actor");
        for (var use = 1; use <= 2; use++)
        {
            animator.Play("chop", 0, 1f);
            RunFrames(3);
            Assert.Equal(use, events.Count(static name => name == "last"));
            animator.GameObject.SetActive(false);
            animator.GameObject.SetActive(true);
        }
    }

    [Fact]
    public void Moved_event_times_hold_for_one_actor_only()
    {
        var (early, plain) = (Listen("early"), Listen("actor"));
        early.Animator.Update(0.3f);
        plain.Animator.Update(0.3f);
        Assert.Equal(["late", "never"], early.Events);
        Assert.Empty(plain.Events);
    }

    [Fact]
    public void Listeners_dont_disturb_each_other()
    {
        var dispatcher = new GameObject().AddComponent<AnimatorEventDispatcher>();
        var calls = "";
        dispatcher.WaitEvent("hit", (_, _) => calls += "once ");
        dispatcher.ListenEvent("hit", (_, _) => throw new InvalidOperationException());
        dispatcher.ListenEvent("hit", (_, _) => calls += "disposed ").Dispose();
        dispatcher.ListenEvent("echo", (_, _) => { });
        dispatcher.ListenEvent("hit", (_, _) => dispatcher.DispatchEvent("echo", "nested", default));
        dispatcher.ListenEvent("hit", (param, _) => calls += param);
        var wait = dispatcher.WaitEvent("hit");
        dispatcher.DispatchEvent("Hit", "wrong case", default);
        Assert.True(wait.KeepWaiting);
        dispatcher.DispatchEvent("hit", "a", default);
        dispatcher.DispatchEvent("hit", "b", default);
        Assert.Equal("once ab", calls);
        Assert.False(wait.KeepWaiting);
        Assert.Equal(2, TakeErrors().Length);
    }

    [Fact]
    public void A_preset_reaches_a_second_animator_through_the_synchronizer()
    {
        var copier = Spawn("copier");
        RunFrames(2);
        Assert.Equal(7, copier.GetComponent<Animator>()!.GetInteger("status"));
    }

    [Theory]
    [InlineData(false, false, 7)]
    [InlineData(true, false, 3)]
    [InlineData(false, true, 3)]
    public void A_preset_holds_again_when_its_animator_starts_anew_but_its_triggers_fire_once(bool keepsState, bool isPreserved, int shownAgain)
    {
        var copier = Spawn("copier");
        var rider = copier.Transform.Find("Rider")!.GetComponent<Animator>()!;
        rider.Enabled = false;
        rider.Enabled = true;
        Assert.True(rider.GetBool("go"));
        Change();
        rider.KeepStateOnDisable = keepsState;
        if (isPreserved)
            rider.GameObject.AddComponent<PreserveAnimatorOnDisable>();
        RunFrames(2);
        Change();
        rider.GameObject.SetActive(false);
        rider.GameObject.SetActive(true);
        Assert.Equal((shownAgain, false), (rider.GetInteger("status"), rider.GetBool("go")));
        var cull = rider.GameObject.AddComponent<AnimatorCull>();
        Change();
        cull.SetIsCulled(true);
        cull.SetIsCulled(false);
        Assert.Equal((7, false), (rider.GetInteger("status"), rider.GetBool("go")));
        Change();
        Reuse(copier, "copier");
        Assert.Equal((7, true), (rider.GetInteger("status"), rider.GetBool("go")));
        Change();
        rider.Enabled = false;
        rider.Rebind();
        Assert.Equal(7, rider.GetInteger("status"));
        rider.Enabled = true;
        Change();
        var controller = rider.Controller;
        rider.Controller = null;
        Frame.Run();
        rider.Controller = controller;
        Assert.Equal(7, rider.GetInteger("status"));

        void Change()
        {
            rider.SetInteger("status", 3);
            rider.ResetTrigger("go");
            Frame.Run();
            Assert.Equal(3, rider.GetInteger("status"));
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void States_and_values_that_are_preserved_survive_deactivation_but_not_the_pool(bool byAnimator)
    {
        var animator = Listen("actor").Animator;
        if (byAnimator)
            animator.KeepStateOnDisable = true;
        else
            animator.GameObject.AddComponent<PreserveAnimatorOnDisable>();
        animator.Play("chop");
        animator.SetFloat("pace", 3f);
        Frame.Run();
        animator.GameObject.SetActive(false);
        animator.GameObject.SetActive(true);
        Frame.Run();
        Assert.Equal((3f, true), (animator.GetFloat("pace"), animator.GetCurrentStateInfo(0).IsName("chop")));
        Reuse(animator.GameObject, "actor");
        Assert.Equal((1f, true), (animator.GetFloat("pace"), animator.GetCurrentStateInfo(0).IsName("idle")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Unculling_restores_the_switch_the_first_states_and_the_default_values_but_leaves_triggers_and_layer_weights(bool wasEnabled)
    {
        var animator = Listen("actor").Animator;
        animator.Play("chop");
        animator.SetLayerWeight(1, 1f);
        Frame.Run();
        var time = animator.GetCurrentStateInfo(0).NormalizedTime;
        var cull = animator.GameObject.AddComponent<AnimatorCull>();
        animator.Enabled = wasEnabled;
        cull.SetIsCulled(true);
        Assert.False(animator.IsActiveAndEnabled);
        animator.SetFloat("pace", 3f);
        animator.SetTrigger("go");
        cull.SetIsCulled(false);
        Assert.Equal((wasEnabled, 1f, true), (animator.Enabled, animator.GetFloat("pace"), animator.GetCurrentStateInfo(0).IsName("chop")));
        Assert.Equal((true, 1f), (animator.GetBool("go"), animator.GetLayerWeight(1)));
        // Who sits doesn't sit down once more.
        Assert.True(time > 0f && animator.GetCurrentStateInfo(0).NormalizedTime == time);

        // The next use begins without them, even if the actor is still culled.
        cull.SetIsCulled(true);
        Reuse(animator.GameObject, "actor");
        cull.SetIsCulled(false);
        Assert.Equal((false, 0f), (animator.GetBool("go"), animator.GetLayerWeight(1)));
        Assert.True(animator.GetCurrentStateInfo(0).IsName("idle"));
    }

    [Fact]
    public void Who_is_seated_in_one_use_sits_after_each_culling_in_it_and_begins_the_next_afresh()
    {
        var actor = Spawn("actor");
        var (animator, render) = (actor.GetComponent<Animator>()!, actor.AddComponent<ActorRender>());
        foreach (var state in (string[])["chop", "idle", "chop"])
        {
            if (state != "idle")
                animator.Play(state, 0);
            for (var i = 0; i < 2; i++)
            {
                RunFrames(2);
                render.SetIsCulled(true);
                RunFrames(2);
                render.SetIsCulled(false);
                Assert.True(animator.GetCurrentStateInfo(0).IsName(state), state);
            }
            Reuse(actor, "actor");
        }
    }

    [Fact]
    public void Who_has_got_another_controller_since_his_states_were_noted_goes_on_in_his_own()
    {
        var actor = Spawn("actor");
        var (animator, render) = (actor.GetComponent<Animator>()!, actor.AddComponent<ActorRender>());
        Assert.Same(animator, render.GetAnimator());
        animator.Controller = Spawn("horseman").GetComponent<Animator>()!.Controller;
        animator.Play("gallop", 0);
        RunFrames(2);
        render.SetIsCulled(true);
        RunFrames(2);
        render.SetIsCulled(false);
        Assert.True(animator.GetCurrentStateInfo(0).IsName("gallop"));
    }

    [Fact]
    public void An_actor_that_was_hidden_when_he_was_culled_stands_still()
    {
        var (actor, mount, body) = (new GameObject("actor"), Spawn("actor"), Spawn("actor"));
        mount.Transform.SetParent(actor.Transform);
        body.Transform.SetParent(actor.Transform);
        mount.SetActive(false);
        actor.SetActive(false);
        var render = actor.AddComponent<ActorRender>();
        render.SetIsCulled(true);
        actor.SetActive(true);
        Assert.Same(body.GetComponent<Animator>(), render.GetAnimator());
        Assert.False(render.GetAnimator()!.IsActiveAndEnabled);
    }

    [Fact]
    public void What_is_set_on_an_actor_from_a_queue_before_he_is_shown_holds_in_each_use()
    {
        var (world, hidden, queue) = (new GameObject("world").Transform, new GameObject("hidden"), new InstantiateQueue());
        hidden.SetActive(false);
        for (var use = 1; use <= 2; use++)
        {
            var waiting = GameObjectPool.Instance.SpawnAssetWithQueue("props", "actor.prefab", queue, 0);
            RunUntil(() => !waiting.StillWaiting);
            var animator = waiting.Instance!.GetComponent<Animator>()!;
            animator.SetFloat("pace", use);
            animator.Transform.SetParent(hidden.Transform);
            Frame.Run();
            animator.Transform.SetParent(world);
            Frame.Run();
            Assert.Equal(use, animator.GetFloat("pace"));
            GameObjectPool.Instance.Free(animator.GameObject);
        }
    }

    [Theory]
    [InlineData(0.01)]
    [InlineData(0.1)]
    public void The_start_delay_is_the_same_at_any_frame_rate_and_in_each_use(double frameSeconds)
    {
        var animator = Listen("actor").Animator;
        Time.Clock = new FixedStepClock(frameSeconds);
        Frame.Run();
        animator.GameObject.AddComponent<DelayAnimator>().delayTime = 1f;
        for (var use = 1; use <= 2; use++)
        {
            RunSeconds(0.8f);
            Assert.False(animator.Enabled);
            RunSeconds(0.3f);
            Assert.True(animator.Enabled);
            Reuse(animator.GameObject, "actor");
        }
    }

    [Fact]
    public void A_magic_circle_is_stretched_in_time_and_size()
    {
        var actor = Spawn("actor");
        actor.SetActive(false);
        var circle = actor.AddComponent<Fazhen>();
        (circle.animator, circle.originalSize) = (actor.GetComponent<Animator>(), new(2f, 2f));
        actor.SetActive(true);
        circle.Play(0.5f, 2f);
        circle.SetSize(4f, 6f);
        Assert.Equal((0.5f, 0.25f), (circle.animator!.Speed, circle.animator.GetCurrentStateInfo(0).NormalizedTime));
        AssertNear(new(2f, 3f, 3f), actor.Transform.LocalScale);
    }

    [Theory]
    [InlineData("idle", "guard")]
    [InlineData("dodge", "idle")]
    public void A_state_drops_waiting_triggers_when_it_is_entered_or_left(string from, string to)
    {
        var animator = Spawn("actor").GetComponent<Animator>()!;
        animator.Play(from);
        Frame.Run();
        animator.SetTrigger("go");
        Frame.Run();
        Assert.True(animator.GetBool("go"));

        animator.Play(to);
        Frame.Run();
        Assert.False(animator.GetBool("go"));
    }

    [Fact]
    public void Camera_triggers_find_the_rig_and_leave_the_camera_to_the_scripts()
    {
        var rig = new GameObject("Rig").AddComponent<CameraFollow>();
        var camera = new GameObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Transform.SetParent(rig.Transform);
        var (animator, _) = Listen("stomper");
        Frame.Run();
        var before = (camera.FieldOfView, camera.Transform.Position);

        RunSeconds(1.1f);
        Assert.Same(rig, animator.GetComponent<ActorTriggers>()!.CameraFOVs![0].CameraFollow);
        Assert.Equal(before, (camera.FieldOfView, camera.Transform.Position));
    }

    [Fact]
    public void The_effect_preview_poses_the_model_at_once()
    {
        var preview = Spawn("actor").AddComponent<AnimEffectDebuger>();
        (preview.AnimName, preview.AnimTime) = ("chop", 0.75f);
        preview.OnDrawGizmos();
        AssertNear(new(0.75f, 0f, 0f), preview.Transform.Find("Body")!.LocalPosition);
    }
}
