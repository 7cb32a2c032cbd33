using System.Numerics;

namespace SrpEngine.Terrain;

// The table of mesh LODs that the culling kernel chooses from.
public abstract partial class TerrainLayerRenderer
{
    /// <summary>The height limit of the only entry without LODs, which every patch is below.</summary>
    private const float AnyHeight = 2147483648f;

    protected internal readonly List<Mesh> patchLodMeshs = [];

    /// <summary>Level, camera distance and height of each entry.</summary>
    protected readonly Vector4[] meshLodSettings = new Vector4[TerrainCore.MaxPatchMeshLodCount];

    protected int meshLodCount => patchLodMeshs.Count;

    protected void UpdateMeshLod(PipelineContext context)
    {
        var setting = context.terrainSetting.patch;
        var count = setting.useMeshLod ? CountUsableLods(setting.patchMeshLods) : 0;
        patchLodMeshs.Clear();
        Array.Fill(meshLodSettings, count > 0 ? Vector4.Zero : new Vector4(0f, 0f, AnyHeight, 0f));
        for (var i = 0; i < count; i++)
        {
            var lod = setting.patchMeshLods[i];
            meshLodSettings[i] = new Vector4(lod.level, lod.cameraDistance, lod.height, 0f);
            patchLodMeshs.Add(GetPatchMesh(lod.level));
        }
        if (count == 0)
            patchLodMeshs.Add(GetPatchMesh(0));
    }

    protected Mesh GetPatchMesh(int level) => TerrainMeshUtility.GetPatchMesh(terrainData.patchSize.X, BaseResolution >> level, isCache: true);

    private static string? FindError(PatchMeshLod? previous, PatchMeshLod lod)
    {
        if (lod.level < 0)
            return "[TerrainLayerRender] TerrainSetting中的Patch LOD等级设置无效，将不会开启Patch LOD! ";
        if (previous?.level >= lod.level)
            return "[TerrainLayerRender] TerrainSetting中的Patch LOD参数设置无效，将不会开启Patch LOD!  level必须从小到大";
        if (previous?.cameraDistance >= lod.cameraDistance)
            return "[TerrainLayerRender] TerrainSetting中的Patch LOD参数设置无效，将不会开启Patch LOD!  cameraDistance必须从小到大 ";
        if (previous?.height < lod.height)
            return "[TerrainLayerRender] TerrainSetting中的Patch LOD参数设置无效，将不会开启Patch LOD! height必须从大到小";
        return null;
    }

    /// <returns>0 if the list is invalid.</returns>
    private int CountUsableLods(List<PatchMeshLod> lods)
    {
        var maxLevel = BitOperations.Log2((uint)BaseResolution);
        var count = Math.Min(lods.Count, TerrainCore.MaxPatchMeshLodCount);
        for (var i = 0; i < count; i++)
        {
            if (FindError(i > 0 ? lods[i - 1] : null, lods[i]) is { } error)
            {
                Log.Error(error);
                return 0;
            }
            if (lods[i].level > maxLevel)
            {
                Log.Warning($"[TerrainLayerRender] TerrainSetting中的Patch LodLevel超过PatchLodlevel，该Lod值将不起作用, {lods[i].level} {maxLevel}");
                return i;
            }
        }
        return count;
    }
}
