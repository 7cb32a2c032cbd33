namespace Engine;

// What several owners may override.
public abstract partial class Renderer
{
    /// <summary>Hides a renderer without touching <see cref="Enabled"/>, which belongs to scripts.</summary>
    public static readonly Overridable<Renderer, bool> HiddenState =
        new(static renderer => renderer.forceOff, static (renderer, value) => renderer.Change(ref renderer.forceOff, value));

    /// <summary>
    /// Hides a renderer from the main view, by what that view doesn't show. Cameras with <see cref="CullingParameters.IsOtherView"/> see it.
    /// </summary>
    public static readonly Overridable<Renderer, bool> OutOfViewState =
        new(static renderer => renderer.isOutOfView, static (renderer, value) => renderer.Change(ref renderer.isOutOfView, value));

    public static readonly Overridable<Renderer, Material[]> MaterialsState =
        new(static renderer => renderer.materials, static (renderer, value) => renderer.ApplyMaterials(value));

    public static readonly Overridable<Renderer, int> SortingOrderState =
        new(static renderer => renderer.sortingOrder, static (renderer, value) => renderer.Change(ref renderer.sortingOrder, value));

    public static readonly Overridable<Renderer, ShadowCasting> ShadowCastingState =
        new(static renderer => renderer.shadowCasting, static (renderer, value) => renderer.Change(ref renderer.shadowCasting, value));

    public static readonly Overridable<Renderer, int> LightmapIndexState =
        new(static renderer => renderer.lightmapIndex, static (renderer, value) => renderer.Change(ref renderer.lightmapIndex, value));

    public static readonly Overridable<Renderer, System.Numerics.Vector4> LightmapScaleOffsetState = new(
        static renderer => renderer.lightmapScaleOffset, static (renderer, value) => renderer.Change(ref renderer.lightmapScaleOffset, value));

    /// <summary>Each owner puts a renderer on some rendering layers or takes it off them, and leaves it on the others.</summary>
    public static readonly Overridable<Renderer, RenderingLayers> LayersState = new LayerMerger();

    /// <summary>The values over a renderer's own property block; null while there are none.</summary>
    internal static readonly Overridable<Renderer, PropertySheet?> BlockState = new BlockMerger();

    /// <summary>Merges rendering layers. Those that are overridden are noted in what the renderer shows.</summary>
    private sealed class LayerMerger() : Overridable<Renderer, RenderingLayers>(
        static renderer => renderer.renderingLayers, static (renderer, value) => renderer.Change(ref renderer.renderingLayers, value))
    {
        private protected override RenderingLayers Combine(
            Renderer target, RenderingLayers ownValue, ReadOnlySpan<Override<Renderer, RenderingLayers>> overrides)
        {
            var (which, on) = ownValue;
            foreach (var item in overrides)
            {
                which |= item.Value.Which;
                on = (on & ~item.Value.Which) | item.Value.On;
            }
            return new RenderingLayers(which, on);
        }
    }

    /// <summary>Merges property blocks name by name.</summary>
    private sealed class BlockMerger()
        : Overridable<Renderer, PropertySheet?>(static _ => null, static (renderer, merged) => renderer.ShowBlock(merged))
    {
        private protected override PropertySheet? Combine(
            Renderer target, PropertySheet? ownValue, ReadOnlySpan<Override<Renderer, PropertySheet?>> overrides)
        {
            var merged = target.mergedBlock ??= new PropertySheet();
            merged.Clear();
            if (target.ownBlock is not null)
                merged.Add(target.ownBlock);
            foreach (var item in overrides)
                merged.Add(item.Value!);
            return merged;
        }
    }
}
