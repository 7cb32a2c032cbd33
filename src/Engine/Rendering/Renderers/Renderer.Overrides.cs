namespace Engine;

// What several owners may override.
public abstract partial class Renderer
{
    /// <summary>
    /// The views that don't show the renderer, whatever <see cref="Enabled"/> says, which belongs to scripts. Each owner hides it from some.
    /// </summary>
    public static readonly Overridable<Renderer, Views> HiddenState = new ViewMerger();

    /// <summary>The materials. A <see cref="MaterialLayer"/> changes whatever lies below it.</summary>
    public static readonly Overridable<Renderer, Material[]> MaterialsState = new MaterialFolder();

    /// <summary>Each owner puts a renderer on some rendering layers or takes it off them, and leaves it on the others.</summary>
    public static readonly Overridable<Renderer, RenderingLayers> LayersState = new LayerMerger();

    /// <summary>The values over a renderer's own property block; null while there are none.</summary>
    internal static readonly Overridable<Renderer, PropertySheet?> BlockState = new BlockMerger();

    private sealed class ViewMerger() : Overridable<Renderer, Views>(static renderer => ref renderer.hiddenFrom, static renderer => renderer.UpdateSlot())
    {
        private protected override Views Combine(Renderer target, Entry entry)
        {
            var hidden = entry.Own.Value;
            foreach (var item in entry.Overrides)
                hidden |= item.Value;
            return hidden;
        }
    }

    private sealed class MaterialFolder()
        : Overridable<Renderer, Material[]>(static renderer => renderer.materials, static (renderer, value) => renderer.ApplyMaterials(value))
    {
        private protected override Material[] Combine(Renderer target, Entry entry)
        {
            var shown = entry.Own.Value;
            foreach (var item in entry.Overrides)
                shown = item is MaterialLayer layer ? layer.Change(shown) : item.Value;
            return shown;
        }

        private protected override void NoteReading(Renderer target, Entry entry)
        {
            // While it shows a look, scripts get materials that they may change for this renderer alone.
            if (target.ShowsLook)
                _ = target.Materials;
            foreach (var (shown, own) in target.LastingMaterials.Zip(entry.Own.Value))
                entry.NoteSubstitute(shown, own);
        }

        private protected override Material[] Meant(Renderer target, Material[] written)
        {
            if (OwnValue(target) is var own && own.AsSpan().SequenceEqual(written))
                return own;
            return Find(target) is { } entry ? Array.ConvertAll(written, entry.Meant) : [.. written];
        }
    }

    /// <summary>Merges rendering layers. Those that are overridden are noted in what the renderer shows.</summary>
    private sealed class LayerMerger()
        : Overridable<Renderer, RenderingLayers>(static renderer => ref renderer.renderingLayers, static renderer => renderer.UpdateSlot())
    {
        private protected override RenderingLayers Combine(Renderer target, Entry entry)
        {
            var (which, on) = entry.Own.Value;
            foreach (var item in entry.Overrides)
            {
                which |= item.Value.Which;
                on = (on & ~item.Value.Which) | item.Value.On;
            }
            return new RenderingLayers(which, on);
        }

        /// <summary>Who changes some other layers and writes the mask back doesn't mean the overridden ones.</summary>
        private protected override RenderingLayers Meant(Renderer target, RenderingLayers written)
        {
            var (overridden, shown) = target.renderingLayers;
            return ((written.On ^ shown) & overridden) == 0 ? new(Which: 0, (written.On & ~overridden) | (OwnValue(target).On & overridden)) : written;
        }
    }

    /// <summary>Merges property blocks name by name.</summary>
    private sealed class BlockMerger()
        : Overridable<Renderer, PropertySheet?>(static _ => null, static (renderer, merged) => renderer.ShowBlock(merged))
    {
        private protected override PropertySheet? Combine(Renderer target, Entry entry)
        {
            var merged = target.mergedBlock ??= new PropertySheet();
            merged.Clear();
            if (target.ownBlock is not null)
                merged.Add(target.ownBlock);
            foreach (var item in entry.Overrides)
                merged.Add(item.Value!);
            return merged;
        }
    }
}
