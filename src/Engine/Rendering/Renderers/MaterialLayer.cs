using System.Runtime.InteropServices;

namespace Engine;

/// <summary>One owner's change to the materials of a renderer. It applies to whatever lies below, also when scripts give the renderer others.</summary>
/// <param name="change">
/// Returns what to show for a material in a slot: the same one, another one, or a <see cref="Material.StandInFor">stand-in</see>, which ends
/// with the layer. Empty slots stay empty.
/// </param>
/// <param name="rank">Those of a higher rank change what this one shows.</param>
/// <param name="onWritten">Called when scripts set a property of a material that has a stand-in.</param>
public sealed class MaterialLayer(Func<Material, int, Material> change, MaterialRank rank, Action<Material, int>? onWritten = null) : Override<Renderer, Material[]>(Renderer.MaterialsState, (int)rank)
{
    private readonly List<Material> standIns = [];
    private Material[] below = [];
    private Material[] shown = [];

    /// <summary>The stand-ins that it shows.</summary>
    public ReadOnlySpan<Material> StandIns => CollectionsMarshal.AsSpan(standIns);

    /// <summary>Begins to change the materials of a renderer. A hold on another one ends.</summary>
    public void Set(Renderer target) => Set(target, []);

    /// <summary>Makes all changes anew.</summary>
    public void Remake()
    {
        below = [];
        if (IsSet)
            Renderer.MaterialsState.Refresh(Target);
    }

    /// <summary>Whether a material lies right below it.</summary>
    public bool Changes(Material material) => below.AsSpan().Contains(material);

    internal Material[] Change(Material[] materials)
    {
        // Particles and trails without a material are drawn with one all the same.
        if (Target is EffectRenderer effect && Array.TrueForAll(materials, static material => material == null))
            materials = [effect.FallbackMaterial];
        if (materials.AsSpan().SequenceEqual(below))
            return shown;
        Discard();
        below = [.. materials];
        shown = new Material[materials.Length];
        for (var slot = 0; slot < shown.Length; slot++)
        {
            var material = materials[slot];
            shown[slot] = material != null ? change(material, slot) : material!;
            if (ReferenceEquals(shown[slot], material) || !shown[slot].IsStandIn)
                continue;
            standIns.Add(shown[slot]);
            shown[slot].Below.Written += onWritten;
        }
        return shown;
    }

    private protected override void OnEnded()
    {
        Discard();
        below = shown = [];
    }

    private void Discard()
    {
        foreach (var standIn in standIns)
        {
            standIn.Below.Written -= onWritten;
            EngineObject.Destroy(standIn);
        }
        standIns.Clear();
    }
}
