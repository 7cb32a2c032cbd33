using System.Collections;

namespace Brennik;

/// <summary>Loads a prefab from its bundle when it is enabled, and instantiates it. After a failure the next enabling tries again.</summary>
[ScriptType]
public sealed class UIPrefabLoaderAsync : UIPrefabLoader
{
    private Routine? loading;

    /// <summary>Holds a reference on the prefab's bundle for as long as the instance may need it.</summary>
    private WaitLoadObject? load;

    [Saved("prefab"), ScriptMember]
    public AssetID Prefab
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            loading?.Stop();
            if (IsAttached && IsActiveAndEnabled)
                StartLoad();
        }
    }

    protected override void OnEnable() => StartLoad();

    protected override void OnDestroy() => ReleaseBundle();

    /// <summary>A loader that a script has just added has no prefab yet, and waits for it.</summary>
    private void StartLoad()
    {
        if (!HasInstance && !Prefab.IsEmpty && loading is not { IsDone: false })
            loading = StartRoutine(Load());
    }

    private IEnumerator Load()
    {
        var started = AssetManager.LoadObject(Prefab, typeof(GameObject));
        ReleaseBundle();
        load = started;
        yield return started;
        if (started.GetObject<GameObject>() is { } prefab)
        {
            CreateInstance(prefab);
            yield break;
        }
        ReleaseBundle();
        Log.Error($"The prefab loader '{Name}' can't load {Prefab}: {started.Error ?? "the bundle has no such prefab."}", this);
    }

    private void ReleaseBundle()
    {
        load?.ReleaseBundle();
        load = null;
    }
}
