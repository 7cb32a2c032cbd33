using System.Reflection;

namespace Brennik;

/// <summary>A lazily created singleton of the running game. Main thread only.</summary>
public class Singleton<T> where T : class, new()
{
    private static readonly bool OutlivesRestart = typeof(T).IsDefined(typeof(OutlivesRestartAttribute), inherit: true);

    /// <summary>The properties that the next game's instance takes over.</summary>
    private static readonly PropertyInfo[] Settings = [.. typeof(T).GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
        .Where(static property => property.IsDefined(typeof(OutlivesRestartAttribute)))];

    private static T? instance;

    private static object?[]? lastSettings;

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
        if (dropped is not null)
            lastSettings = Array.ConvertAll(Settings, property => property.GetValue(dropped));
        instance = null;
        (dropped as IDisposable)?.Dispose();
    }

    private static T Create()
    {
        if (!OutlivesRestart)
            GameSession.Join(DropInstance);
        instance = new T();
        for (var i = 0; i < lastSettings?.Length; i++)
            Settings[i].SetValue(instance, lastSettings[i]);
        return instance;
    }
}
