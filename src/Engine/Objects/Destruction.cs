namespace Engine;

/// <summary>Objects whose end was asked for during the frame.</summary>
internal static class Destruction
{
    private static readonly List<EngineObject> Waiting = [];

    public static void Queue(EngineObject target) => Waiting.Add(target);

    /// <summary>Destroys what is queued, also what is added meanwhile.</summary>
    public static void Run()
    {
        for (var i = 0; i < Waiting.Count; i++)
            EngineObject.DestroyNow(Waiting[i]);
        Waiting.Clear();
    }
}
