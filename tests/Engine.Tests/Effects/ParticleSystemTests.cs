/*
 * Checks how particle systems emit, move, play and load, mostly by counting or reading particles
 * and without looking at pixels. Load puts a fragment of JSON settings into a prefab, opens it as
 * a bundle and returns the system of a live instance. A test then moves time on by Simulate, which
 * takes seconds, or by running frames of about 0.02 seconds, and inspects ParticleCount or the
 * array from Read. Warnings and errors are taken from a log and compared as well.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class ParticleSystemTests : BundleTest
{
    /// <summary>
    /// Numbers the bundles, so that several Load calls within one test get different names.
    /// </summary>
    private int bundles;

    /// <summary>
    /// Extra time such as 1.005 seconds keeps the counts clear of rounding: 100.5 particles are due
    /// and 100 are out. The rate curve from 0 to 201 averages 100.5 over its second. With a
    /// duration of 0.5, cycles start at 0, 0.5 and 1, so by 1.2 seconds the burst of 7 came three
    /// times and the burst of 2 at 0.3 and 0.8: 21 + 4 = 25. Cycles of 0.02 seconds start 50 times
    /// before 0.99.
    /// </summary>
    [Theory]
    [InlineData("""  "emission": { "rate": 100 }, "startLifetime": 9  """, 1.005f, 100)]
    [InlineData("""  "emission": { "rate": 100 }, "startLifetime": 0.5  """, 2.005f, 50)]
    [InlineData("""  "emission": { "rate": 100 }, "startDelay": 0.5  """, 1.005f, 50)]
    [InlineData("""  "emission": { "rate": 100 }, "simulationSpeed": 2  """, 1.002f, 200)]
    [InlineData("""  "emission": { "rate": 100 }, "maxParticles": 30  """, 1f, 30)]
    [InlineData("""  "emission": { "rate": 100, "enabled": false }  """, 1f, 0)]
    [InlineData("""  "emission": { "rate": [[0, 0], [1, 201]] }, "duration": 1, "loop": false  """, 3f, 100)]
    [InlineData("""  "emission": { "rate": 0, "bursts": [{ "count": 7 }, { "time": 0.3, "count": 2 }] }, "duration": 0.5  """, 1.2f, 25)]
    [InlineData("""  "emission": { "rate": 0, "bursts": [{ "count": 7 }] }, "duration": 0.5, "loop": false  """, 1.2f, 7)]
    [InlineData("""  "emission": { "rate": 0, "bursts": [{ "count": 1 }] }, "duration": 0.02  """, 0.99f, 50)]
    public void Emits_what_its_file_says(string settings, float seconds, int count)
    {
        var system = Load(settings);
        system.Simulate(seconds);
        Assert.Equal(count, system.ParticleCount);
    }

    [Fact]
    public void Particles_move_and_change_over_their_lifetime()
    {
        var system = Load("""
            "emission": { "rate": 0, "bursts": [{ "count": 1 }] }, "shape": { "angle": 0 },
            "startLifetime": 2, "startSpeed": 3, "startSize": 4, "startColor": "#ff8000", "startAngularVelocity": 90, "gravity": 2,
            "sizeOverLifetime": [[0, 1], [1, 0]], "colorOverLifetime": { "alphas": { "0": 1, "1": 0 } }, "velocityOverLifetime": { "x": 5 }
            """);
        // One second is half of the lifetime of 2, so size, 4 at birth, and alpha are halved.
        // Height is 3 * 1 - 2 * 1 / 2 = 2 and upward speed is 3 - 2 = 1.
        system.Simulate(1f);
        var particle = Assert.Single(Read(system));
        Assert.Equal(5f, particle.Position.X, 0.01f);
        Assert.Equal(2f, particle.Position.Y, 0.06f);
        Assert.Equal(1f, particle.Velocity.Y, 0.01f);
        Assert.Equal(2f, particle.Size.X, 0.01f);
        // A positive angular velocity turns clockwise, which is negative about Z.
        Assert.Equal(-90f, particle.Rotation.Z, 0.01f);
        Assert.Equal(1f, particle.RemainingLifetime, 0.01f);
        // Alpha is blanked here and checked by itself with some room, as half of 255 is no whole
        // number.
        Assert.Equal(new Color32(255, 128, 0, 0), particle.Color with { A = 0 });
        Assert.InRange(particle.Color.A, 126, 129);
    }

    [Theory]
    [InlineData("Local")]
    [InlineData("World")]
    public void Particles_of_a_tilted_effect_fall_down(string space)
    {
        var system = Load($$"""  "emission": { "rate": 0, "bursts": [{ "count": 1 }] }, "startSpeed": 0, "gravity": 2, "simulationSpace": "{{space}}"  """);
        system.Transform.EulerAngles = new Vector3(90f, 0f, 0f);
        system.Simulate(1f);
        var position = Assert.Single(Read(system)).Position;
        // Gravity 2 moves a resting particle 1 unit down in a second, whatever the tilt. In local
        // space the stored position is relative to the tilted object and has to be taken to world
        // space first.
        Assert.True(Vector3.Distance(-Vector3.UnitY, space == "Local" ? system.Transform.PointToWorld(position) : position) < 0.1f, position.ToString());
    }

    [Fact]
    public void Pause_freezes_stop_lets_particles_live_out_and_children_are_optional()
    {
        // Nothing looks at the system in this test, so without AlwaysSimulate it could sleep off
        // screen. A rate of 100 and a lifetime of 0.2 seconds allow at most 20 living particles.
        var system = Load("""  "emission": { "rate": 100 }, "startLifetime": 0.2, "cullingMode": "AlwaysSimulate"  """);
        var child = EngineObject.Instantiate(system, system.Transform);
        RunFrames(5);
        system.Pause(withChildren: false);
        var frozen = Read(system);
        RunFrames(20);
        Assert.Equal(frozen, Read(system));
        Assert.False(system.IsPlaying);
        Assert.True(child.IsPlaying);

        system.Play(withChildren: false);
        RunFrames(5);
        Assert.InRange(system.ParticleCount, frozen.Length + 1, 20);
        system.Stop();
        RunFrames(3);
        // After 3 frames, 0.06 seconds, some particles are still living out their 0.2 seconds, so
        // the system plays without emitting. After 10 more frames the last are gone.
        Assert.True(system.IsPlaying && !system.IsEmitting && !child.IsEmitting);
        RunFrames(10);
        Assert.False(system.IsAlive || child.IsAlive);

        system.Play();
        RunFrames(2);
        Assert.True(child.ParticleCount > 0);
        // Deactivating the parent's object must also clear the child's particles.
        system.GameObject.SetActive(false);
        Assert.Equal(0, child.ParticleCount);
    }

    [Fact]
    public void Stepping_a_finished_one_shot_by_hand_does_not_replay_it()
    {
        var system = Load("""  "emission": { "rate": 0, "bursts": [{ "count": 5 }] }, "startLifetime": 0.1, "duration": 0.1, "loop": false  """);
        // Stops the frames from adding time of their own, so only the calls of Simulate move the
        // system on.
        Time.Scale = 0f;
        for (var frame = 0; frame < 30; frame++)
        {
            system.Simulate(0.02f, withChildren: false, restart: false);
            // Called in each frame, also after the effect has ended, and must not start it again.
            system.Play();
            Frame.Run();
            // After frame n the system is (n + 1) * 0.02 seconds old. Up to frame 2 that is at
            // most 0.06, within the lifetime of 0.1; from frame 7 on it is 0.16 or more. The
            // frames between are left out, as death falls among them.
            if (frame is < 3 or > 6)
                Assert.Equal(frame < 3 ? 5 : 0, system.ParticleCount);
        }
    }

    [Fact]
    public void World_space_particles_stay_behind_and_fill_the_emitters_path()
    {
        var system = Load("""  "emission": { "rate": 500 }, "startSpeed": 0, "simulationSpace": "World"  """);
        // The first frame gives the system a known previous position; its particles are cleared so
        // that only those of the move are counted.
        Frame.Run();
        system.Clear();
        system.Transform.Position = new Vector3(10f, 0f, 0f);
        Frame.Run();
        var xs = Read(system).Select(particle => particle.Position.X).ToArray();
        Assert.InRange(xs.Length, 9, 11);
        // A frame of 0.02 seconds at a rate of 500 emits about 10 particles. Spread over a path of
        // 10 units they lie 1 apart, instead of in a heap at the new position.
        Assert.All(xs.Zip(xs[1..]), pair => Assert.Equal(1f, pair.Second - pair.First, 0.05f));
    }

    [Fact]
    public void A_large_system_keeps_its_particles_in_order_and_a_seed_repeats_them()
    {
        var system = Load("""  "emission": { "rate": 30000 }, "maxParticles": 50000, "startLifetime": [0.1, 1], "randomSeed": 7  """);
        system.Simulate(1.5f);
        var first = Read(system);
        // Lifetimes between 0.1 and 1 average 0.55 seconds, and 30000 * 0.55 = 16500. The run is
        // longer than the longest lifetime, so the number has settled.
        Assert.InRange(first.Length, 16_000, 17_000);
        var ages = first.Select(particle => particle.StartLifetime - particle.RemainingLifetime).ToArray();
        // Random lifetimes make particles die in the middle of the array, yet the rest must stay
        // sorted from oldest to youngest.
        Assert.True(ages.Zip(ages[1..]).All(pair => pair.Second <= pair.First + 1e-5f));
        // Simulate starts over unless told otherwise, so the same seed must give the same
        // particles.
        system.Simulate(1.5f);
        Assert.True(first.SequenceEqual(Read(system)));
    }

    [Theory]
    [InlineData("""  "maxParticles": 2000000000, "emission": { "rate": 1e30 }  """, "maxParticles 2000000000", ParticleSystem.ParticleLimit)]
    [InlineData("""  "maxParticles": -5  """, "maxParticles -5", 0)]
    [InlineData("""  "emission": { "rate": 1e30 }, "duration": 0  """, "an emission rate of 1E+30", 1000)]
    [InlineData("""  "emission": { "bursts": [{ "count": 4e9 }] }  """, "a burst of 4E+09 particles", 1000)]
    public void Absurd_counts_are_reported_once_and_limited(string settings, string problem, int count)
    {
        var system = Load(settings);
        RunFrames(2);
        // Playing again must not repeat the report. The first case has two absurd values and still
        // gives a single error. Cases that set no maxParticles end at 1000.
        system.Stop();
        system.Play();
        Assert.Contains(problem, Assert.Single(TakeErrors()));
        Assert.Equal(count, system.ParticleCount);
    }

    [Fact]
    public void An_absurd_speed_with_particles_that_die_at_birth_does_not_hang_the_frame()
    {
        // Cycles of no length and particles without a lifetime mean that neither the clock nor
        // maxParticles would bound the work of a frame.
        var system = Load("""
            "simulationSpeed": 1e30, "duration": 0, "startLifetime": 0, "maxParticles": 250000, "emission": { "bursts": [{ "count": 250000 }] }
            """);
        RunFrames(1);
        Assert.Contains("simulation speed of 1E+30", Assert.Single(TakeErrors()));
        Assert.True(system.IsEmitting);
    }

    [Fact]
    public void A_malformed_burst_is_reported_and_the_system_plays()
    {
        var system = Load("""  "emission": { "rate": 0, "bursts": ["ten", { "time": 1, "count": 7 }] }, "startLifetime": 9  """);
        Assert.Contains("item 0", Assert.Single(TakeWarnings()));
        // The bad item is skipped and the burst at 1 second still comes; a lifetime of 9 keeps its
        // 7 particles alive.
        system.Simulate(1.5f);
        Assert.Equal(7, system.ParticleCount);
    }

    [Fact]
    public void Every_form_of_a_setting_survives_saving_and_a_malformed_one_is_reported()
    {
        var system = Load("""
            "startSize": [1, 3], "startSpeed": { "min": [[0, 0], [1, 2]], "max": [[0, 4], [1, 4]] }, "startLifetime": [1, 2, 3],
            "sizeOverLifetime": [[0, 1], [1, 0]], "startColor": { "min": "#ff0000", "max": "#0000ff" },
            "colorOverLifetime": { "colors": { "0": "#000000", "1": "#00ff00" } }
            """);
        // Two numbers are a range, but three fit no form of a setting.
        Assert.Contains("startLifetime", Assert.Single(TakeWarnings()), StringComparison.OrdinalIgnoreCase);
        var copy = SavedData.Read<ParticleSystem>(SavedData.Write(system));
        Assert.Equal(2f, copy.StartSize.Evaluate(0f, 0.5f));
        // Halfway through, the lower curve is at 1 and the upper at 4; the middle between them is
        // 2.5.
        Assert.Equal(2.5f, copy.StartSpeed.Evaluate(0.5f, 0.5f), 1e-4f);
        Assert.Equal(ParticleCurveMode.Curve, copy.SizeOverLifetime!.Mode);
        Assert.Equal(new Color(0f, 0f, 1f), copy.StartColor.Max);
        Assert.Equal(new Color(0f, 1f, 0f), copy.ColorOverLifetime!.Max);
        Assert.False(copy.VelocityOverLifetime.Enabled);
    }

    /// <summary>
    /// A sheet of 4 by 2 has frames 0.25 wide and 0.5 high, with v pointing up. Over the whole
    /// sheet, age 0.51 gives 0.51 * 8 = 4.08, frame 4, the first of the lower row, and 0.99 gives
    /// frame 7, the last. Within row 1 alone, 0.3 * 4 = 1.2 gives the second column.
    /// </summary>
    [Theory]
    [InlineData(SheetAnimation.WholeSheet, 0f, 0f, 0.5f)]
    [InlineData(SheetAnimation.WholeSheet, 0.51f, 0f, 0f)]
    [InlineData(SheetAnimation.WholeSheet, 0.99f, 0.75f, 0f)]
    [InlineData(SheetAnimation.SingleRow, 0.3f, 0.25f, 0f)]
    public void Sheet_frames_run_from_the_top_left(SheetAnimation animation, float age, float left, float bottom) => Assert.Equal(
        new Vector4(left, bottom, left + 0.25f, bottom + 0.5f),
        new TextureSheet { TilesX = 4, TilesY = 2, Animation = animation, Row = 1 }.FrameUv(age, 0));

    /// <summary>
    /// Returns the system of an instance, as a loaded template does not run.
    /// </summary>
    private ParticleSystem Load(string settings)
    {
        var bundle = Open($"effect{bundles++}", ("assets/effect.prefab", $$"""{ "name": "Effect", "ParticleSystem": { {{settings}} } }"""));
        return EngineObject.Instantiate(bundle.Load<GameObject>("effect")!).GetComponent<ParticleSystem>()!;
    }

    /// <summary>
    /// Returns a new array, oldest particle first, so an earlier result can be compared with a
    /// later one.
    /// </summary>
    private static Particle[] Read(ParticleSystem system)
    {
        var particles = new Particle[system.ParticleCount];
        system.GetParticles(particles);
        return particles;
    }
}
