namespace Brennik;

/// <summary>Ends the reference on a template together with the copy that carries this.</summary>
public sealed class PrefabReferenceHolder : Component
{
    private PrefabReference? prefabRef;

    public void SetPrefabReference(PrefabReference reference) => prefabRef = reference;

    protected override void OnDestroy() => prefabRef?.TryRelease(finalized: true);
}
