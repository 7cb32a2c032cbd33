namespace Brennik;

/// <summary>A lazily created singleton of the running game. Main thread only.</summary>
public class Singleton<T> where T : class, new()
{
    private static readonly bool OutlivesRestart = typeof(T).IsDefined(typeof(OutlivesRestartAttribute), inherit: true);

    private static T? instance;

    /// <summary>Scripts can construct the accessor class itself; that doesn't touch <see cref="Instance"/>.</summary>
    [ScriptMember]
    public Singleton()
    {
    }

    [ScriptMember]
    public static T Instance => instance ?? Create();

    /// <summary>Drops the instance. A restart does so, unless the class has <see cref="OutlivesRestartAttribute"/>.</summary>
    internal static void DropInstance()
    {
        var dropped = instance;
        instance = null;
        (dropped as IDisposable)?.Dispose();
    }

    private static T Create()
    {
        if (!OutlivesRestart)
            GameSession.Join(DropInstance);
        return instance = new T();
    }
}
