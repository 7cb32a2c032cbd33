/*
 * Plays small controllers written as JSON on the rig of the base class and compares poses, state
 * infos, events and logged errors with values worked out by hand. Most tests load the Hero
 * controller through LoadHero, change parameters or start states, run some frames of 0.1 s and
 * then look at the bones. Spy records or disturbs the callbacks of states, and Preserver checks
 * the order in which components are enabled again. The expected numbers depend on the clips, the
 * frame time and the fade durations together, so changing one of these shifts many tests.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class AnimatorTests : AnimationTest
{
    /// <summary>
    /// Without a default state the base layer starts in walk, its first one. The dead state has no
    /// clip, so fading to it leads to the rest pose. The Arms layer starts with weight 0 and shows
    /// only once a test raises it.
    /// </summary>
    private const string Hero = """
        { "class": "AnimatorController",
          "parameters": [
            { "name": "pace", "type": "Float", "default": 1 }, { "name": "status", "type": "Int", "default": 7 },
            { "name": "mount", "type": "Bool" }, { "name": "hop", "type": "Trigger" }],
          "layers": [
            { "name": "Base", "anyState": [{ "to": "dead", "when": ["status == 9", "!mount"], "duration": 0.4 }], "states": [
              { "name": "walk", "clip": "walk.asset", "loop": true, "speedParameter": "pace",
                "behaviours": [{ "class": "Engine.Tests.AnimatorTests+Spy", "label": "walk" }],
                "transitions": [{ "to": "jump", "when": ["hop"], "duration": 0.4 }, { "to": "dead", "when": ["pace > 5"], "exitTime": 0.5, "duration": 0 }] },
              { "name": "jump", "clip": "jump.asset", "behaviours": [{ "class": "Engine.Tests.AnimatorTests+Spy", "label": "jump" }],
                "transitions": [{ "to": "walk", "duration": 0 }] },
              { "name": "dead" }] },
            { "name": "Arms", "weight": 0, "mask": ["Arm"], "states": [{ "name": "wave", "clip": "jump.asset" }] }] }
        """;

    /// <summary>
    /// The animator's speed 2 times the parameter 1.5 gives 0.3 loops a frame, so 4 frames make 1.2
    /// loops and the hips are at 0.2 of the clip, x 2. The state info reports the state's own speed
    /// 1 and the multiplier 1.5, without the animator's 2.
    /// </summary>
    [Fact]
    public void A_looping_state_counts_loops_at_the_product_of_its_speeds()
    {
        var animator = LoadHero();
        animator.Speed = 2f;
        animator.SetFloat("pace", 1.5f);
        Run(4);
        var state = animator.GetCurrentStateInfo(0);
        Assert.True(state.IsName("walk"));
        Assert.Equal(1.2f, state.NormalizedTime, 1e-4f);
        Assert.Equal((1f, 1f, 1.5f), (state.Length, state.Speed, state.SpeedMultiplier));
        AssertNear(new Vector3(2, 0, 0), Hips);
    }

    [Fact]
    public void A_state_with_a_negative_speed_plays_its_clip_backwards()
    {
        Load("""
            "Animator": { "controller": "back.asset" }
            """, ("back.asset", """{ "class": "AnimatorController", "layers": [{ "states": [{ "name": "back", "clip": "walk.asset", "speed": -2 }] }] }"""));
        // One frame at speed -2 goes back by 0.2 from the end of the clip, to 0.8, where x is 8.
        Run();
        AssertNear(new Vector3(8, 0, 0), Hips);
    }

    [Fact]
    public void A_trigger_cross_fades_once_and_the_end_of_the_clip_leads_back()
    {
        var animator = LoadHero();
        animator.SetTrigger("hop");
        // The first frame starts the fade at 0, so after three it has run for 0.2 of its 0.4 s.
        // Half of walk's x 3 and half of jump's y 4 give (1.5, 2, 0), and the arm is midway
        // between its rest at z 2 and jump's z 8.
        Run(3);
        // Starting the transition has used up the trigger.
        Assert.False(animator.GetBool("hop"));
        Assert.True(animator.GetCurrentStateInfo(0).IsName("walk") && animator.GetNextStateInfo(0).IsName("jump"));
        AssertNear(new Vector3(1.5f, 2, 0), Hips);
        AssertNear(new Vector3(0, 0, 5), Arm);
        // Jump doesn't loop, and its transition has neither a condition nor an exit time, so it
        // leaves when the clip has ended, 1 s after it began.
        Run(9);
        Assert.True(animator.GetCurrentStateInfo(0).IsName("walk"));
        AssertNear(new Vector3(0, 0, 2), Arm);

        // No clip drives the arm now, so scripts may move it.
        Actor.Transform.Find("Hips/Arm")!.LocalPosition = Vector3.One;
        Run();
        AssertNear(Vector3.One, Arm);
    }

    [Fact]
    public void An_any_state_transition_interrupts_a_fade_without_a_jump_and_does_not_repeat()
    {
        var animator = LoadHero();
        animator.SetTrigger("hop");
        Run(2);
        animator.SetInteger("status", 9);
        // The new fade starts in this frame with weight 0, so the pose is still the half-and-half
        // mix that the first fade has reached.
        Run();
        AssertNear(new Vector3(1.5f, 2, 0), Hips);
        // The interrupted mix stays at one half while its clips play on: walk is at x 5, which
        // gives (2.5, 2, 0). The fade to dead has run for 0.2 of 0.4 s, so half of that remains.
        Run(2);
        AssertNear(new Vector3(1.25f, 1, 0), Hips);
        // The condition status == 9 still holds here, so an any-state transition that could enter
        // its own target again would keep on fading.
        Run(20);
        Assert.False(animator.IsInTransition(0));
        Assert.Equal(1f, animator.GetCurrentStateInfo(0).NormalizedTime);
    }

    [Fact]
    public void An_exit_time_waits_for_its_point_in_the_next_loop()
    {
        var animator = LoadHero();
        Run(7);
        animator.SetFloat("pace", 6f);
        // At pace 6 a frame adds 0.6 loops, from 0.7 to 1.3. The condition holds, but the exit
        // point 0.5 of the first loop is over, and that of the second, 1.5, is only passed by the
        // next frame, at 1.9.
        Run();
        Assert.True(animator.GetCurrentStateInfo(0).IsName("walk"));
        Run();
        Assert.True(animator.GetCurrentStateInfo(0).IsName("dead"));
    }

    [Fact]
    public void A_layer_blends_only_the_bones_of_its_mask()
    {
        var animator = LoadHero();
        animator.SetLayerWeight(1, 0.5f);
        // There is no layer 14; setting its weight has to be harmless.
        animator.SetLayerWeight(14, 1f);
        // The jump clip of the upper layer would lift the hips to y 4, but the mask leaves them to
        // walk. The arm gets half of the way from z 2 to z 8.
        Run();
        AssertNear(new Vector3(1, 0, 0), Hips);
        AssertNear(new Vector3(0, 0, 5), Arm);
    }

    [Fact]
    public void Behaviours_are_cloned_for_each_animator_and_called_in_order()
    {
        var animator = LoadHero();
        var spies = animator.GetBehaviours<Spy>();
        Assert.Equal(["walk", "jump"], spies.Select(spy => spy.Label));
        Assert.NotSame(spies[0], Spawn().GetComponent<Animator>()!.GetBehaviours<Spy>()[0]);
        // Both spies write to one list, which shows the order between states. It is set after
        // loading and still receives "+walk", because the first state is entered only in the first
        // frame.
        var calls = spies[0].Calls = spies[1].Calls = [];
        Run();
        animator.CrossFade("jump", 0.15f);
        Run(3);
        // By frames: "+walk walk", then "+jump walk jump" as the fade begins, "walk jump" at 0.1
        // s, and "-walk jump" at 0.2 s, when the fade of 0.15 s is over.
        Assert.Equal("+walk walk +jump walk jump walk jump -walk jump", string.Join(' ', calls));
    }

    [Theory]
    [InlineData("throw")]
    [InlineData("destroy")]
    [InlineData("restart")]
    [InlineData("update")]
    [InlineData("swap")]
    public void Whatever_a_callback_does_the_other_animators_go_on(string deed)
    {
        var animator = LoadHero();
        // Behaviours are cloned for each animator, so only the first actor's walk state
        // misbehaves. Calling Update from within the callback must neither recurse without end nor
        // log an error.
        animator.GetBehaviours<Spy>()[0].OnUpdate = deed switch
        {
            "throw" => _ => throw new InvalidOperationException(),
            "destroy" => own => EngineObject.DestroyNow(own.GameObject),
            "restart" => own => own.Play("walk", 0, 0f),
            "update" => own => own.Update(1f),
            _ => own => own.Controller = null,
        };
        var other = Spawn();
        Run(2);
        AssertNear(new Vector3(2, 0, 0), other.Transform.Find("Hips")!.LocalPosition);
        // A callback that throws is logged once in each of the two frames and is called again in
        // the second.
        Assert.Equal(deed == "throw" ? 2 : 0, TakeErrors().Length);
    }

    [Fact]
    public void All_states_hear_that_they_were_skipped_even_if_one_throws()
    {
        var animator = LoadHero();
        Run();
        // A fade of 1 s keeps both states active after the next frame, so removing the controller
        // skips two states, and the exception of one must not keep the other from hearing of it.
        animator.CrossFade("jump", 1f);
        Run();
        foreach (var spy in animator.GetBehaviours<Spy>())
            spy.OnSkipped = static () => throw new InvalidOperationException();
        animator.Controller = null;
        Assert.Equal(2, TakeErrors().Length);
    }

    [Fact]
    public void Reactivation_restarts_before_other_components_are_enabled_and_values_stay_readable_until_then()
    {
        Load("""
            "Engine.Tests.AnimatorTests+Preserver": [{}], "Animator": { "controller": "hero.asset" }
            """, ("hero.asset", Hero));
        var animator = Actor.GetComponent<Animator>()!;
        animator.SetInteger("status", 3);
        animator.SetBool("mount", true);
        animator.Play("jump");
        Run();
        // Preserver reads the status in its OnDisable, and the mount is read just below, so
        // parameters must outlast the deactivation.
        Actor.SetActive(false);
        Assert.True(animator.GetBool("mount"));
        Assert.False(animator.IsInitialized);
        Actor.SetActive(true);
        // Status 3 shows that the animator was reset before Preserver's OnEnable wrote the value,
        // although Preserver comes first among the components; a later reset would have brought
        // back the default 7. The mount, which nothing carries over, is false again.
        Assert.Equal((3, false, true), (animator.GetInteger("status"), animator.GetBool("mount"), animator.GetCurrentStateInfo(0).IsName("walk")));

        animator.KeepStateOnDisable = true;
        // Walk reaches 0.3, stands still for the three frames while the animator is disabled, and
        // goes on to 0.4 in the last one, so x is 4.
        Run(3);
        animator.Enabled = false;
        Run(3);
        animator.Enabled = true;
        Run();
        AssertNear(new Vector3(4, 0, 0), Hips);
    }

    [Fact]
    public void What_a_state_did_to_its_object_ends_with_the_use_but_stays_without_the_animator()
    {
        // The empty path of the track means the actor itself, so topple moves the root instead of
        // a bone.
        Load("""
            "Animator": { "controller": "target.asset" }
            """,
            ("target.asset", """{ "class": "AnimatorController", "layers": [{ "states": [{ "name": "stand" }, { "name": "topple", "clip": "topple.asset" }] }] }"""),
            ("topple.asset", """{ "class": "AnimationClip", "tracks": [{ "path": "", "property": "Position", "times": [0], "values": [0, 1, 0] }] }"""));
        var animator = Actor.GetComponent<Animator>()!;
        animator.Play("topple");
        Run();
        AssertNear(Vector3.UnitY, Actor.Transform.Position);
        // From here on topple no longer drives the actor, so a position set by hand survives the
        // next frame. The controller can still be played, as the second topple shows.
        Actor.Free();
        Actor.Transform.Position = Vector3.UnitX;
        Run();
        AssertNear(Vector3.UnitX, Actor.Transform.Position);
        animator.Play("topple");
        Run();
        // Destroying only the animator doesn't undo the pose, unlike Free.
        EngineObject.DestroyNow(animator);
        AssertNear(Vector3.UnitY, Actor.Transform.Position);
    }

    [Theory]
    [InlineData(AnimatorCullingMode.AlwaysAnimate, 0.5f, 5f)]
    [InlineData(AnimatorCullingMode.CullUpdateTransforms, 0.5f, 1f)]
    [InlineData(AnimatorCullingMode.CullCompletely, 0.1f, 1f)]
    public void An_unseen_animator_is_posed_once_and_then_follows_its_culling_mode(AnimatorCullingMode mode, float time, float x)
    {
        var animator = LoadHero();
        Run();
        // No camera sees this renderer, which makes the culling mode matter.
        Actor.AddComponent<MeshRenderer>();
        animator.CullingMode = mode;
        // Starts again from 0, so that the frame run before doesn't count: five frames lead to
        // time 0.5 and x 5 if nothing is culled, while x 1 is the pose of the first frame only.
        animator.Rebind();
        Run(5);
        Assert.Equal(time, animator.GetCurrentStateInfo(0).NormalizedTime, 1e-4f);
        AssertNear(new Vector3(x, 0, 0), Hips);
    }

    /// <summary>
    /// The walk clip has events at 0 and 0.55. At speed 1, 17 frames reach 1.7 and pass 0, 0.55, 1
    /// and 1.55. At speed 7, 3 frames reach 2.1, which adds the one at 2. At speed -8, 4 frames
    /// reach -3.2: after the one at 0 come -0.45, -1, -1.45, -2, -2.45 and -3, seven in all.
    /// </summary>
    [Theory]
    [InlineData(1f, 17, 4)]
    [InlineData(7f, 3, 5)]
    [InlineData(-8f, 4, 7)]
    public void Clip_events_come_once_in_every_loop_and_in_the_order_of_playback(float speed, int frames, int count)
    {
        var names = new List<string>();
        var animator = LoadHero();
        animator.Speed = speed;
        animator.EventRaised += passed => names.Add(passed.Name);
        Run(frames);
        Assert.Equal(Enumerable.Range(0, count).Select(static index => index % 2 == 0 ? "left" : "right"), names);
    }

    /// <summary>
    /// The hit state leaves at 0.7, the first frame past 0.65, before its own events are due.
    /// During a fade its "left" gives way to the one that walk raises at its start, but "end" still
    /// comes. Without a fade the states don't overlap, so both events of hit come first, then both
    /// of walk.
    /// </summary>
    [Theory]
    [InlineData(0.45f, "left end right")]
    [InlineData(0.15f, "left end right")]
    [InlineData(0f, "left end left right")]
    public void A_state_that_leaves_at_its_exit_time_still_raises_its_events_unless_a_newer_one_has_the_same(float duration, string expected)
    {
        Load("""
            "Animator": { "controller": "fighter.asset" }
            """,
            ("fighter.asset", $$"""
                { "class": "AnimatorController", "layers": [{ "defaultState": "hit", "states": [
                  { "name": "hit", "clip": "hit.asset", "transitions": [{ "to": "walk", "exitTime": 0.65, "duration": {{duration}} }] },
                  { "name": "walk", "clip": "walk.asset", "loop": true }] }] }
                """),
            ("hit.asset", """
                { "class": "AnimationClip", "events": [{ "time": 0.85, "name": "left" }, { "time": 1.01, "name": "end" }],
                  "tracks": [{ "path": "Hips", "property": "Position", "times": [0, 1], "values": [0, 0, 0, 0, 1, 0] }] }
                """));
        var names = new List<string>();
        Actor.GetComponent<Animator>()!.EventRaised += passed => names.Add(passed.Name);
        Run(13);
        Assert.Equal(expected, string.Join(' ', names));
    }

    [Theory]
    [InlineData(0.3f, 0.1f)]
    [InlineData(0.3f, 0.08f)]
    [InlineData(0.5f, 0.02f)]
    public void Quick_cross_fades_never_jump(float duration, float pause)
    {
        Load("""
            "Animator": { "controller": "turns.asset" }
            """,
            ("turns.asset", """
                { "class": "AnimatorController", "layers": [{ "defaultState": "a", "states": [
                  { "name": "a", "clip": "a.asset", "loop": true }, { "name": "b", "clip": "b.asset", "loop": true }] }] }
                """),
            ("a.asset", """{ "class": "AnimationClip", "tracks": [{ "path": "Hips", "property": "Position", "times": [0], "values": [0, 0, 0] }] }"""),
            ("b.asset", """{ "class": "AnimationClip", "tracks": [{ "path": "Hips", "property": "Position", "times": [0], "values": [1, 0, 0] }] }"""));
        // Replaces the step of 0.1 s from the base class; with it, a single step of a fade of 0.3
        // s would already exceed the allowed 0.1.
        Time.Clock = new FixedStepClock(0.02);
        var animator = Actor.GetComponent<Animator>()!;
        var (longest, last) = (0f, 0f);
        for (var (frame, fades) = (0, 0); frame < 200; frame++)
        {
            // A new fade starts every pause seconds, before the last one has ended; with a pause
            // of 0.02 that is in every frame. The first leads to b, as a is the default state.
            if (frame * 0.02f >= fades * pause)
                animator.CrossFade(fades++ % 2 == 0 ? "b" : "a", duration);
            Run();
            longest = Math.Max(longest, Math.Abs(Hips.X - last));
            last = Hips.X;
        }
        // Both clips hold still, at x 0 and 1, so the hips move only by blending. A plain fade of
        // 0.3 s moves them by about 0.067 a frame; the lower bound makes sure that they moved at
        // all.
        Assert.InRange(longest, 0.01f, 0.1f);
    }

    [Fact]
    public void An_override_controller_replaces_clips_by_name()
    {
        var animator = LoadHero(("heavy.asset", """{ "class": "AnimatorOverrideController", "controller": "hero.asset", "overrides": [{ "name": "walk", "clip": "jump.asset" }] }"""));
        var heavy = Assets.Load<AnimatorOverrideController>("heavy")!;
        animator.Controller = heavy;
        // An update of no time applies the pose without advancing the clip.
        animator.Update(0f);
        AssertNear(new Vector3(0, 4, 0), Hips);
        Assert.Equal(("jump", "jump", null), (heavy.GetClip("walk")!.Name, heavy.GetClip("jump")!.Name, heavy.GetClip("swim")));
        // Null takes the override away, so walk plays its own clip again: at 0.25, x is 2.5.
        heavy.SetClip("walk", null);
        animator.Play("walk", 0, 0.25f);
        animator.Update(0f);
        AssertNear(new Vector3(2.5f, 0, 0), Hips);
    }

    [Fact]
    public void Each_flaw_in_the_data_is_reported_once_and_the_rest_plays()
    {
        Load("""
            "Animator": { "controller": "broken.asset" }, "TimelineDirector": { "timeline": "intro.asset", "bindings": [{ "track": "hero", "target": "." }] }
            """,
            ("broken.asset", """
                { "class": "AnimatorController", "layers": [{ "defaultState": "idle", "states": [
                  { "name": "wag", "clip": "wag.asset", "transitions": [{ "to": "fly" }, { "to": "wag", "when": ["luck > 1"] }] }] },
                  { "name": "Arms", "mask": ["Arm", "arm"], "states": [{ "name": "wave", "clip": "walk.asset" }] }] }
                """),
            ("intro.asset", """{ "class": "TimelineAsset", "tracks": [{ "class": "AnimationTrack", "name": "Hero" }] }"""),
            ("wag.asset", """
                { "class": "AnimationClip", "tracks": [
                  { "path": "Tail", "property": "Position", "times": [0], "values": [1, 1, 1] },
                  { "path": "Hips", "property": "Scale", "times": [0, 1], "values": [1, 1] },
                  { "path": "Hips", "property": "Position", "times": [0], "values": [1, 1, 1] }] }
                """));
        // Repeats the faulty calls, as each flaw may be reported only the first time.
        for (var i = 0; i < 3; i++)
        {
            Actor.GetComponent<Animator>()!.SetBool("mount", true);
            Actor.GetComponent<Animator>()!.Play("swim");
            Run();
        }

        // The missing default state falls back to the first one, wag, and its valid position track
        // plays beside the two broken ones.
        AssertNear(Vector3.One, Hips);
        // Names are case-sensitive: the mask's 'arm' and the binding's 'hero' match neither Arm
        // nor Hero.
        string[] flaws = ["no state 'fly'", "no parameter 'luck'", "no state 'idle'", "no parameter 'mount'", "no state 'swim'", "2 numbers for 2 keys", "'Tail'", "'arm'", "no track 'hero'"];
        var warnings = TakeWarnings();
        Assert.Equal(flaws.Length, warnings.Length);
        Assert.All(flaws, flaw => Assert.Single(warnings, warning => warning.Contains(flaw)));
    }

    /// <summary>
    /// The value doesn't fit a positive int, so the constant needs an unchecked cast and the hash
    /// is negative.
    /// </summary>
    [Fact]
    public void The_name_hash_that_prefabs_store_is_the_standard_crc32() => Assert.Equal(unchecked((int)0xcbf43926), Animator.StringToHash("123456789"));

    [Fact]
    public void A_crowd_posed_by_workers_moves_attached_renderers_and_allocates_nothing()
    {
        LoadHero();
        var weapons = Enumerable.Range(0, 40).Select(_ => Spawn().Transform.Find("Hips/Arm")!.GameObject.AddComponent<MeshRenderer>()).ToArray();
        Run(2);
        Assert.All(weapons, weapon => AssertNear(new Vector3(2, 0, 2), weapon.Bounds.Center));
        Run();
        Assert.All(weapons, weapon => AssertNear(new Vector3(3, 0, 2), weapon.Bounds.Center));
        // Measured after three frames, so that what is set up on first use doesn't count.
        Assert.Equal(0, Allocated(AnimationPass.Run));
    }

    /// <summary>
    /// Files in more join the same bundle, so they can refer to hero.asset by name.
    /// </summary>
    private Animator LoadHero(params (string Name, string Text)[] more)
    {
        Load("""
            "Animator": { "controller": "hero.asset" }
            """, [("hero.asset", Hero), .. more]);
        return Actor.GetComponent<Animator>()!;
    }

    /// <summary>
    /// Its class name and label stand in the controller's JSON, which creates one for each state
    /// that lists it; the tests then set the other members on the clones. Without a list it records
    /// nothing.
    /// </summary>
    private sealed class Spy : StateBehaviour
    {
        public string Label = "";

        public List<string>? Calls { get; set; }

        public Action<Animator>? OnUpdate { get; set; }

        public Action? OnSkipped { get; set; }

        public override void OnStateEnter(Animator animator, AnimatorStateInfo state, int layer) => Calls?.Add($"+{Label}");

        public override void OnStateExit(Animator animator, AnimatorStateInfo state, int layer) => Calls?.Add($"-{Label}");

        public override void OnStateSkipped(Animator animator, bool hasBegun) => OnSkipped?.Invoke();

        public override void OnStateUpdate(Animator animator, AnimatorStateInfo state, int layer)
        {
            // Recorded before the callback runs, so a callback that throws doesn't lose the entry.
            Calls?.Add(Label);
            OnUpdate?.Invoke(animator);
        }
    }

    /// <summary>Carries one parameter over a restart, from a place before the animator among the components.</summary>
    private sealed class Preserver : Behaviour
    {
        /// <summary>
        /// Keeps the value while the object is inactive, as the animator's own parameters return to
        /// their defaults on a restart.
        /// </summary>
        private int status;

        protected override void OnEnable() => GetComponent<Animator>()!.SetInteger("status", status);

        /// <summary>
        /// The var pattern matches null as well and only names the result; the != after it also
        /// covers an animator that was destroyed, which a null pattern would miss.
        /// </summary>
        protected override void OnDisable() => status = GetComponent<Animator>() is var animator && animator != null ? animator.GetInteger("status") : 0;
    }
}
