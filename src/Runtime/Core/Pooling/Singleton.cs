namespace Brennik;

/// <summary>A lazily created singleton. Main thread only.</summary>
public abstract class Singleton<T> where T : class, new()
{
    private static T? instance;

    [ScriptMember]
    public static T Instance => instance ??= new T();
}
