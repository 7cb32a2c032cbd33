/*
 * Keeps the terrain's patch and detail settings in one asset and, when it is enabled, looks up by
 * name each of the three shaders that is still unset, so that an assigned one stays.
 */
namespace SrpEngine;

/// <summary>Settings of the terrain and its details.</summary>
public sealed class TerrainSetting : DataAsset, ISetting
{
    public PatchSetting patch = new();
    public DetailSetting detail = new();

    [NotSaved]
    public bool isDirty;

    public void MarkDirty() => isDirty = true;

    protected override void OnEnable()
    {
        patch.shader = patch.shader.OrNull() ?? Shader.Find("SrpEngine/Terrain");
        patch.cullingShader = patch.cullingShader.OrNull() ?? ComputeShader.Find("SrpEngine/TerrainPatchCulling");
        detail.gpuSetting.cullingShader = detail.gpuSetting.cullingShader.OrNull() ?? ComputeShader.Find("SrpEngine/TerrainDetailCulling");
    }
}
