using System.Diagnostics.CodeAnalysis;
using Brennik;

// The choice of shared materials, and changes to the renderers' own instances.
public sealed partial class ActorRender
{
    private readonly Dictionary<Renderer, Texture?> mainDir = [];
    private int materialQuality = ChangeSkin.MATERIAL_QUALITY_PBR;
    private Material? overrideMaterial;
    private bool isLerpProbe;
    private bool hasInstancingOrder;

    [ScriptMember]
    public int GetMaterialQuality() => materialQuality;

    /// <summary>0 selects the normal materials, 1 those for the UI; 2 and 3 leave the materials as they are.</summary>
    [ScriptMember]
    public void SetMaterialQuality(int quality)
    {
        if (quality is < ChangeSkin.MATERIAL_QUALITY_PBR or > ChangeSkin.MATERIAL_QUALITY_LOW || quality == materialQuality)
            return;
        materialQuality = quality;
        UpdateMaterials();
    }

    /// <summary>Draws every renderer with one material; null returns to the materials of the quality.</summary>
    [ScriptMember]
    public void SetRenderOverrideMaterial(Material? material)
    {
        if (ReferenceEquals(material, overrideMaterial))
            return;
        overrideMaterial = material;
        UpdateMaterials();
    }

    /// <summary>Replaces the materials that a renderer gets at the next change of quality or override.</summary>
    [ScriptMember]
    public void UpdateRender(Renderer? rd, Material? material, Material? ui)
    {
        if (rd == null)
            return;
        for (var i = 0; i < renderList.Count; i++)
        {
            if (renderList[i].renderer == rd)
                renderList[i] = renderList[i] with { normalMatrial = material, uiMatrial = ui };
        }
    }

    [ScriptMember]
    public void SetMaterialKeyword([AllowNull] string keyword, bool isEnable)
    {
        if (string.IsNullOrEmpty(keyword))
            return;
        foreach (var material in new ActorMaterials(renderList))
            material.SetKeyword(keyword, isEnable);
    }

    [ScriptMember]
    public void SetIsLerpProbe(bool isLerpProbe, bool isForce = false)
    {
        if (!isForce && this.isLerpProbe == isLerpProbe)
            return;
        this.isLerpProbe = isLerpProbe;
        SetMaterialKeyword("_PROBE_BLEND", isLerpProbe);
    }

    [ScriptMember]
    public void SetMainTexture(Texture? texture)
    {
        var materials = new ActorMaterials(renderList);
        while (materials.MoveNext())
        {
            mainDir.TryAdd(materials.Renderer, materials.Current.MainTexture);
            materials.Current.MainTexture = texture;
        }
    }

    /// <summary>Gives the first material of each renderer back the texture that it had before <see cref="SetMainTexture"/>.</summary>
    [ScriptMember]
    public void ResetMainTexture()
    {
        foreach (var (renderer, texture) in mainDir)
        {
            if (MaterialMgr.Instance.GetInstances(renderer) is [var first, ..] && first != null)
                first.MainTexture = texture;
        }

        mainDir.Clear();
    }

    /// <summary>Ignored; scripts still call it. Dyeing is done by <see cref="ChangeSkin.ChangePartColor"/>.</summary>
    [ScriptMember]
    public void SetDyeingColor(bool isDyeing, Color color, string json = "")
    {
    }

    private void UpdateMaterials()
    {
        foreach (var item in renderList)
        {
            if (item.renderer == null)
                continue;
            if (overrideMaterial != null)
                MaterialMgr.Instance.SetSharedMaterials(item.renderer, [overrideMaterial]);
            else if (materialQuality == ChangeSkin.MATERIAL_QUALITY_PBR)
                UseMaterial(item.renderer, item.normalMatrial);
            else if (materialQuality == ChangeSkin.MATERIAL_QUALITY_UI)
                UseMaterial(item.renderer, item.uiMatrial);
        }

        ForgetPostEffect();
        if (overrideMaterial == null)
            ShowNewestLook();
    }

    private void UseMaterial(Renderer renderer, Material? material)
    {
        if (material != null)
            TryInstancing(material);
        MaterialMgr.Instance.SetSharedMaterials(renderer, [material!]);
    }

    private void TryInstancing(Material material)
    {
        if (!SceneOptimizeMgr.GetIsEnableGPUInstancing())
        {
            material.EnableInstancing = false;
        }
        else if (material.EnableInstancing && !hasInstancingOrder)
        {
            hasInstancingOrder = true;
            GPUInstancingOrderGroup.RefreshRenderOrder(GameObject, GetMeshRenderers());
        }
    }
}
