using System.Numerics;

namespace Runtime.Tests;

/// <summary>A component that is written without a thought for pools, maps and restarts, and so ends nothing.</summary>
public sealed class Careless : Behaviour
{
    private static readonly PerGame<int> beats = new();

    /// <summary>Begins without a script.</summary>
    public bool beginsItself;

    private Transform? home;
    private CallbackChain<Action>.Link? pulse;
    private Transform? carrier;
    private Action? carried;
    private Tween? growth;
    private CallbackChain<Action>.Link? listener;

    public int Steps { get; private set; }

    public int Frames { get; private set; }

    public int Delays { get; private set; }

    public float Size { get; private set; }

    public int Pulses { get; private set; }

    public Vector3 Home => home != null ? home.Position : Vector3.Zero;

    [ScriptMember]
    public void Begin(Transform target)
    {
        carrier = target;
        carried = () => Steps++;

        // What a callback captures has no say in how long it lasts.
        var self = this;
        growth ??= Tweens.Run(size => self.Size = size, Size, Size + 100f, 100f, this).SetLoops(-1);
        listener ??= Scheduler.AddFrameListener(() => SceneEnvironment.AmbientSky = new Color(++Frames, beats.Value++, 0f), this);
        Scheduler.Delay(() => Delays++, 0.05f, this);
        Tweens.DelayedCall(0.05f, () => self.Delays++, this);
    }

    protected override void OnCreate()
    {
        home = GameObject.Find("home").OrNull()?.Transform;
        pulse = Scheduler.AddFrameListener(() => Pulses += pulse is { IsActive: true } ? 1 : 0, this);
    }

    protected override void OnFrame()
    {
        if (beginsItself && carrier == null)
            Begin(Transform);
        if (carrier == null)
            return;
        Transform.Position = carrier.Position;
        carried?.Invoke();
    }
}
