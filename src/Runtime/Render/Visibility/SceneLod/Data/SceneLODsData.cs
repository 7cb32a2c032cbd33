namespace SrpEngine.LOD;

/// <summary>The baked LOD data of a scene. A renderer's position in <see cref="keyList"/> is its LOD index.</summary>
public sealed class SceneLODsData : DataAsset
{
    /// <summary>The renderers, as keys of the <see cref="SRPSceneData"/>.</summary>
    public List<int> keyList = [];

    /// <summary>One entry for each distinct mesh.</summary>
    public List<SceneMeshInfo> meshInfos = [];

    /// <summary>For each LOD index, the index in <see cref="meshInfos"/>.</summary>
    public List<int> indexMap = [];

    /// <summary>For each LOD index, the renderer's lightmap regions.</summary>
    public List<SceneLightMapInfo> lightMapInfos = [];

    /// <summary>The lightmaps of each level from 1 on; level 0 uses the scene's own.</summary>
    public List<LightMapTexture> lightMapTextures = [];
    public List<MaterialInfo> materialInfos = [];

    public SceneMeshInfo GetMeshInfo(int index) => meshInfos[indexMap[index]];

    /// <summary>Whether a LOD index leads to a mesh with all the levels that it claims.</summary>
    internal bool HasMeshInfo(int index) =>
        index < indexMap.Count && (uint)indexMap[index] < (uint)meshInfos.Count
        && GetMeshInfo(index) is var info && (info.lodCount <= 0 || info.lodCount < info.lods.Length);
}
