/*
 * Moves colliders through a trigger box and checks which names its listener hears, and in what
 * order. Gate collects a line for each enter and leave, and Take hands them over and empties the
 * list, so each assertion covers only what happened since the previous Take. Events from movement
 * need frames to pass, which Place and RunFrames provide, while switching the trigger off reports
 * the leave at once.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class TriggerTests : EngineTest
{
    [Fact]
    public void Movers_enter_and_leave_and_scenery_does_not()
    {
        var gate = new GameObject("gate").AddComponent<Gate>();
        var trigger = gate.GameObject.AddComponent<BoxCollider>();
        trigger.IsTrigger = true;
        trigger.Size = new Vector3(4f);
        gate.Transform.Rotation = Rotations.Euler(0f, 45f, 0f);
        // Stands at the origin, inside the gate, for the whole test; no expected list names it.
        var scenery = new GameObject("tree").AddComponent<BoxCollider>();
        var walker = new GameObject("walker").AddComponent<CapsuleCollider>();
        var flyer = new GameObject("flyer").AddComponent<SphereCollider>();
        Place(walker, -10f);
        Place(flyer, -10f);
        Assert.Empty(gate.Take());

        // Turned by 45 degrees, the half size of 2 reaches 2 * 1.414 = 2.83 along x. With the
        // radius that makes 3.33, so 3.5 is still outside and 3 is inside.
        Place(walker, -3.5f); // the corner reaches to 2.83, the walker's radius is 0.5
        Assert.Empty(gate.Take());
        Place(walker, -3f);
        Assert.Equal(["+walker"], gate.Take());
        Place(flyer, 0f);
        Place(walker, 1f);
        Assert.Equal(["+flyer"], gate.Take());
        Place(walker, 3.5f);
        Assert.Equal(["-walker"], gate.Take());
        EngineObject.DestroyNow(flyer.GameObject);
        Frame.Run();
        Assert.Equal(["-flyer"], gate.Take());

        Place(walker, 0f);
        // No frame runs between this line and Take, so the leave must be reported from within the
        // setter.
        trigger.Enabled = false;
        Assert.Equal(["+walker", "-walker"], gate.Take());
        Assert.True(scenery);
    }

    [Fact]
    public void Whoever_appears_inside_has_entered()
    {
        var gate = new GameObject("gate").AddComponent<Gate>();
        gate.GameObject.AddComponent<BoxCollider>().IsTrigger = true;
        new GameObject("wall").AddComponent<BoxCollider>();
        new GameObject("viewer").AddComponent<Camera>().GameObject.AddComponent<SphereCollider>();
        RunFrames(2);
        Assert.Equal(["+viewer"], gate.Take());

        var hero = new GameObject("hero").AddComponent<CapsuleCollider>();
        RunFrames(2);
        Assert.Equal(["+hero"], gate.Take());
        hero.GameObject.SetActive(false);
        RunFrames(2);
        hero.GameObject.SetActive(true);
        RunFrames(2);
        Assert.Equal(["-hero", "+hero"], gate.Take());
    }

    [Fact]
    public void A_trigger_that_its_listener_switches_off_reports_nobody_else()
    {
        var gate = new GameObject("gate").AddComponent<Gate>();
        var trigger = gate.GameObject.AddComponent<BoxCollider>();
        (trigger.IsTrigger, trigger.Size) = (true, new Vector3(4f));
        SphereCollider[] movers = [new GameObject("a").AddComponent<SphereCollider>(), new GameObject("b").AddComponent<SphereCollider>()];
        Array.ForEach(movers, static mover => Place(mover, 10f));
        gate.Heard = () => trigger.Enabled = false;
        Array.ForEach(movers, static mover => mover.Transform.Position = Vector3.Zero);
        Frame.Run();
        Frame.Run();
        // One enter and the leave that switching off causes for the same mover; the other mover
        // must stay unreported.
        Assert.Equal(2, gate.Take().Length);

        gate.Heard = null;
        trigger.Enabled = true;
        Array.ForEach(movers, static mover => Place(mover, 0.1f));
        Assert.Equal(2, gate.Take().Length);
        gate.Heard = () => trigger.Enabled = false;
        Array.ForEach(movers, static mover => mover.Transform.Position = new Vector3(10f));
        Frame.Run();
        Frame.Run();
        // The first leave switches the trigger off, which must report the remaining mover once and
        // the first one not again.
        Assert.Equal(2, gate.Take().Length);
    }

    private static void Place(Collider mover, float x)
    {
        // Settles earlier changes at the old position first, so that the frame after the move sees
        // only the move.
        Frame.Run();
        mover.Transform.Position = new Vector3(x, 0f, 0f);
        Frame.Run();
    }

    private sealed class Gate : Behaviour, ITriggerListener
    {
        private readonly List<string> heard = [];

        public Action? Heard { private get; set; }

        public string[] Take()
        {
            var taken = heard.ToArray();
            heard.Clear();
            return taken;
        }

        public void OnTriggerEnter(Collider other) => Hear("+" + other.Name);

        public void OnTriggerLeave(Collider other) => Hear("-" + other.Name);

        private void Hear(string line)
        {
            // Added before the callback runs, because the callback may switch the trigger off and
            // so call Hear again; the lines then keep the order of events.
            heard.Add(line);
            Heard?.Invoke();
        }
    }
}
