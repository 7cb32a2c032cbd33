namespace Brennik;

/// <summary>A manager that is a component on a scene object of its own, which survives the loading of scenes.</summary>
public abstract class PersistentSingleton<T> : Behaviour where T : PersistentSingleton<T>
{
    private static T? instance;

    /// <summary>The manager; made when there is none.</summary>
    public static T Instance
    {
        get
        {
            if (instance == null)
            {
                var home = new GameObject(typeof(T).Name);
                home.KeepAcrossScenes();
                instance = home.AddComponent<T>();
            }
            return instance;
        }
    }

    /// <summary>Whether there is one; asking makes none.</summary>
    public static bool InstanceExisted => instance != null;

    protected override void OnDestroy()
    {
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    protected override void OnQuit() => DestroyNow(GameObject);
}
