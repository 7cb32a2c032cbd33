using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>Culls a layer's patches on the main thread and draws them instanced, all with the finest mesh.</summary>
public sealed class TerrainLayerRendererCPUInstance(TerrainLayer terrainLayer, SRPTerrainData terrainData)
    : TerrainLayerRenderer(terrainLayer, terrainData)
{
    // Metres to a patch's centre. The culling kernel changes to the cheaper pass at the same distance.
    private const float NearDistance = 60f;
    private const float MiddleDistance = 120f;

    private readonly TerrainCPULodPatchs[] LodPatchArray = [new(), new(), new()];
    private readonly List<Vector3> lightProbePostions = [];
    private Vector2Int patchSize;
    private Vector2Int terrainPatchCount;
    private Vector3 terrainSize;

    /// <summary>The lowest and highest point of each patch above the terrain's origin, row by row.</summary>
    private Vector2[] patchsHeightOS = [];

    public override void Draw(PipelineContext pipelineContext)
    {
        if (!isPrepared || terrainLayer.layerObject == null)
            return;
        var planes = Cameras.GetFrustumPlanes(pipelineContext);
        if (!IsCullTerrains(planes) && PatchCull(pipelineContext, planes))
            DrawTerrain(pipelineContext);
    }

    protected override void OnPrepare(PipelineContext context) => UpdateTerrainSetting();

    private static bool IsCull(Vector4[] planes, Vector3 min, Vector3 max) =>
        !CPUCullingUtility.TestPlanesAABB(planes, (min + max) * 0.5f, (max - min) * 0.5f);

    private void UpdateTerrainSetting()
    {
        if (!isDirty && terrainSize.IsNear(terrainData.terrainSize) && patchSize == terrainData.patchSize)
            return;
        (terrainSize, patchSize, terrainPatchCount) = (terrainData.terrainSize, terrainData.patchSize, terrainData.PatchCounts);
        patchsHeightOS = new Vector2[terrainPatchCount.X * terrainPatchCount.Y];
        for (var patch = 0; patch < patchsHeightOS.Length; patch++)
            patchsHeightOS[patch] = GetPatchOSHeight(new Vector2(patch % terrainPatchCount.X, patch / terrainPatchCount.X) * patchSize.X);
    }

    /// <summary>The range includes the patch's far edges, or a cliff there would be culled while it is in view.</summary>
    private Vector2 GetPatchOSHeight(Vector2 patchPos)
    {
        var size = new Vector2(terrainSize.X, terrainSize.Z);
        return terrainData.heightmap.GetRange(patchPos / size, (patchPos + new Vector2(patchSize.X)) / size) * terrainSize.Y;
    }

    private bool IsCullTerrains(Vector4[] planes) => IsCull(planes, terrainPos, terrainPos + terrainSize);

    /// <summary>Sorts the visible patches of the view rectangle by distance.</summary>
    /// <returns>False if that rectangle misses the terrain.</returns>
    private bool PatchCull(PipelineContext context, Vector4[] planes)
    {
        var origin = terrainPos;
        var area = GetViewArea(context, origin.Y);
        var from = Vector3.Truncate(Vector3.Max(area.Min - origin, Vector3.Zero) / patchSize.X);
        var to = Vector3.Min(area.Max - origin, terrainSize) / patchSize.X;
        if (!(from.X < to.X && from.Z < to.Z))
            return false;

        foreach (var patches in LodPatchArray)
            patches.patchCount = 0;
        var cameraPosition = context.camera.ViewPosition;
        float side = patchSize.X;
        for (var row = (int)from.Z; row < Math.Min(to.Z, terrainPatchCount.Y); row++)
        {
            for (var column = (int)from.X; column < Math.Min(to.X, terrainPatchCount.X); column++)
            {
                var corner = origin + new Vector3(column, 0f, row) * side;
                var range = patchsHeightOS[column + row * terrainPatchCount.X];
                if (IsCull(planes, corner + new Vector3(0f, range.X, 0f), corner + new Vector3(side, range.Y, side)))
                    continue;
                var distance = Vector3.Distance(cameraPosition, corner + new Vector3(side, 0f, side) * 0.5f);
                LodPatchArray[distance <= NearDistance ? 0 : distance <= MiddleDistance ? 1 : 2].Add(Matrix4.Translation(corner));
            }
        }
        return true;
    }

    /// <summary>The world-space bounds of the settings' rectangle in front of the camera, and of the ground that a steep view sees.</summary>
    private static Bounds GetViewArea(PipelineContext context, float baseHeight)
    {
        var (halfWidth, distance) = (context.terrainSetting.patch.cpuTerrainViewHalfWidth, context.terrainSetting.patch.cpuTerrainViewDistance);
        var camera = context.camera;
        var area = new Bounds(camera.ViewToWorld(new Vector3(-halfWidth, 0f, 0f)), Vector3.Zero);
        area.Encapsulate(camera.ViewToWorld(new Vector3(halfWidth, 0f, 0f)));
        area.Encapsulate(camera.ViewToWorld(new Vector3(-halfWidth, 0f, distance)));
        area.Encapsulate(camera.ViewToWorld(new Vector3(halfWidth, 0f, distance)));

        // The rectangle tilts with the camera: in a view straight down it covers no ground at all.
        var ground = area;
        var viewport = new Rect(0, 0, 1, 1);
        Span<Vector3> starts = stackalloc Vector3[4];
        Span<Vector3> ends = stackalloc Vector3[4];
        camera.GetFrustumCorners(viewport, 0f, starts);
        camera.GetFrustumCorners(viewport, 1f, ends);
        for (var i = 0; i < starts.Length; i++)
        {
            var start = camera.ViewToWorld(starts[i]);
            var ray = camera.ViewToWorld(ends[i]) - start;
            var isHorizonInView = ray.Y >= 0f;
            if (isHorizonInView)
                return area;
            ground.Encapsulate(start + ray * Math.Clamp((baseHeight - start.Y) / ray.Y, 0f, MathF.Max(distance, 0f)));
        }
        return ground;
    }

    private void DrawTerrain(PipelineContext context)
    {
        var setting = context.terrainSetting.patch;
        var batchSize = setting.cpuTerrainMaxPatch;
        if (batchSize <= 0)
            return;

        UpdateMaterialProperty(context, isSampleLightProbe: false, usePreZPass: false, isCpuTerrain: true);
        var commands = CommandBuffer.Get("DrawCPUTerrain");
        commands.SetKeyword(ShaderKeywordStrings.OffAlphaTest, setting.usePreZPass);
        SetTerrainGlobals(commands, terrainData.heightmap.GetHeightmap());
        var mesh = GetPatchMesh(0);
        for (var lod = 0; lod < LodPatchArray.Length; lod++)
        {
            var patches = LodPatchArray[lod];
            for (var first = 0; first < patches.patchCount; first += batchSize)
            {
                var matrices = patches.matrixArray.AsSpan(first, Math.Min(batchSize, patches.patchCount - first));
                UpdateMaterialBlockInBatch(matrices);
                commands.DrawInstanced(mesh, 0, material!, shaderPass[Math.Min(lod, 1)], matrices, propertyBlock);
            }
        }
        context.Run(commands);
    }

    private void UpdateMaterialBlockInBatch(ReadOnlySpan<Matrix4> matrices)
    {
        if (IsLightmapped)
            return;
        lightProbePostions.Clear();
        foreach (ref readonly var matrix in matrices)
            lightProbePostions.Add(matrix.Column(3).Xyz());
        LightProbeUtility.SampleLightProbe(lightProbePostions, propertyBlock);
    }
}
