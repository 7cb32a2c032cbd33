namespace Brennik;

/// <summary>A manager that is a component on a game object of its own, which survives the loading of scenes.</summary>
public abstract class PersistentSingleton<T> : Behaviour where T : PersistentSingleton<T>
{
    private static T? instance;

    /// <summary>The manager; created on demand.</summary>
    public static T Instance
    {
        get
        {
            if (instance == null)
            {
                var host = new GameObject(typeof(T).Name);
                host.KeepAcrossScenes();
                instance = host.AddComponent<T>();
            }
            return instance;
        }
    }

    /// <summary>Whether there is one; asking doesn't create it.</summary>
    public static bool InstanceExisted => instance != null;

    protected override void OnDestroy()
    {
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    protected override void OnQuit() => DestroyNow(GameObject);
}
