using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The renderers and lights that a camera sees. Valid until the render call of that camera ends.</summary>
public sealed partial class CullingResults
{
    private readonly List<VisibleLight> lights = [];
    private readonly List<ReflectionProbe> probes = [];
    private int[] slots = [];
    private int[] generations = [];
    private int[] lightIndexMap = [];

    public CullingParameters Parameters { get; private set; }

    /// <summary>Directional lights first, then the others by distance.</summary>
    public ReadOnlySpan<VisibleLight> VisibleLights => CollectionsMarshal.AsSpan(lights);

    public ReadOnlySpan<ReflectionProbe> VisibleReflectionProbes => CollectionsMarshal.AsSpan(probes);

    public int VisibleCount { get; private set; }

    /// <summary>Maps each visible light to its index in the shader light arrays; −1 excludes it from per-object light lists.</summary>
    public Span<int> LightIndexMap
    {
        get
        {
            lightsAreAssigned = false;
            return lightIndexMap.AsSpan(0, lights.Count);
        }
    }

    /// <summary>The layer bits of all renderers, as this view sees them.</summary>
    internal uint[] LayerBits => Parameters.IsOtherView ? RendererTable.OtherViewLayerBits : RendererTable.LayerBits;

    internal ReadOnlySpan<int> Slots => slots.AsSpan(0, VisibleCount);

    internal bool IsStale(int index) => generations[index] != RendererTable.Rows[slots[index]].Generation;

    /// <summary>False if no renderer casts a shadow for this visible light, or if shadow casters weren't culled.</summary>
    public bool HasShadowCasters(int lightIndex)
    {
        if ((Parameters.Options & CullingOptions.ShadowCasters) == 0 || lights[lightIndex].Light is not { Shadows: not LightShadows.None } light)
            return false;
        for (var slot = 0; slot < RendererTable.Count; slot++)
        {
            if (RendererTable.CastsShadow(slot, light.RenderingLayerMask) && (LayerBits[slot] & Parameters.CullingMask) != 0)
                return true;
        }
        return false;
    }

    internal void Find(in CullingParameters parameters)
    {
        FindRenderers(parameters);
        FindLights();
        ClearProbes();
        if ((parameters.Options & CullingOptions.ReflectionProbes) != 0)
            ReflectionProbe.FindVisible(parameters.Planes, probes);
    }

    /// <summary>Culls the shadow casters for a light's view.</summary>
    internal void FindCasters(in CullingParameters parameters, uint renderingLayers)
    {
        FindRenderers(parameters);
        var kept = 0;
        for (var i = 0; i < VisibleCount; i++)
        {
            var slot = slots[i];
            if (!RendererTable.CastsShadow(slot, renderingLayers))
                continue;
            slots[kept] = slot;
            generations[kept++] = generations[i];
        }
        VisibleCount = kept;
    }

    internal void FindRenderers(in CullingParameters parameters)
    {
        Parameters = parameters;
        RendererTable.Refresh();
        if (slots.Length < RendererTable.Count)
        {
            slots = new int[RendererTable.Count];
            generations = new int[RendererTable.Count];
        }
        VisibleCount = FrustumCuller.Find(parameters.Planes, parameters.CullingMask, LayerBits, slots);
        for (var i = 0; i < VisibleCount; i++)
            generations[i] = RendererTable.Rows[slots[i]].Generation;
    }

    private void FindLights()
    {
        lights.Clear();
        LightTable.FindVisible(Parameters, lights);
        if (lightIndexMap.Length < lights.Count)
            lightIndexMap = new int[Math.Max(lights.Count, 32)];
        for (var i = 0; i < lights.Count; i++)
            lightIndexMap[i] = i;
        lightsAreAssigned = false;
    }
}
