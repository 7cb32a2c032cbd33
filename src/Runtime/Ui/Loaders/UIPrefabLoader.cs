namespace Brennik;

/// <summary>The base of placeholders that instantiate a prefab below themselves when they are first enabled.</summary>
[ScriptType]
public abstract class UIPrefabLoader : Behaviour
{
    private GameObject? instance;

    /// <summary>It may be called in a later use of a pooled object, since there is one instance for all uses.</summary>
    [OutlivesUse] private Action<GameObject>? waitLoad;

    protected bool HasInstance => instance != null;

    /// <summary>Calls back with the instance as soon as it exists, which may be at once. Of several callbacks that wait, only the latest is called.</summary>
    [ScriptMember]
    public virtual void Wait(Action<GameObject> callback)
    {
        if (instance != null)
            callback(instance);
        else
            waitLoad = callback;
    }

    protected void CreateInstance(GameObject prefab)
    {
        var created = instance = Instantiate(prefab, Transform);
        var waiters = waitLoad;
        waitLoad = null;
        waiters.Raise(created);
    }
}
