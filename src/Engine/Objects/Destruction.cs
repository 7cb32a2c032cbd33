namespace Engine;

/// <summary>The queue of objects to destroy at the end of the frame.</summary>
internal static class Destruction
{
    private static readonly List<EngineObject> Waiting = [];

    public static void Queue(EngineObject target) => Waiting.Add(target);

    /// <summary>Destroys the queued objects, including those queued meanwhile.</summary>
    public static void Run()
    {
        for (var i = 0; i < Waiting.Count; i++)
            EngineObject.DestroyNow(Waiting[i]);
        Waiting.Clear();
    }
}
