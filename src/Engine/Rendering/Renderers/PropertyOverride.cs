namespace Engine;

/// <summary>
/// One owner's material properties for a renderer, over the renderer's own <see cref="Renderer.SetPropertyBlock">block</see>. Those of
/// several owners merge by name; where two set the same one, the newest shows.
/// </summary>
public sealed class PropertyOverride
{
    private readonly PropertySheet values = new();
    private readonly Override<Renderer, PropertySheet?> layer = new(Renderer.BlockState);

    /// <summary>Puts the values on a renderer in place of this owner's earlier ones. They are copied.</summary>
    public void Set(Renderer target, PropertyBlock block)
    {
        values.CopyFrom(block.Values);
        // The same sheet, with other values.
        layer.Renew();
        layer.Set(target, values);
    }

    /// <summary>Takes them off again. May be called at any time and any number of times.</summary>
    public void Clear() => layer.Clear();
}
