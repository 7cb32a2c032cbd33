namespace Brennik;

/// <summary>Instantiates a prefab that the screen refers to directly, when it is first enabled.</summary>
public sealed class UIPrefabLoaderSync : UIPrefabLoader
{
    [Saved] private GameObject? prefab;

    protected override void OnEnable()
    {
        if (HasInstance)
            return;
        if (prefab != null)
            CreateInstance(prefab);
        else
            Log.Error($"The prefab loader '{Name}' has no prefab.", this);
    }
}
