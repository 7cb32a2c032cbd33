using System.Reflection;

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

    /// <summary>
    /// Takes the place of another asset of its class, which was just read and isn't used by anyone. What the class has derived from its old
    /// values goes with them: all fields are taken over, not only the saved ones.
    /// </summary>
    internal void Become(DataAsset fresh)
    {
        if (isEnabled)
            OnDisable();
        for (var type = GetType(); type != typeof(DataAsset); type = type.BaseType!)
        {
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                field.SetValue(this, field.GetValue(fresh));
        }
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
