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
}
