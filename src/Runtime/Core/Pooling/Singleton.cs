namespace Brennik;

/// <summary>A lazily created singleton. Main thread only.</summary>
public class Singleton<T> where T : class, new()
{
    private static T? instance;

    /// <summary>Scripts can construct the accessor class itself; that doesn't touch <see cref="Instance"/>.</summary>
    [ScriptMember]
    public Singleton()
    {
    }

    [ScriptMember]
    public static T Instance => instance ??= new T();

    /// <summary>Drops the instance, for tests of state that deliberately survives a restart.</summary>
    internal static void DropInstance() => instance = null;
}
