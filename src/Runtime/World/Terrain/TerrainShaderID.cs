/*
 * Turns the names of shader properties into integer ids, so that code that binds values passes an
 * int instead of a string. The fields are static readonly and filled by Shader.Id no later than
 * the first use of one of them; the class has no methods and no state that changes. An id belongs
 * to the string, not to the field: a field can be renamed with its C# uses alone, while a string
 * has to change together with the declarations in the shaders and kernels.
 */
namespace SrpEngine.Terrain;

/// <summary>The property ids of the terrain's shaders and kernels.</summary>
public static class TerrainShaderID
{
    /// <summary>
    /// Readonly instead of const, because the value comes from a call at run time. An id therefore
    /// can't serve as a case label or an attribute argument.
    /// </summary>
    public static readonly int DebugInfo = Shader.Id("terrain_DebugInfo");
    public static readonly int CameraPos = Shader.Id("terrain_CameraPos");
    public static readonly int ObjectToWorldArray = Shader.Id("terrain_ObjectToWorldArray");
    /// <summary>
    /// A name of its own beside terrain_ObjectToWorldArray, so binding one of the two leaves the
    /// other unset.
    /// </summary>
    public static readonly int ObjectToWorldRWTex = Shader.Id("terrain_ObjectToWorldRWTex");
    public static readonly int ObjectToWorldArraySize = Shader.Id("terrain_ObjectToWorldArraySize");
    public static readonly int ObjectToWorldIndicesRWTex = Shader.Id("terrain_ObjectToWorldIndicesRWTex");
    public static readonly int ObjectToWorldIndexOffset = Shader.Id("terrain_ObjectToWorldIndexOffset");
    public static readonly int BufferWithArgs = Shader.Id("terrain_BufferWithArgs");
    public static readonly int TouchCount = Shader.Id("terrainEffect_TouchCount");
    /// <summary>
    /// The field is singular but the shader's name is plural, so search the shaders for the string.
    /// </summary>
    public static readonly int TouchPosition = Shader.Id("terrainEffect_TouchPositions");
    public static readonly int PatchUseBakeInfo = Shader.Id("terrain_PatchUseBakeInfo");
    public static readonly int PatchBakeInfoArray = Shader.Id("terrain_PatchBakeInfoArray");
    public static readonly int PatchsPosOSArraySize = Shader.Id("terrain_PatchsPosOSArraySize");
    public static readonly int PatchsLodLevelRWTex = Shader.Id("terrain_PatchsLodLevelRWTex");
    public static readonly int PatchBatchCount = Shader.Id("terrain_PatchBatchCount");
    public static readonly int PatchMaxLodCount = Shader.Id("terrain_PatchMaxLodCount");
    public static readonly int PatchLodSettingArray = Shader.Id("terrain_PatchLodSettingArray");
    public static readonly int PatchIdsRWTex = Shader.Id("terrain_PatchIdsRWTex");
    public static readonly int PatchIdOffset = Shader.Id("terrain_PatchIdOffset");
    public static readonly int TerrainPos = Shader.Id("terrain_TerrainPos");
    public static readonly int TerrainSize = Shader.Id("terrain_TerrainSize");
    public static readonly int PatchSize = Shader.Id("terrain_PatchSize");
    public static readonly int HeightmapResoulution = Shader.Id("terrain_HeightmapResoulution");
    public static readonly int Heights = Shader.Id("terrain_Heights");
    public static readonly int HeightmapTexture = Shader.Id("terrain_HeightmapTexture");
    /// <summary>
    /// The shader learns from the keyword TerrainKeyword.Normalmap whether this texture exists, so
    /// keep the keyword and the binding in step.
    /// </summary>
    public static readonly int NormalmapTexture = Shader.Id("terrain_NormalmapTexture");
    public static readonly int PatchMatrix = Shader.Id("_PatchMatrix");
    /// <summary>
    /// This name and the next two lack the terrain_ prefix, so a search by prefix misses them. They
    /// are also separate from terrain_PatchsLodLevelRWTex and terrain_PatchIdsRWTex: a value set
    /// under those names doesn't arrive here.
    /// </summary>
    public static readonly int PatchsPosOSArrayPerDraw = Shader.Id("PatchsPosOSArrayPerDraw");
    public static readonly int PatchsLodLevelArrayPerDraw = Shader.Id("PatchsLodLevelArrayPerDraw");
    public static readonly int PatchIdsPerDraw = Shader.Id("PatchIdsPerDraw");
    public static readonly int DetailCulling = Shader.Id("terrain_DetailCulling");
    public static readonly int DetailOffset = Shader.Id("terrain_DetailOffset");
    public static readonly int DetailLodParams = Shader.Id("terrain_DetailLodParams");
    public static readonly int DetailMulDensity = Shader.Id("terrain_DtailMulDensity");
    public static readonly int DetailOwnTilesBornIndices = Shader.Id("terrain_DetailOwnTilesBornIndices");
    public static readonly int DetailOwnTilesPositions = Shader.Id("terrain_DetailOwnTilesPositions");
    public static readonly int DetailOwnTilesCounters = Shader.Id("terrain_DetailOwnTilesCounters");
    public static readonly int DetailLodVisibleCounters = Shader.Id("terrain_DetailLodVisibleCounters");
    public static readonly int DetailBoundsExtents = Shader.Id("terrain_DetailBoundsExtents");
    /// <summary>
    /// The shader's name has no "Max" here, unlike terrain_PatchMaxLodCount for the patches.
    /// </summary>
    public static readonly int DetailMaxLodCount = Shader.Id("terrain_DetailLodCount");
    public static readonly int DetailBatchCount = Shader.Id("terrain_DetailBatchCount");
    public static readonly int DetailOwnTilesCountersSize = Shader.Id("terrain_DetailOwnTilesCountersSize");
    public static readonly int DetailDebugCounter = Shader.Id("terrain_DetailDebugCounter");
    public static readonly int DetailGroups = Shader.Id("terrain_DetailGroups");
    public static readonly int SplatControl = Shader.Id("terrain_SplatControl");
    /// <summary>
    /// Optional like the normal map: TerrainKeyword.SplatIds tells the shader whether it is there.
    /// </summary>
    public static readonly int SplatID = Shader.Id("terrain_SplatID");
    public static readonly int Transition = Shader.Id("terrain_Transition");
    public static readonly int SplatTexture2DArray = Shader.Id("terrain_SplatTexture2DArray");
    /// <summary>
    /// This array and the mask array below have keywords of their own, SplatNormalMaps and
    /// SplatMaskMaps, so either can be missing without the other.
    /// </summary>
    public static readonly int NormalMap2DArray = Shader.Id("terrain_NormalMap2DArray");
    public static readonly int MaskMap2DArray = Shader.Id("terrain_MaskMap2DArray");
    public static readonly int TerrainSplatInfoArray = Shader.Id("terrain_TerrainSplatInfoArray");
    public static readonly int MaskTexture = Shader.Id("terrain_MaskTexture");
    /// <summary>
    /// Written with a small c, unlike terrain_CausticsTexture. Shader names are case-sensitive, so
    /// the case is part of the name.
    /// </summary>
    public static readonly int CausticsFlow = Shader.Id("terrain_causticsFlow");
    public static readonly int CausticsFlowArray = Shader.Id("terrain_causticsFlowArray");
    public static readonly int CausticsTexture = Shader.Id("terrain_CausticsTexture");
    public static readonly int LightMapCpuST = Shader.Id("_LightMapCpuST");
    public static readonly int EnableCpuTerrain = Shader.Id("_EnableCpuTerrain");

    /// <summary>The first instance of a culling dispatch, where one dispatch can't take them all.</summary>
    internal static readonly int DetailFirstInstance = Shader.Id("terrain_DetailFirstInstance");
}
