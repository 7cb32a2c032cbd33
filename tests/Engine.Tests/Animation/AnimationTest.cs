/*
 * Gives animation tests a small rig whose poses can be worked out by hand. Load opens a bundle
 * made from text and spawns its actor; a test then runs frames and compares Hips and Arm with the
 * expected positions. Load has to come first, since Spawn, Hips and Arm use what it sets.
 */
using System.Numerics;

namespace Engine.Tests;

/// <summary>Loads an actor with the bones "Hips" and "Hips/Arm" from text, along with a few clips of one second. A frame takes 0.1 s.</summary>
public abstract class AnimationTest : BundleTest
{
    protected AnimationTest() => Time.Clock = new FixedStepClock(0.1);

    protected Bundle Assets { get; private set; } = null!;

    protected GameObject Actor { get; private set; } = null!;

    protected Vector3 Hips => Actor.Transform.Find("Hips")!.LocalPosition;

    protected Vector3 Arm => Actor.Transform.Find("Hips/Arm")!.LocalPosition;

    protected static void Run(int frames = 1) => RunFrames(frames);

    /// <summary>
    /// The components are spliced in as JSON members between two commas, so they can't be empty.
    /// The walk clip moves the hips by 1 along x in a frame of 0.1 s; the jump clip holds the hips
    /// at y 4 and the arm, which rests at z 2, at z 8.
    /// </summary>
    protected void Load(string components, params (string Name, string Text)[] more)
    {
        Assets = Open("actors",
        [
            ("walk.asset", """
                { "class": "AnimationClip", "events": [{ "time": 0, "name": "left" }, { "time": 0.55, "name": "right" }],
                  "tracks": [{ "path": "Hips", "property": "Position", "times": [0, 1], "values": [0, 0, 0, 10, 0, 0] }] }
                """),
            ("jump.asset", """
                { "class": "AnimationClip", "tracks": [
                  { "path": "Hips", "property": "Position", "times": [0, 1], "values": [0, 4, 0, 0, 4, 0] },
                  { "path": "Hips/Arm", "property": "Position", "times": [0, 1], "values": [0, 0, 8, 0, 0, 8] }] }
                """),
            ("actor.prefab", $$"""{ "name": "Actor", {{components}}, "children": [{ "name": "Hips", "children": [{ "name": "Arm", "position": [0, 0, 2] }] }] }"""),
            .. more,
        ]);
        Actor = Spawn();
    }

    protected GameObject Spawn() => EngineObject.Instantiate(Assets.Load<GameObject>("actor")!);
}
