namespace Engine;

/// <summary>
/// The animation step of a frame. Timelines and state machines advance on the main thread, where their callbacks run; then a job
/// samples and blends the poses and writes them to the transforms.
/// </summary>
internal static class AnimationPass
{
    private const int RigsPerBatch = 8;

    private static readonly List<TimelineDirector> Directors = [];
    private static readonly List<AnimationPlayer> Players = [];
    private static readonly List<AnimationRig> Rigs = [];
    private static readonly Action<Component> AdvanceDirector = static director => ((TimelineDirector)director).Advance(Time.DeltaTime);
    private static readonly Action<Component> AdvancePlayer = static player => ((AnimationPlayer)player).Advance(SecondsOf(player));

    public static void Add(TimelineDirector director) => Directors.Add(director);

    public static void Remove(TimelineDirector director) => Directors.Remove(director);

    public static void Add(AnimationPlayer player)
    {
        player.PassIndex = Players.Count;
        Players.Add(player);
    }

    public static void Remove(AnimationPlayer player)
    {
        var last = Players[^1];
        last.PassIndex = player.PassIndex;
        Players[last.PassIndex] = last;
        Players.RemoveAt(Players.Count - 1);
    }

    public static void Run()
    {
        CallEach(Directors, AdvanceDirector);
        CallEach(Players, AdvancePlayer);
        Pose(onlyStarted: false);
    }

    /// <summary>Poses the players that were started after <see cref="Run"/>, so that they aren't drawn with a stale pose once.</summary>
    public static void PoseLateStarters() => Pose(onlyStarted: true);

    /// <summary>A player that animates rectangles belongs to the UI, which goes on during a pause. Like a tween, it isn't over after one slow frame.</summary>
    private static float SecondsOf(Component component) =>
        component.Transform is RectTransform ? Tweens.StepOf(Time.UiDeltaTime, transitionSeconds: 0f) : Time.DeltaTime;

    /// <summary>Iterates over a snapshot, because callbacks may enable and destroy components.</summary>
    private static void CallEach<T>(List<T> components, Action<Component> callback) where T : Behaviour
    {
        var snapshot = ListPool<T>.Take();
        snapshot.AddRange(components);
        foreach (var component in snapshot)
        {
            if (component.IsRunning)
                component.Call(callback);
        }

        ListPool<T>.Return(snapshot);
    }

    private static void Pose(bool onlyStarted)
    {
        Rigs.Clear();
        for (var i = 0; i < Players.Count; i++)
        {
            var player = Players[i];
            if ((onlyStarted && !player.NeedsFirstPose) || !player.PreparePose())
                continue;
            if (player.Rig.AllowsJobs)
                Rigs.Add(player.Rig);
            else
                player.Rig.Apply();
        }

        Jobs.Run(new PoseJob(Rigs), Rigs.Count, RigsPerBatch);
        foreach (var rig in Rigs)
            rig.NotifyMoved();
        Rigs.Clear();
    }

    private readonly struct PoseJob(List<AnimationRig> rigs) : IParallelJob
    {
        public void Execute(int index) => rigs[index].Evaluate();
    }
}
