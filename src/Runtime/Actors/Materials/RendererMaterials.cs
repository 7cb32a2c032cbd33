namespace Brennik;

/// <summary>
/// The shared materials that a renderer had, and the instances made for it. Only instances made here are ever changed or destroyed:
/// a material that somebody else has put on the renderer may be an asset, so it is instantiated in turn.
/// </summary>
internal sealed class RendererMaterials(Renderer renderer)
{
    private Material[] instances = [];

    public Material[] Shared { get; } = [.. Renderer.MaterialsState.OwnValue(renderer)];

    public ReadOnlySpan<Material> GetInstances()
    {
        if (!Renderer.MaterialsState.OwnValue(renderer).AsSpan().SequenceEqual(instances))
            Instantiate();
        return instances;
    }

    public void RestoreKeywordsAndQueues()
    {
        var current = GetInstances();
        for (var slot = 0; slot < Math.Min(current.Length, Shared.Length); slot++)
        {
            if (current[slot] == null || Shared[slot] == null)
                continue;
            current[slot].RenderQueue = Shared[slot].RenderQueue;
            current[slot].EnabledKeywords = Shared[slot].EnabledKeywords;
        }
    }

    public void DestroyInstances(ReadOnlySpan<Material> keep)
    {
        foreach (var instance in instances)
        {
            if (instance != null && !keep.Contains(instance))
                EngineObject.Destroy(instance);
        }
    }

    private void Instantiate()
    {
        Material[] materials = [.. Renderer.MaterialsState.OwnValue(renderer)];
        for (var slot = 0; slot < materials.Length; slot++)
        {
            if (materials[slot] != null && !instances.Contains(materials[slot]))
                materials[slot] = renderer.CreateInstance(materials[slot]);
        }

        DestroyInstances(keep: materials);
        instances = materials;
        renderer.SharedMaterials = materials;
    }
}
