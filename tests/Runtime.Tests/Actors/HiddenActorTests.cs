namespace Runtime.Tests.Actors;

/// <summary>What an actor's animation has begun, after he was out of view.</summary>
public sealed class HiddenActorTests : PresentationTest
{
    private static readonly string[] Ways = ["culled", "hidden", "parent", "distance", "culled, hidden", "hidden, culled", "hidden, kept", "hidden, preserved"];

    protected override Dictionary<string, string> Files => new()
    {
        ["aura.prefab"] = """{ "Brennik.EffectControl": { "looping": true, "duration": 0, "fadeout": 0.5 } }""",
        ["hum.asset"] = """{ "class": "Brennik.AudioItem", "playMode": "SequenceLoop", "subItems": [{ "audioClip": "hum.ogg" }] }""",
        ["controller.asset"] = """
            {
              "class": "AnimatorController",
              "layers": [{ "states": [
                { "name": "idle", "loop": true, "behaviours": [{ "class": "AnimatorStateBehaviour", "enterActions": [{ "eventName": "stand" }],
                  "exitActions": [{ "eventName": "leave" }] }] },
                { "name": "cast", "transitions": [{ "to": "idle" }],
                  "behaviours": [{ "class": "AnimatorStateBehaviour", "enterActions": [{ "eventName": "aura" }] }] },
                { "name": "beam", "loop": true, "behaviours": [{ "class": "AnimatorStateBehaviour",
                  "enterActions": [{ "eventName": "shine" }], "exitActions": [{ "eventName": "dim" }] }] },
                { "name": "charge", "transitions": [{ "to": "charging" }], "behaviours": [
                  { "class": "AnimatorTimelineBehaviour", "timelineEvents": [{ "normalizedTime": 0.1, "action": { "eventName": "shine" } }] }] },
                { "name": "charging", "loop": true, "transitions": [{ "to": "release", "when": ["!holds"] }] },
                { "name": "release", "transitions": [{ "to": "idle" }],
                  "behaviours": [{ "class": "AnimatorStateBehaviour", "enterActions": [{ "eventName": "dim" }] }] },
                { "name": "slash", "transitions": [{ "to": "idle" }], "behaviours": [{ "class": "AnimatorTimelineBehaviour", "timelineEvents": [
                  { "normalizedTime": 0.1, "action": { "eventName": "shine" } }, { "normalizedTime": 0.9, "action": { "eventName": "dim" } }] }] },
                { "name": "die", "behaviours": [{ "class": "AnimatorStateBehaviour", "enterActions": [{ "eventName": "cry" }] }] }] }],
              "parameters": [{ "name": "holds", "type": "Bool", "default": 1 }],
            }
            """,
        ["hero.prefab"] = """
            {
              "ActorRender": {}, "Animator": { "controller": "controller.asset" },
              "ActorTriggers": {
                "effects": [
                  { "eventName": "aura", "stopEvent": "dispel", "isAttach": true, "effectAsset": { "bundleName": "props", "assetName": "aura.prefab" } },
                  { "eventName": "shine", "stopEvent": "dim", "effectAsset": { "bundleName": "props", "assetName": "aura.prefab" } },
                ],
              },
            }
            """,
        ["sage.prefab"] = """
            {
              "ActorRender": {}, "Animator": { "controller": "controller.asset" },
              "ActorTriggers": { "effects": [
                { "eventName": "shine", "stopEvent": "dim", "isAttach": true, "effectAsset": { "bundleName": "props", "assetName": "aura.prefab" } }] },
            }
            """,
        ["saint.prefab"] = """
            {
              "Animator": { "controller": "controller.asset" },
              "ActorTriggers": { "effects": [
                { "eventName": "stand", "stopEvent": "leave", "isAttach": true, "effectAsset": { "bundleName": "props", "assetName": "aura.prefab" } }] },
            }
            """,
        ["witch.prefab"] = """
            {
              "Animator": { "controller": "controller.asset" },
              "ActorTriggers": { "effects": [
                { "eventName": "aura", "playAtTarget": true, "isAttach": true, "effectAsset": { "bundleName": "props", "assetName": "aura.prefab" } }] },
            }
            """,
        ["monk.prefab"] = """
            {
              "ActorRender": {}, "ActorController": {}, "Animator": { "controller": "controller.asset" },
              "ActorTriggers": { "sounds": [{ "eventName": "aura", "audioAsset": { "bundleName": "props", "assetName": "hum.asset" } }] },
            }
            """,
        ["bees.prefab"] = """
            {
              "ActorRender": {}, "ActorController": {}, "Animator": { "controller": "controller.asset" },
              "ActorTriggers": { "sounds": [{ "eventName": "stand", "audioAsset": { "bundleName": "props", "assetName": "hum.asset" } }] },
            }
            """,
        ["ghost.prefab"] = """
            {
              "ActorRender": {}, "Animator": { "controller": "controller.asset" },
              "ActorTriggers": { "effects": [{ "eventName": "stand", "effectAsset": { "bundleName": "props", "assetName": "aura.prefab" } }] },
            }
            """,
    };

    private static int Sounds => AudioManager.Instance.GetComponentsInChildren<AudioSource>().Count(source => source.IsPlaying);

    protected override void MakePackagedFiles()
    {
        WriteGame("props/hum.ogg", File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "beep.ogg")));
        base.MakePackagedFiles();
    }

    /// <param name="prefab">The actor.</param>
    /// <param name="state">What he plays first.</param>
    /// <param name="seconds">How long after that he is hidden.</param>
    /// <param name="goesOn">What goes on after he was culled, and so is in the same state still.</param>
    /// <param name="startsOver">What goes on after his animator has started anew.</param>
    [Theory]
    [InlineData("hero", "cast", 1.5f, 1, 1)]
    [InlineData("hero", "cast", 0.5f, 1, 1)]
    [InlineData("hero", "beam", 0.5f, 1, 0)]
    [InlineData("hero", "charge", 0.5f, 1, 0)]
    [InlineData("hero", "charge", 1.5f, 1, 0)]
    [InlineData("sage", "beam", 0.5f, 1, 0)]
    [InlineData("sage", "charge", 1.5f, 1, 0)]
    [InlineData("ghost", "idle", 0.5f, 1, 1)]
    [InlineData("ghost", "beam", 0.5f, 1, 1)]
    [InlineData("monk", "cast", 1.5f, 1, 1)]
    [InlineData("bees", "idle", 0.5f, 1, 1)]
    [InlineData("bees", "beam", 0.5f, 1, 1)]
    public void Endless_effects_and_sounds_go_on_after_their_actor_was_hidden(string prefab, string state, float seconds, int goesOn, int startsOver)
    {
        var camera = new GameObject("Camera", typeof(Camera)) { Tag = "MainCamera" };
        foreach (var way in Ways)
        {
            var (actor, parent) = (Spawn(prefab), new GameObject("Parent"));
            actor.Transform.SetParent(parent.Transform);
            var (animator, render) = (actor.GetComponent<Animator>()!, actor.GetComponent<ActorRender>()!);
            animator.KeepStateOnDisable = way.EndsWith("kept");
            if (way.EndsWith("preserved"))
                actor.AddComponent<PreserveAnimatorOnDisable>();
            RunFrames(3);
            animator.Play(state);
            RunSeconds(seconds);
            RunUntil(() => Count() == goesOn);
            var expected = way.Contains(", ") || way == "culled" ? goesOn : startsOver;
            var isOnActor = prefab == "sage" || (prefab, state) == ("hero", "cast");
            for (var i = 0; i < 3; i++)
            {
                var before = Count();
                Show(false);
                RunFrames(3);
                Assert.Equal((way, isOnActor ? 0 : before), (way, Count()));
                Show(true);
                RunSeconds(0.6f);
                Assert.Equal((way, expected), (way, Count()));
            }
            animator.SetBool("holds", false);
            if (state == "beam" && prefab is "hero" or "sage")
                animator.Play("idle");
            RunSeconds(2.5f);
            Assert.Equal((way, state is "beam" or "charge" && prefab is "hero" or "sage" ? 0 : goesOn), (way, Count()));
            if (way.Contains("culled"))
                render.SetIsCulled(true);
            GameObjectPool.Instance.Free(actor);
            RunFrames(3);
            Assert.Equal((way, 0), (way, Count()));
            if (way.Contains("culled"))
                render.SetIsCulled(false);

            void Show(bool isShown)
            {
                if (way.StartsWith("culled"))
                    render.SetIsCulled(!isShown);
                if (way.Contains("hidden"))
                    actor.SetActive(isShown);
                if (way.EndsWith(", culled"))
                    render.SetIsCulled(!isShown);
                if (way == "parent")
                    parent.SetActive(isShown);
                if (way == "distance")
                    (actor.GetComponent<CameraCullObj>().OrNull() ?? actor.AddComponent<CameraCullObj>()).SetIsCulled(!isShown);
            }
        }

        int Count() => prefab is "monk" or "bees" ? Sounds : LiveEffects().Length;
    }

    /// <summary>The target's pool takes the effect back, which then shows for somebody else.</summary>
    [Fact]
    public void An_effect_that_ends_while_it_is_hidden_shows_in_its_next_use()
    {
        var (witch, victim) = (Spawn("witch"), Spawn("hero"));
        witch.GetComponent<ActorTriggers>()!.Target = victim.Transform;
        witch.GetComponent<Animator>()!.Play("cast");
        RunUntil(static () => LiveEffects().Length == 1);
        witch.SetActive(false);
        RunFrames(2);
        GameObjectPool.Instance.Free(victim);
        RunFrames(2);
        Spawn("ghost");
        RunUntil(static () => LiveEffects().Length == 1);
        Assert.True(LiveEffects()[0].GameObject.ActiveInHierarchy);
    }

    [Theory]
    [InlineData("ghost")]
    [InlineData("bees")]
    public void What_loads_while_its_actor_is_hidden_and_shown_begins_once(string prefab)
    {
        var actor = Spawn(prefab);
        for (var i = 0; i < 3; i++)
        {
            Frame.Run();
            actor.SetActive(false);
            actor.SetActive(true);
        }
        RunUntil(() => Count() > 0);
        RunSeconds(0.5f);
        Assert.Equal(1, Count());

        int Count() => prefab == "bees" ? Sounds : LiveEffects().Length;
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void An_effect_goes_with_the_destroyed_actor_who_wears_it(bool isCulled, bool isHidden)
    {
        for (var i = 0; i < 2; i++)
        {
            var actor = Spawn("hero");
            actor.GetComponent<Animator>()!.Play("cast");
            RunUntil(static () => LiveEffects().Length == 1);
            var effect = LiveEffects()[0];
            actor.GetComponent<ActorRender>()!.SetIsCulled(isCulled);
            actor.SetActive(!isHidden);
            RunFrames(2);
            EngineObject.DestroyNow(actor);
            RunFrames(2);
            Assert.True(effect.IsDestroyed);
        }
    }

    [Fact]
    public void Who_has_died_before_he_was_culled_dies_once()
    {
        var actor = Spawn("hero");
        var (animator, render, cries) = (actor.GetComponent<Animator>()!, actor.GetComponent<ActorRender>()!, 0);
        animator.ListenEvent("cry", (_, _) => cries++);
        animator.Play("die");
        for (var i = 0; i < 3; i++)
        {
            RunFrames(3);
            render.SetIsCulled(true);
            RunFrames(3);
            render.SetIsCulled(false);
        }
        Assert.Equal(1, cries);
    }

    /// <summary>As by a game that pools its actors itself, and sets them back before or after it hides them.</summary>
    [Theory]
    [InlineData("beam")]
    [InlineData("slash")]
    [InlineData("charge")]
    public void Who_is_set_back_unseen_ends_in_silence_what_he_did(string state)
    {
        string[] ways =
        [
            "played, hidden", "hidden, played", "fading, hidden", "played, disabled", "played, culled", "fading, culled", "played, rebound", "played, rearmed",
        ];
        foreach (var way in ways)
        {
            var (actor, ends) = (Spawn("hero"), 0);
            var (animator, render) = (actor.GetComponent<Animator>()!, actor.GetComponent<ActorRender>()!);
            render.GetAnimator();
            RunFrames(3);
            animator.Play(state);
            RunUntil(static () => LiveEffects().Length == 1);
            animator.ListenEvent("dim", (_, _) => ends++);
            foreach (var step in way.Split(", "))
                Do(step);
            RunSeconds(0.6f);
            Assert.Equal((way, 0), (way, LiveEffects().Length));
            actor.SetActive(true);
            animator.Enabled = true;
            render.SetIsCulled(false);
            RunSeconds(0.6f);
            Assert.Equal((way, 0, 0), (way, ends, LiveEffects().Length));
            GameObjectPool.Instance.Free(actor);

            void Do(string step)
            {
                switch (step)
                {
                    case "played":
                        animator.Play("idle");
                        break;
                    case "fading":
                        animator.CrossFade("idle", 1f);
                        RunFrames(2);
                        break;
                    case "hidden":
                        actor.SetActive(false);
                        break;
                    case "disabled":
                        animator.Enabled = false;
                        break;
                    case "culled":
                        render.SetIsCulled(true);
                        break;
                    case "rebound":
                        animator.Rebind();
                        break;
                    default:
                        (animator.Controller, animator.Controller) = (null, animator.Controller);
                        break;
                }
            }
        }
    }

    [Fact]
    public void What_the_default_state_has_begun_fades_out_with_its_controller()
    {
        var animator = Spawn("saint").GetComponent<Animator>()!;
        var controller = animator.Controller;
        RunUntil(static () => LiveEffects().Length == 1);
        animator.Controller = null;
        RunFrames(3);
        Assert.Single(LiveEffects());
        RunSeconds(0.6f);
        Assert.Empty(LiveEffects());
        animator.Controller = controller;
        RunSeconds(0.6f);
        Assert.Single(LiveEffects());
        (animator.Controller, animator.Controller) = (null, controller);
        RunSeconds(0.6f);
        Assert.Single(LiveEffects());
    }
}
