using System.Numerics;

namespace Runtime.Tests.Actors;

/// <summary>Effects, projectiles, triggers and the controller that uses them.</summary>
public sealed class CombatTests : PresentationTest
{
    private const string Spark = """{ "bundleName": "props", "assetName": "spark.prefab" }""";

    protected override Dictionary<string, string> Files => new()
    {
        ["spark.prefab"] = """{ "Brennik.EffectControl": { "delay": 0.1, "duration": 0.3, "fadeout": 0.2 }, "ParticleSystem": { "playOnEnable": false } }""",
        ["aura.prefab"] = """{ "Brennik.EffectControl": { "looping": true, "duration": 0, "fadeout": 0 } }""",
        ["arrow.prefab"] = """{ "ProjectileSingle": { "speed": 10, "acceleration": 0, "moveYMultiplier": 2, "hitEffect": "spark.prefab" } }""",
        ["volley.prefab"] = """
            { "ProjectileMulitiply": { "projectileObjects": [{ "effectPrefab": "aura.prefab" }, { "effectPrefab": "aura.prefab", "delay": 0.5 }] } }
            """,
        ["actor.prefab"] = $$"""
            {
              "layer": 5, "position": [1, 0, 0], "Animator": {},
              "ActorTriggers": {
                "effects": [
                  { "eventName": "swing", "effectAsset": {{Spark}}, "referenceNode": "./Hand", "isAttach": true },
                  { "eventName": "strike", "effectAsset": {{Spark}}, "playAtTarget": true, "delay": 0.5 },
                  { "eventName": "glow", "stopEvent": "dim", "effectAsset": { "bundleName": "props", "assetName": "aura.prefab" } },
                ],
                "halts": [{ "eventName": "halt", "haltTime": 0.2, "slowDown": 0.1 }],
                "sceneFades": [{ "eventName": "fade", "color": [0, 0, 0, 1], "fadeIn": 0, "hold": 0.2, "fadeOut": 0.2 }],
                "footsteps": [{ "eventName": "step", "footNode": "./Hand", "footsetpDust": "spark.prefab" }],
              },
              "ActorController": {
                "beHurtEffecct": {{Spark}}, "beHurtPosition": "./Hand", "beHurtAttach": true,
                "projectiles": [
                  { "Action": "shoot" },
                  { "Action": "shoot", "Projectile": { "bundleName": "props", "assetName": "arrow.prefab" }, "FromPosition": "./Hand" },
                  { "Action": "broken", "Projectile": {{Spark}} },
                ],
                "hurts": [
                  { "Action": "lost", "HitCount": 3, "HitInterval": 0.1, "HitEffect": { "bundleName": "props", "assetName": "none.prefab" } },
                  { "Action": "bare", "HitCount": 3, "HitInterval": 0.1, "HitEffect": { "bundleName": "props", "assetName": "arrow.prefab" } },
                  { "Action": "combo", "HitCount": 3, "HitInterval": 0.1, "HitEffect": {{Spark}}, "HitPosition": 1, "HitRotation": 1 }],
              },
              "children": [{ "name": "Hand", "position": [0, 1, 0] }],
            }
            """,
    };

    private static ActorController Actor() => Spawn("actor").GetComponent<ActorController>()!;

    private static void Raise(Component actor, string name, float speed = 1f) =>
        actor.GetComponent<AnimatorEventDispatcher>()!.DispatchEvent(name, "", new AnimatorStateInfo { SpeedMultiplier = speed });

    private static EffectControl AwaitEffect()
    {
        RunUntil(() => LiveEffects().Length > 0);
        return Assert.Single(LiveEffects());
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(2f)]
    public void An_effect_starts_stops_and_finishes_in_its_own_time(float speed)
    {
        var effect = Spawn("spark").GetComponent<EffectControl>()!;
        var (start, emitting, stopped, finished) = (Time.Now, 0f, 0f, 0f);
        effect.PlaybackSpeed = speed;
        effect.WaitFadout(() => throw new InvalidOperationException());
        effect.FadeoutEvent += () => stopped = Time.Now - start;
        effect.WaitFinsh(() => finished = Time.Now - start);
        effect.Play();
        RunUntil(() => effect.ParticleSystems[0].IsEmitting);
        emitting = Time.Now - start;
        RunUntil(() => effect.IsStopped);
        AssertNear(new Vector3(0.1f, 0.3f, 0.5f) / speed, new(emitting, stopped, finished), 0.04f);
        Assert.False(effect.ParticleSystems[0].IsEmitting);
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void A_paused_effect_waits_and_one_without_a_finish_handler_is_reported()
    {
        var effect = Spawn("spark").GetComponent<EffectControl>()!;
        effect.Play();
        RunSeconds(0.2f);
        effect.Pause();
        RunSeconds(1f);
        Assert.True(effect.IsPaused && effect.ParticleSystems[0].IsPaused);
        effect.Resume();
        RunSeconds(0.4f);
        Assert.Contains("WaitFinsh", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_looping_effect_goes_on_after_it_was_hidden()
    {
        var effect = Spawn("spark").GetComponent<EffectControl>()!;
        effect.IsLooping = true;
        effect.Play();
        RunSeconds(0.2f);
        effect.GameObject.SetActive(false);
        effect.GameObject.SetActive(true);
        Assert.True(effect.ParticleSystems[0].IsEmitting);
    }

    [Fact]
    public void A_projectile_flies_above_its_line_to_a_destroyed_target_and_leaves_nothing()
    {
        var (actor, target, hits) = (Actor(), At(1, 1, 5), 0);
        actor.PlayProjectile("shoot", null, target, () => hits++);
        RunUntil(() => Scenes.FindAll<Projectile>().Length > 0);
        RunFrames(5);
        var arrow = Scenes.FindAll<Projectile>()[0];
        Assert.Equal((3f, 5), (arrow.Transform.Position.Y, arrow.GameObject.Layer));
        EngineObject.Destroy(target.GameObject);
        EngineObject.Destroy(actor.GameObject);
        AssertNear(new(1, 1, 5), AwaitEffect().Transform.Position);
        RunSeconds(1f);
        Assert.Equal((1, 0, 0), (hits, LiveEffects().Length, Scenes.FindAll<Projectile>().Length));
    }

    [Theory]
    [InlineData("unknown", true)]
    [InlineData("broken", true)]
    [InlineData("shoot", false)]
    public void The_hit_is_reported_even_if_nothing_flies(string action, bool showsEffects)
    {
        var (actor, hits) = (Actor(), 0);
        actor.EnableEffect(showsEffects);
        actor.PlayProjectile(action, null, At(0, 0, 900), () => hits++);
        RunUntil(() => hits > 0);
        Assert.Equal((1, 0, 0), (hits, LiveEffects().Length, Scenes.FindAll<Projectile>().Length));
    }

    [Fact]
    public void A_volley_hits_with_its_first_projectile_and_completes_with_its_last()
    {
        var volley = Spawn("volley").GetComponent<Projectile>()!;
        var calls = new List<string>();
        volley.Play(Vector3.One, At(0, 0, 2), 0, () => calls.Add("hit"), () => calls.Add("complete"));
        volley.Play(Vector3.One, null, 0, null, () => calls.Add("refused"));
        RunSeconds(0.4f);
        Assert.Equal(["refused", "hit"], calls);
        RunSeconds(0.5f);
        Assert.Equal(["refused", "hit", "complete"], calls);
        volley.Play(Vector3.One, null, 0, () => calls.Add("on the spot"), () => calls.Add("complete"));
        RunFrames(2);
        Assert.Equal("on the spot", calls[^1]);
        RunSeconds(1f);
        volley.Play(Vector3.One, At(0, 0, 90), 0, null, () => calls.Add("never"));
        AwaitEffect();
        EngineObject.Destroy(volley.GameObject);
        RunFrames(3);
        Assert.Empty(LiveEffects());
    }

    [Fact]
    public void An_arrow_that_flies_again_is_no_faster()
    {
        var (arrow, target) = (Spawn("arrow").GetComponent<ProjectileSingle>()!, At(0, 0, 9));
        arrow.acceleration = 20f;
        float Fly()
        {
            var (start, hit) = (Time.Now, false);
            arrow.Transform.Position = Vector3.Zero;
            arrow.Play(Vector3.One, target, 0, () => hit = true, null);
            RunUntil(() => hit);
            return Time.Now - start;
        }
        Assert.Equal(Fly(), Fly(), 0.03f);
    }

    [Fact]
    public void Curve_moves_and_chases_arrive_and_call_back_once()
    {
        var (mover, chaser, calls) = (At(1, 1, 1).GameObject.AddComponent<CurveMove>(), At(0, 0, 0).GameObject.AddComponent<FollowTarget>(), 0);
        mover.MoveTo(new(-1, 2, 1), 0.5f, () => calls++);
        chaser.speed = 10f;
        chaser.Follow(mover.Transform, () => calls += 10);
        RunSeconds(1f);
        AssertNear(new(-1, 2, 1), mover.Transform.Position);
        AssertNear(new(-1, 2, 1), chaser.Transform.Position);
        Assert.Equal(11, calls);

        mover.Transform.Position += new Vector3(0f, 0f, 5f);
        RunFrames(2);
        AssertNear(new(-1, 2, 1.4f), chaser.Transform.Position);

        // Culling only interrupts them.
        mover.MoveTo(Vector3.Zero, 0.5f, () => calls += 100);
        chaser.Follow(mover.Transform, () => calls += 1000);
        RunFrames(2);
        var culling = new OverrideSet();
        culling.Set(GameObject.SuspendedState, mover.GameObject, true);
        culling.Set(GameObject.SuspendedState, chaser.GameObject, true);
        RunSeconds(1f);
        Assert.Equal(11, calls);
        culling.Clear();
        RunSeconds(1f);
        Assert.Equal(1111, calls);
        AssertNear(Vector3.Zero, chaser.Transform.Position);

        // Nobody is chased into the next use of a pooled object.
        chaser.Follow(mover.Transform);
        mover.GameObject.Free();
        mover.Transform.Position = Vector3.One;
        RunFrames(2);
        AssertNear(Vector3.Zero, chaser.Transform.Position);
        calls = 11;

        // Their next use begins at rest, and a chase that was disabled goes on silently.
        mover.Move(Vector3.One, 0.5f, () => calls++);
        RunFrames(5);
        chaser.Follow(mover.Transform, () => calls++);
        mover.GameObject.Free();
        chaser.GameObject.Free();
        AssertNear(Vector3.One, mover.Transform.LocalScale);
        (mover.Transform.Position, chaser.Transform.Position) = (new(50, 0, 0), new(40, 0, 0));
        RunSeconds(1f);
        AssertNear(new(50, 0, 0), mover.Transform.Position);
        AssertNear(new(40, 0, 0), chaser.Transform.Position);
        foreach (var turn in (Action<bool>[])[chaser.GameObject.SetActive, on => chaser.Enabled = on])
        {
            chaser.Follow(mover.Transform, () => calls++);
            turn(false);
            turn(true);
        }
        RunSeconds(1.5f);
        AssertNear(mover.Transform.Position, chaser.Transform.Position);
        Assert.Equal(11, calls);
    }

    [Fact]
    public void A_companion_follows_the_target_of_its_prefab_in_each_use()
    {
        var (pet, orb) = (At(0, 0, 0), At(0, 0, 0).GameObject.AddComponent<FollowTarget>());
        orb.Transform.Parent = orb.target = pet;
        foreach (var x in new[] { 0f, 50f, 100f })
        {
            (pet.Position, orb.Transform.LocalPosition) = (new(x, 0, 0), Vector3.UnitY);
            RunFrames(2);
            Assert.InRange(orb.Transform.LocalPosition.Length(), 0.5f, 1f);
            RunSeconds(1.5f);
            AssertNear(pet.Position, orb.Transform.Position);
            orb.Follow(At(9, 9, 9));
            Frame.Run();
            pet.GameObject.Free();
        }
    }

    [Fact]
    public void Hits_are_spread_over_time_and_end_with_the_attacker()
    {
        var (actor, fractions, hits) = (Actor(), new List<float>(), 0);
        actor.PlayHurt("combo", fractions.Add);
        Assert.Single(fractions);
        RunSeconds(0.5f);
        Assert.Equal(3, fractions.Count);
        Assert.Equal(1f, fractions.Sum(), 0.001f);
        actor.PlayHurtShow("combo", At(5, 0, 0), At(5, 2, 0), () => hits++);
        var effect = AwaitEffect();
        AssertNear(new(5, 2, 0), effect.Transform.Position);
        AssertNear(Vector3.UnitX, effect.Transform.Forward);
        EngineObject.Destroy(actor.GameObject);
        RunSeconds(1f);
        Assert.Equal((1, 0), (hits, LiveEffects().Length));
    }

    [Theory]
    [InlineData("lost")]
    [InlineData("bare")]
    public void Hits_are_reported_even_if_their_effect_cannot_be_shown(string action)
    {
        var hits = 0;
        Actor().PlayHurtShow(action, At(5, 0, 0), At(5, 2, 0), () => hits++);
        RunUntil(() => hits == 3);
        TakeErrors();
    }

    [Theory]
    [InlineData("swing", true)]
    [InlineData("swing", true, -1f)]
    [InlineData("swing", true, 0f)]
    [InlineData("step", false)]
    [InlineData(null, true)]
    public void Effects_appear_at_their_node_and_return_to_the_pool(string? eventName, bool isAttached, float stateSpeed = 1f)
    {
        var actor = Actor();
        if (eventName is null)
            actor.PlayBeHurt();
        else
            Raise(actor, eventName, stateSpeed);
        var effect = AwaitEffect();
        AssertNear(new(1, 1, 0), effect.Transform.Position);
        Assert.Equal(isAttached, effect.Transform.IsChildOf(actor.Transform));
        RunSeconds(0.6f);
        Assert.Empty(LiveEffects());
    }

    [Fact]
    public void A_delayed_trigger_keeps_the_target_of_its_event_and_needs_an_active_actor()
    {
        ActorController[] actors = [Actor(), Actor(), Actor()];
        foreach (var actor in actors)
        {
            actor.Target = At(0, 0, 7);
            Raise(actor, "strike");
            actor.Target = null;
            actor.GameObject.SetActive(false);
        }
        RunSeconds(0.2f);
        actors[0].GameObject.SetActive(true);
        Time.Scale = 0f;
        Reuse(actors[1].GameObject, "actor");
        Time.Scale = 1f;
        RunSeconds(0.2f);
        Assert.Empty(LiveEffects());
        AssertNear(new(0, 0, 7), AwaitEffect().Transform.Position);
    }

    [Theory]
    [InlineData("event")]
    [InlineData("call")]
    [InlineData("destroy")]
    [InlineData("pool")]
    [InlineData("early event")]
    [InlineData("early pool")]
    public void A_looping_effect_ends(string way)
    {
        var actor = Actor();
        Raise(actor, "glow");
        if (way == "early event")
            Raise(actor, "dim");
        else if (way != "early pool")
            AwaitEffect();
        if (way.EndsWith("pool"))
            Reuse(actor.GameObject, "actor");
        else if (way == "event")
            Raise(actor, "dim");
        else if (way == "call")
            actor.StopEffects();
        else if (way == "destroy")
            EngineObject.Destroy(actor.GameObject);
        RunFrames(way.StartsWith("early") ? 30 : 3);
        Assert.Empty(LiveEffects());
    }

    [Theory]
    [InlineData(null)]
    [InlineData("swing")]
    public void A_pooled_actor_keeps_no_effect_of_its_last_life(string? eventName)
    {
        var actor = Actor();
        if (eventName is null)
            actor.PlayBeHurt();
        else
            Raise(actor, eventName);
        var effect = AwaitEffect();
        Reuse(actor.GameObject, "actor");
        Assert.Empty(LiveEffects());
        Assert.Equal(0, actor.Transform.Find("Hand")!.ChildCount);
        Raise(actor, "swing");
        Assert.Same(effect, AwaitEffect());
        RunSeconds(0.6f);
        Assert.Empty(LiveEffects());
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_script_can_end_an_effect_that_it_has_put_on_an_actor_from_the_pool(bool isTemplateInScene, bool isLate)
    {
        var actor = Spawn("actor");
        var original = Load("props", "spark.prefab").GetObject<GameObject>()!;
        if (isTemplateInScene)
            original = EngineObject.Instantiate(original, At(0, 0, 0));
        var effect = EngineObject.Instantiate(original).GetComponent<EffectControl>()!;
        if (isLate)
            GameObjectPool.Instance.Free(actor);
        effect.Transform.SetParent(actor.Transform.Find("Hand"), false);
        effect.WaitFinsh(() => EngineObject.Destroy(effect.GameObject));
        effect.Play();
        Assert.False(effect.IsStopped);
        RunSeconds(0.2f);
        if (!isLate)
            GameObjectPool.Instance.Free(actor);
        Assert.Same(actor, Spawn("actor"));
        Frame.Run();
        Assert.True(effect.IsDestroyed);
    }

    [Fact]
    public void An_effect_that_is_freed_while_it_plays_is_over()
    {
        var (effect, calls) = (Spawn("spark").GetComponent<EffectControl>()!, 0);
        effect.FadeoutEvent += () => calls++;
        effect.WaitFinsh(() => calls++);
        effect.Play();
        RunSeconds(0.2f);
        Reuse(effect.GameObject, "spark");
        RunSeconds(1f);
        Assert.Equal((true, 0), (effect.IsStopped, calls));
    }

    [Fact]
    public void An_effect_from_the_pool_plays_at_the_speed_of_its_new_use()
    {
        var actor = Actor();
        actor.GetComponent<AnimatorEventDispatcher>()!.DispatchEvent("swing", "", new AnimatorStateInfo { SpeedMultiplier = 4f });
        var effect = AwaitEffect();
        Assert.Equal(4f, effect.PlaybackSpeed);
        RunSeconds(0.6f);
        actor.PlayBeHurt();
        Assert.Same(effect, AwaitEffect());
        Assert.Equal(1f, effect.PlaybackSpeed);
    }

    [Theory]
    [InlineData("arrow", true)]
    [InlineData("volley", true)]
    [InlineData("arrow", false)]
    [InlineData("volley", false)]
    public void What_flies_does_not_follow_anybody_into_another_life(string prefab, bool isTargetPooled)
    {
        var (target, projectile, calls) = (Spawn("actor").Transform, Spawn(prefab).GetComponent<Projectile>()!, new List<string>());
        target.Position = new Vector3(0f, 0f, 5f);
        projectile.Play(Vector3.One, target, 0, () => calls.Add("hit"), () => calls.Add("complete"));
        RunFrames(5);
        if (isTargetPooled)
            Reuse(target.GameObject, "actor");
        else
            Reuse(projectile.GameObject, prefab);
        RunSeconds(isTargetPooled ? 0f : 1f);
        target.Position = new Vector3(0f, 0f, 900f);
        if (!isTargetPooled)
        {
            target = At(0, 0, 0);
            projectile.Transform.Position = target.Position;
            projectile.Play(Vector3.One, target, 0, () => calls.Add("next hit"), () => calls.Add("next"));
        }
        RunSeconds(1.5f);
        Assert.Equal(isTargetPooled ? ["hit", "complete"] : ["next hit", "next"], calls);
    }

    [Fact]
    public void A_hit_may_launch_the_next_volley()
    {
        var (volley, calls) = (Spawn("volley").GetComponent<ProjectileMulitiply>()!, new List<string>());
        volley.projectileObjects = volley.projectileObjects![..1];
        volley.Play(Vector3.One, At(0, 0, 1), 0, () =>
        {
            calls.Add("hit");
            volley.Play(Vector3.One, At(0, 0, 9), 0, () => calls.Add("next hit"), () => calls.Add("next"));
        }, () => calls.Add("complete"));
        RunUntil(() => calls.Count > 1);
        Assert.Equal(["hit", "complete"], calls);
        RunSeconds(1.5f);
        Assert.Equal(["next hit", "next"], calls[2..]);
    }

    [Theory]
    [InlineData("arrow", true)]
    [InlineData("volley", true)]
    [InlineData("arrow", false)]
    [InlineData("volley", false)]
    public void A_projectile_that_is_hidden_in_flight_hits_once_it_is_back(string prefab, bool isCulled)
    {
        var (projectile, calls, culling) = (Spawn(prefab).GetComponent<Projectile>()!, new List<string>(), new OverrideSet());
        projectile.Play(Vector3.One, At(0, 0, 5), 0, () => calls.Add("hit"), () => calls.Add("complete"));
        RunFrames(5);
        if (isCulled)
            culling.Set(GameObject.SuspendedState, projectile.GameObject, true);
        else
            projectile.GameObject.SetActive(false);
        RunSeconds(1.5f);
        Assert.Empty(calls);
        culling.Clear();
        projectile.GameObject.SetActive(true);
        RunSeconds(1.5f);
        Assert.Equal(["hit", "complete"], calls);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(8)]
    public void An_actor_destroyed_in_the_middle_of_a_fight_leaves_nothing_behind(int frames)
    {
        var (actor, foe, hits) = (Actor(), At(0, 0, 4), 0);
        actor.Target = foe;
        foreach (var name in new[] { "swing", "strike", "glow", "halt", "fade", "step" })
            Raise(actor, name);
        actor.PlayBeHurt();
        actor.PlayProjectile("shoot", foe, foe, null);
        actor.PlayHurtShow("combo", foe, foe, () => hits++);
        RunFrames(frames);
        EngineObject.DestroyNow(actor.GameObject);
        var hitsWhileAlive = hits;
        RunSeconds(3f);
        Assert.Empty(LiveEffects());
        Assert.Empty(Scenes.FindAll<Projectile>());
        Assert.Equal((hitsWhileAlive, 1f), (hits, Time.Scale));
    }

    [Fact]
    public void Only_its_own_actor_ends_a_hit_stop()
    {
        var (actor, other) = (Actor(), Actor());
        Raise(actor, "halt");
        other.GameObject.SetActive(false);
        RunFrames(8);
        Assert.Equal(0.1f, Time.Scale);
        RunFrames(4);
        Assert.Equal(1f, Time.Scale);
        Raise(actor, "halt");
        actor.EnableHalt(false);
        Raise(actor, "halt");
        Assert.Equal(1f, Time.Scale);
    }

    [Fact]
    public void A_scene_fade_is_undone_at_its_end_and_when_its_actor_is_removed()
    {
        var fog = new GameObject("Camera", typeof(Camera)) { Tag = Camera.MainTag }.AddComponent<VerticalFog>();
        var scenery = new GameObject("Scenery", typeof(SceneRenderers), typeof(MeshRenderer)).AddComponent<BrennikRenderer>();
        var (first, second, original, own) = (Actor(), Actor(), fog.Color, new Vector4(1f, 0f, 0f, 1f));
        var block = new PropertyBlock();
        block.SetVector(Shader.Id("_TintColor"), own);
        scenery.EngineRenderer!.SetPropertyBlock(block);
        Raise(first, "fade");
        RunFrames(2);
        Assert.Equal(Color.Black, fog.Color);
        Assert.Equal(Vector4.UnitW, Tint());
        EngineObject.DestroyNow(first.GameObject);
        Assert.Equal((original, own), (fog.Color, Tint()));
        Raise(second, "fade");
        RunFrames(2);
        Assert.Equal(Color.Black, fog.Color);

        // As a fog area does that is entered meanwhile.
        fog.Color = new Color(0f, 1f, 0f);
        RunSeconds(0.5f);
        Assert.Equal((new Color(0f, 1f, 0f), own), (fog.Color, Tint()));

        Vector4 Tint() => scenery.EngineRenderer!.Block!.At(scenery.EngineRenderer.Block.IndexOf(Shader.Id("_TintColor"))).AsVector;
    }
}
