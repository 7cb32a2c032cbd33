using System.Numerics;

namespace Engine;

/// <summary>Sets the globals and keywords that vary between the batches of a draw list: lightmap, light probe and reflection probe.</summary>
internal sealed class ObjectBindings
{
    private static readonly int ReflectionsKeyword = KeywordSet.Id("_REFLECTIONS");
    private static readonly int LightmapKeyword = KeywordSet.Id("LIGHTMAP_ON");
    private static readonly int DayNightKeyword = KeywordSet.Id("LIGHTMAP_DAY_NIGHT");
    private static readonly int ShadowMaskKeyword = KeywordSet.Id("SHADOWS_SHADOWMASK");
    private static readonly int NoLightsKeyword = KeywordSet.Id("NO_OBJECT_LIGHTS");
    private static readonly int GradientAmbientKeyword = KeywordSet.Id("GRADIENT_AMBIENT");

    private ObjectData wanted;
    private bool hasReflectionProbes;
    private bool hasLightProbes;
    private Lightmap? boundLightmap;
    private ReflectionProbe? boundReflectionProbe;
    private bool isLightProbeBound;

    public static void SetLightProbe(in SphericalHarmonics probe)
    {
        Span<Vector4> vectors = stackalloc Vector4[SphericalHarmonics.VectorCount];
        probe.Write(vectors);
        Shader.SetGlobalVectorArray(PerObjectProperties.LightProbe, vectors);
    }

    /// <summary>Binds a probe's cubemap; null binds the scene's default reflection.</summary>
    public static void SetReflection(ReflectionProbe? probe)
    {
        var (cubemap, decode) = probe != null
            ? (probe.Texture, probe.HdrDecode)
            : (SceneEnvironment.DefaultReflection, new Vector4(SceneEnvironment.ReflectionIntensity, 1f, 0f, 0f));
        var ids = PerObjectProperties.Reflections[0];
        Shader.SetGlobalTexture(ids.Cube, cubemap);
        Shader.SetGlobalVector(ids.Decode, cubemap != null ? decode : Vector4.Zero);
        Shader.SetGlobalVector(ids.BoxMin, Vector4.UnitW);
    }

    /// <summary>Gives draws that bind a lightmap by hand, without decode values, those of the first lightmap.</summary>
    public static void SetDefaultLightmapDecode() => SetLightmapDecode(LightmapTable.Find(0)?.Range ?? Lightmap.DefaultRange);

    public void Begin(CullingResults results, ObjectData objectData)
    {
        wanted = objectData;
        hasLightProbes = Wants(ObjectData.LightProbe) && LightProbeGrid.Any;
        hasReflectionProbes = Wants(ObjectData.ReflectionProbes) && results.AssignProbes();
        if (Wants(ObjectData.ReflectionProbes))
            SelectReflections(null);
    }

    /// <summary>Whether two renderers need the same bindings and winding order, and so can share a batch.</summary>
    public bool AreEqual(int slot, int otherSlot)
    {
        ref readonly var row = ref RendererTable.Rows[slot];
        ref readonly var other = ref RendererTable.Rows[otherSlot];
        return row.IsMirrored == other.IsMirrored && row.Lightmap == other.Lightmap
            && (!hasReflectionProbes || ReferenceEquals(row.Probe, other.Probe))
            && (!hasLightProbes || (GridOf(slot) == null && GridOf(otherSlot) == null));
    }

    /// <param name="slot">The first renderer of the batch.</param>
    /// <param name="hasLights">Whether any instance has per-object lights; without them a variant without the light loop is drawn.</param>
    /// <param name="block">The property block of the first renderer, or null.</param>
    public void Bind(int slot, bool hasLights, PropertySheet? block)
    {
        if (wanted != ObjectData.None)
        {
            ShaderValues.GlobalKeywords.Set(NoLightsKeyword, !hasLights);
            BindLightmap(Wants(ObjectData.Lightmaps) ? LightmapTable.Find(RendererTable.Rows[slot].Lightmap) : null);
        }
        if (hasReflectionProbes)
            BindReflectionProbe(RendererTable.Rows[slot].Probe);
        if (hasLightProbes)
            BindLightProbe(GridOf(slot), RendererTable.Center(slot));
        var hasOwnProbe = isLightProbeBound || block?.IndexOf(PerObjectProperties.LightProbe) >= 0;
        ShaderValues.GlobalKeywords.Set(GradientAmbientKeyword, !hasOwnProbe && SceneEnvironment.AmbientMode != AmbientMode.Custom);
    }

    /// <summary>Restores the scene-wide values for the draws that follow the list.</summary>
    public void End()
    {
        ShaderValues.GlobalKeywords.Set(NoLightsKeyword, false);
        ShaderValues.GlobalKeywords.Set(GradientAmbientKeyword, false);
        BindLightmap(null);
        BindReflectionProbe(null);
        BindLightProbe(null, default);
    }

    private static void SetLightmapDecode(float range) => Shader.SetGlobalVector(PerObjectProperties.LightmapDecode, new Vector4(range, 1f, 0f, 0f));

    private static LightProbeGrid? GridOf(int slot) =>
        RendererTable.Rows[slot].UsesLightProbes && !RendererTable.IsLightmapped(slot) ? LightProbeGrid.Containing(RendererTable.Center(slot)) : null;

    private bool Wants(ObjectData data) => (wanted & data) != 0;

    private void BindLightmap(Lightmap? lightmap)
    {
        if (lightmap == boundLightmap)
            return;
        boundLightmap = lightmap;
        var keywords = ShaderValues.GlobalKeywords;
        keywords.Set(LightmapKeyword, lightmap is not null);
        keywords.Set(DayNightKeyword, lightmap is { IsDayNightAtlas: true });
        keywords.Set(ShadowMaskKeyword, Wants(ObjectData.ShadowMask) && lightmap?.ShadowMask != null);
        Shader.SetGlobalTexture(PerObjectProperties.Lightmap, lightmap?.Color);
        Shader.SetGlobalTexture(PerObjectProperties.ShadowMask, lightmap?.ShadowMask);
        if (lightmap is null)
            SetDefaultLightmapDecode();
        else
            SetLightmapDecode(lightmap.Range);
    }

    private void BindReflectionProbe(ReflectionProbe? probe)
    {
        if (ReferenceEquals(probe, boundReflectionProbe))
            return;
        boundReflectionProbe = probe;
        SelectReflections(probe);
        SetReflection(probe);
    }

    /// <summary>The variant that samples a cubemap costs more, so it draws only those that have one.</summary>
    private static void SelectReflections(ReflectionProbe? probe) =>
        ShaderValues.GlobalKeywords.Set(ReflectionsKeyword, probe != null || SceneEnvironment.DefaultReflection != null);

    private void BindLightProbe(LightProbeGrid? grid, Vector3 position)
    {
        if (grid != null)
            SetLightProbe(grid.Sample(position));
        else if (isLightProbeBound)
            SetLightProbe(SceneEnvironment.AmbientProbe);
        isLightProbeBound = grid != null;
    }
}
