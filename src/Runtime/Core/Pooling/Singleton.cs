namespace Brennik;

/// <summary>Makes the one instance of a manager class when it is first asked for. Main thread only.</summary>
public abstract class Singleton<T> where T : class, new()
{
    private static T? instance;

    [ScriptMember]
    public static T Instance => instance ??= new T();
}
