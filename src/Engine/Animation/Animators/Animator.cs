using System.IO.Hashing;
using System.Text;

namespace Engine;

/// <summary>
/// Plays a controller's state machines on its object. Once it has played, enabling it again, or its object, restarts it with the default
/// states and parameters; until then everything stays readable. Without a controller, calls do nothing and getters return zero.
/// </summary>
[ScriptType("Engine.Animator")]
public sealed partial class Animator : AnimationPlayer
{
    private readonly List<TimelineSample> timelineSamples = [];
    private ControllerInstance? instance;
    private RendererVisibility? visibility;
    private long timelineFrame;
    private bool needsRestart;
    private bool isUpdating;

    /// <summary>Assigning another controller starts it from its default states.</summary>
    [Saved("controller"), ScriptMember]
    public AnimatorControllerAsset? Controller
    {
        get;
        set
        {
            if (ReferenceEquals(field, value))
                return;
            field = value;
            var ended = instance;
            instance = null;
            NeedsFirstPose = true;
            ended?.Abandon();
        }
    }

    /// <summary>Multiplies the speed of all states and cross-fades.</summary>
    [Saved("speed"), ScriptMember, Finite]
    public float Speed { get; set; } = 1f;

    [Saved("cullingMode"), ScriptMember, Overridable]
    public partial AnimatorCullingMode CullingMode { get; set; }

    /// <summary>Makes the animator resume, instead of restart, when it is enabled again.</summary>
    [Saved("keepStateOnDisable"), ScriptMember]
    public bool KeepStateOnDisable { get; set; }

    /// <summary>Raised whenever its parameters have their defaults, before anybody else sees or sets them.</summary>
    public event Action? Started;

    /// <summary>Whether it has played in the present use of its object, so that a start isn't the first.</summary>
    public bool HasPlayed { get; private set; }

    /// <inheritdoc cref="ControllerInstance.StartsOver"/>
    public bool StartsOver => instance is { StartsOver: true };

    /// <summary>True while the animator is active and has a controller to play.</summary>
    [ScriptMember] public bool IsInitialized => IsActiveAndEnabled && Instance is not null;

    /// <summary>
    /// Restarting on first use lets other components set values in their enable callback, even if that runs before the animator's.
    /// </summary>
    private ControllerInstance? Instance
    {
        get
        {
            var restarts = needsRestart && IsActiveAndEnabled;
            needsRestart &= !restarts;
            var graph = Controller != null ? Controller.Graph : null;
            if (graph == null)
                return instance = null;
            if (instance is null || instance.Graph != graph)
                instance = new ControllerInstance(this, Controller!, graph);
            else if (restarts)
                instance.Restart();
            else
                return instance;
            Started.Raise();
            return instance;
        }
    }

    private bool IsVisible => CullingMode == AnimatorCullingMode.AlwaysAnimate || NeedsFirstPose || IsDrivenByTimeline
        || (visibility ??= new RendererVisibility(GameObject)).IsVisible();

    private bool IsDrivenByTimeline => timelineSamples.Count > 0 && timelineFrame == Time.FrameCount;

    /// <summary>The hash of a state or parameter name: the CRC-32 of its UTF-8 bytes. Prefabs store it, so it never changes.</summary>
    [ScriptMember]
    public static int StringToHash(string? name)
    {
        const int maxStackBytes = 256;
        name ??= "";
        var capacity = Encoding.UTF8.GetMaxByteCount(name.Length);
        var bytes = capacity <= maxStackBytes ? stackalloc byte[maxStackBytes] : new byte[capacity];
        return (int)Crc32.HashToUInt32(bytes[..Encoding.UTF8.GetBytes(name, bytes)]);
    }

    /// <summary>Advances by this many seconds and writes the pose at once, whether or not the animator is enabled or visible.</summary>
    [ScriptMember, Finite]
    public void Update(float seconds)
    {
        Step(seconds);
        if (!IsDestroyed)
            PoseNow();
    }

    /// <summary>Looks the animated transforms and the renderers up again, and restarts from the default states.</summary>
    [ScriptMember]
    public override void Rebind()
    {
        base.Rebind();
        visibility = null;
        NeedsFirstPose = true;
        Restart();
    }

    /// <summary>Returns to its default parameters and to a state for each layer, also while it is disabled.</summary>
    /// <inheritdoc cref="ControllerInstance.Restart"/>
    public void Resume(List<int> states) => Restart(states);

    /// <summary>This animator's own instances of a class of state behaviour, in the order of layers and states.</summary>
    public T[] GetBehaviours<T>() where T : StateBehaviour => Instance is { } running ? [.. running.Behaviours.OfType<T>()] : [];

    internal override void Advance(float seconds)
    {
        if (CullingMode != AnimatorCullingMode.CullCompletely || IsVisible)
            Step(seconds);
    }

    /// <summary>Blends a clip of a timeline over the controller's pose, in this frame only.</summary>
    internal void AddTimelineSample(in TimelineSample sample)
    {
        if (timelineFrame != Time.FrameCount)
            timelineSamples.Clear();
        timelineFrame = Time.FrameCount;
        timelineSamples.Add(sample);
    }

    internal void RemoveTimelineSamples(TimelineTrack track) => timelineSamples.RemoveAll(sample => sample.Track == track);

    protected override void OnDisable()
    {
        if (!KeepStateOnDisable)
        {
            // What was set before it has first played holds, as on an actor that is made ready and shown later.
            needsRestart = HasPlayed;
            instance?.DropCallbacks();
        }
        timelineSamples.Clear();
        base.OnDisable();
    }

    protected override void OnFreed()
    {
        base.OnFreed();
        HasPlayed = false;
        Restart();
    }

    private protected override bool CollectSamples(AnimationRig target)
    {
        if (!IsVisible)
            return false;
        var running = Instance;
        foreach (var layer in running?.Layers ?? [])
            layer.CollectSamples(target);
        if (!IsDrivenByTimeline)
            return running is not null;
        for (var i = 0; i < timelineSamples.Count; i++)
        {
            var sample = timelineSamples[i];
            if (i > 0 && sample.Track != timelineSamples[i - 1].Track)
                target.EndLayer();
            target.Add(sample.Clip, sample.Time, sample.Weight);
        }

        return true;
    }

    /// <summary>Starts anew at once, so that what is set before it is enabled holds.</summary>
    private void Restart(List<int>? states = null)
    {
        needsRestart = false;
        instance?.Restart(states);
        Started.Raise();
    }

    private void Step(float seconds)
    {
        // A callback that calls Update only gets a new pose.
        if (isUpdating || Instance is not { } running)
            return;
        HasPlayed = true;
        var scaled = seconds * Speed;
        isUpdating = true;
        running.Step(float.IsFinite(scaled) ? scaled : 0f, PendingEvents);
        RaisePendingEvents();
        isUpdating = false;
    }
}
