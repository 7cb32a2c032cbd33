/*
 * Times a frame of the court when it is empty and again with 200 walking actors, so that the
 * difference is what the actors cost. Run fixes the clock, opens the assets, loads the scene and
 * starts the render engine before the first frame. CreateActor then builds each actor, whose move
 * callback keeps sending it back and forth while frames are timed. At the end IsInView checks that
 * nothing was culled.
 */
using System.Numerics;
using Brennik;
using SrpEngine;

namespace Benchmarks;

/// <summary>What 200 of the sample's wanderers cost that walk about the court, each with a sun shadow, a hair chain and a blob shadow.</summary>
internal sealed class WalkingActors : Benchmark
{
    private const int Columns = 20, Rows = 10;
    private const float Spacing = 0.6f, WalkSpeed = 1.2f, TurnSpeed = 12f;

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        // Each frame advances the game by 1/60 s however long it really takes, so a slow machine
        // simulates the same walk.
        Time.Clock = new FixedStepClock(1.0 / 60.0);
        SampleAssets.OpenAll();
        Scenes.Load("court");
        GraphicsSettings.PipelineAsset = SampleAssets.Load<QelRenderPipelineAsset>("pipeline.asset");
        SRPEngine.StartUpEngine();
        Frame.Run();
        Camera.Main!.Transform.SetPositionAndRotation(new Vector3(0f, 15f, -12f), Rotations.Euler(62f, 0f, 0f));
        Timing.ReportFrame("the court without actors", null);

        // The fixed seed gives the actors the same paths in each run.
        var random = new Random(1);
        var actors = new List<GameObject>();
        for (var i = 0; i < Columns * Rows; i++)
        {
            // Integer division gives the row. Actor 45 is in column 5 of row 2 and starts at x =
            // (5 - 10) × 0.6 = -3 and z = 2 × 0.6 - 7 = -5.8.
            var start = new Vector3((i % Columns - Columns / 2) * Spacing, 0f, i / Columns * Spacing - 7f);
            actors.Add(CreateActor(start, start + new Vector3(random.NextSingle() - 0.5f, 0f, 1f + random.NextSingle())));
        }
        Timing.ReportFrame("with 200 walking actors, shadows, hair chains and blob shadows", 4);
        if (!actors.TrueForAll(IsInView))
            throw new InvalidOperationException("Some actors or blob shadows were culled, so the figure is too low.");
    }

    /// <summary>An actor that paces between two points.</summary>
    private static GameObject CreateActor(Vector3 from, Vector3 to)
    {
        var actor = EngineObject.Instantiate(SampleAssets.Load<GameObject>("wanderer.prefab"));
        actor.GetComponent<Animator>()!.SetFloat("speed", WalkSpeed);
        actor.GetComponent<Flexbone>()!.InitFlexbone(RoleType.Woman, 60f, 0.2f, 0.08f, 0.1f, 0.6f, 0.03f, 0f, -0.002f, 0f, 0f, 0f, 0f);
        // As in a game, only the player's own actor leaves dust and footprints. The events are raised all the same.
        actor.GetComponent<ActorController>()!.EnableFootsteps(false);

        var blob = actor.AddComponent<SimpleShadow>();
        (blob.checkRealtimeShadow, blob.GroundMask) = (false, 1 << GameLayers.Walkable);
        blob.ShadowMaterial = SampleAssets.Load<Material>("blob.mat");

        var mover = actor.AddComponent<MoveableObject>();
        // The actor has to stand at its start before SetOut gives the first order to move.
        mover.SetPosition(from);
        mover.SetMoveCallback(_ => SetOut());
        SetOut();
        return actor;

        // Sends the actor to its target and then swaps the two points, so that the next call sends
        // it back. The points are the captured parameters of CreateActor, so each actor has its
        // own pair.
        void SetOut()
        {
            mover.RotateTo(to, TurnSpeed);
            mover.MoveTo(to, WalkSpeed);
            (from, to) = (to, from);
        }
    }

    private static bool IsInView(GameObject actor) =>
        actor.GetComponent<SimpleShadow>()!.Visible && Array.TrueForAll(actor.GetComponentsInChildren<SkinnedMeshRenderer>(), static skin => skin.IsVisible);
}
