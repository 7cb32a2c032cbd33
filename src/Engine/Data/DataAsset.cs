namespace Engine;

/// <summary>
/// The base of assets that hold nothing but saved fields. <see cref="OnEnable"/> runs after loading, creating or copying,
/// when all fields are filled; a plain constructor call runs nothing.
/// </summary>
[ScriptType("Engine.DataAsset")]
public abstract class DataAsset : EngineObject
{
    private bool isEnabled;

    ~DataAsset()
    {
        // The asset is unreachable, but its disable callback must still run on the main thread.
        if (isEnabled)
            MainThread.Post(() => DestroyNow(this));
    }

    public static T Create<T>() where T : DataAsset => (T)Create(typeof(T));

    public static DataAsset Create(Type type) => ((DataAsset)Activator.CreateInstance(type)!).Enable();

    /// <summary>The asset as the text of a data file, for tools that make such files.</summary>
    public string ToText() => DataText.Write(SavedData.Write(this));

    /// <summary>The asset is loaded and complete.</summary>
    protected virtual void OnEnable()
    {
    }

    /// <summary>The asset is being unloaded or destroyed.</summary>
    protected virtual void OnDisable()
    {
    }

    protected sealed override void OnRelease()
    {
        if (!isEnabled)
            return;
        isEnabled = false;
        GC.SuppressFinalize(this);
        OnDisable();
    }

    private protected override EngineObject Duplicate(Transform? parent, bool keepWorldTransform)
    {
        var copy = (DataAsset)Activator.CreateInstance(GetType())!;
        copy.Name = Name;
        using var map = CloneMap.Take();
        SavedType.Of(GetType()).Copy(this, copy, map);
        return copy.Enable();
    }

    /// <summary>Takes on the values of another asset of its class, as if it had been loaded with them.</summary>
    internal void Reload(DataAsset fresh)
    {
        if (isEnabled)
            OnDisable();
        using var map = CloneMap.Take();
        SavedType.Of(GetType()).Copy(fresh, this, map);
        Enable();
    }

    /// <returns>The asset itself.</returns>
    internal DataAsset Enable()
    {
        isEnabled = true;
        try
        {
            OnEnable();
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
        return this;
    }
}
