namespace SrpEngine.LOD;

/// <summary>The shader property ids of LodCulling.compute.</summary>
public static class LODCullingShaderID
{
    public static readonly int CullingObjectDataArraySize = Shader.Id("_CullingObjectDataArraySize");
    public static readonly int LodParams = Shader.Id("_LodParams");
    public static readonly int CullingObjectDataArray = Shader.Id("_CullingObjectDataArray");
    public static readonly int VisibleObjectDataList = Shader.Id("_VisibleObjectDataList");
    public static readonly int ShadowLayers = Shader.Id("_LodShadowLayers");
    public static readonly int ShadowDistance = Shader.Id("_LodShadowDistance");
}
