namespace Engine.Tests;

/// <summary>Records the callbacks it receives and can run actions inside them.</summary>
public class Recorder : Behaviour
{
    public static readonly List<string> Calls = [];

    public Action<string, Recorder>? Act;

    protected override void OnCreate() => Note("create");

    protected override void OnEnable() => Note("enable");

    protected override void OnStart() => Note("start");

    protected override void OnPhysicsStep() => Note("step");

    protected override void OnFrame() => Note("frame");

    protected override void OnLateFrame() => Note("late");

    protected override void OnDisable() => Note("disable");

    protected override void OnDestroy() => Note("destroy");

    public static string Take()
    {
        var calls = string.Join(' ', Calls);
        Calls.Clear();
        return calls;
    }

    private void Note(string call)
    {
        Calls.Add(Name.Length > 0 ? $"{Name}.{call}" : call);
        Act?.Invoke(call, this);
    }
}
