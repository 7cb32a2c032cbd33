using Brennik;

/// <summary>Enumerates the material instances of a model's renderers without allocating; those with filtered shaders are skipped.</summary>
internal ref struct ActorMaterials(List<ActorRender.RenderItem> items)
{
    private int nextItem;
    private ReadOnlySpan<Material> remaining;

    public Material Current { get; private set; } = null!;

    /// <summary>The renderer that <see cref="Current"/> belongs to.</summary>
    public readonly Renderer Renderer => items[nextItem - 1].renderer!;

    public readonly ActorMaterials GetEnumerator() => this;

    public bool MoveNext()
    {
        do
        {
            while (remaining.IsEmpty)
            {
                if (nextItem == items.Count)
                    return false;
                remaining = MaterialMgr.Instance.GetInstances(items[nextItem++].renderer);
            }

            Current = remaining[0];
            remaining = remaining[1..];
        }
        while (!MaterialMgr.Instance.MayChange(Current));
        return true;
    }
}
