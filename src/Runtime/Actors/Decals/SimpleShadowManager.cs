namespace Brennik;

/// <summary>Keeps one batch of blob shadows for each material. The batches survive scene loads.</summary>
public sealed class SimpleShadowManager : Singleton<SimpleShadowManager>, IDisposable
{
    private readonly Dictionary<Material, SimpleShadowMesh> shadowMeshs = [];

    /// <param name="shadow">It must have a material.</param>
    public ShadowID AddShadow(SimpleShadow shadow)
    {
        var material = shadow.ShadowMaterial!;
        if (!shadowMeshs.TryGetValue(material, out var batch) || batch == null)
        {
            var holder = new GameObject("ShadowMesh: " + material.Name);
            holder.KeepAcrossScenes();
            shadowMeshs[material] = batch = holder.AddComponent<SimpleShadowMesh>();
            batch.ShadowMaterial = material;
        }

        return new ShadowID(batch, batch.AddShadow(shadow));
    }

    public void RemoveShadow(ShadowID id)
    {
        if (id.IsValid)
            id.ShadowMesh!.RemoveShadow(id.Node!);
    }

    public void Dispose()
    {
        foreach (var batch in shadowMeshs.Values)
            EngineObject.DestroyNow(batch.OrNull()?.GameObject);
    }

    /// <summary>A shadow's entry in a batch.</summary>
    public record struct ShadowID(SimpleShadowMesh? ShadowMesh, LinkedListNode<SimpleShadow>? Node)
    {
        public readonly bool IsValid => ShadowMesh != null && Node is not null;

        public void Reset() => this = default;
    }
}
