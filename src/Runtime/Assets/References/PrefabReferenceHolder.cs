namespace Brennik;

/// <summary>Releases the reference on a prefab when the instance that has this component is destroyed.</summary>
public sealed class PrefabReferenceHolder : Component
{
    private PrefabReference? prefabRef;

    public void SetPrefabReference(PrefabReference reference) => prefabRef = reference;

    protected override void OnDestroy() => prefabRef?.TryRelease(finalized: true);
}
