using System.Numerics;
using System.Runtime.InteropServices;

namespace SrpEngine.Terrain;

/// <summary>The asset that describes a terrain: its heights, ground materials and details.</summary>
public sealed partial class SRPTerrainData : DataAsset
{
    /// <summary>More patches than this mean corrupt sizes, not a large terrain.</summary>
    private const int MaxPatchCount = 1 << 20;

    /// <summary>For authoring tools.</summary>
    public string? version;

    /// <summary>Replaces the material that each layer makes from the settings' shader.</summary>
    public Material? overrideMaterial;
    public List<TerrainDetailLayer> detailLayers = [];
    public TerrainHeightmap heightmap = new();

    /// <summary>What <see cref="SetTerrainDrawDriven"/> chose last. Each layer has its own type.</summary>
    public TerrainDrawDrivenType drawDrivenType = TerrainDrawDrivenType.GPUDriven;

    /// <summary>Width, height range and length in metres.</summary>
    public Vector3 terrainSize = new(1000f, 600f, 1000f);

    /// <summary>Patches are squares of x metres; the smaller of x and y limits their mesh resolution.</summary>
    public Vector2Int patchSize = new(32, 32);

    /// <summary>Replaces the lightmap's own range if it is above 0.</summary>
    public float lightmapDecode;
    public TerrainSplats terrainSplats = new();
    public List<TerrainLayer> terrainLayers = [];

    /// <summary>Negative without a lightmap.</summary>
    public int lightmapIndex = -1;
    public Vector4 lightmapScaleOffset;

    /// <summary>One for each patch, row by row.</summary>
    public List<PatchBakeInfo> patchBakeInfos = [];
    public readonly TerrainDetailCullings terrainDetailCullings = new();
    public Texture2D? causticsTex;

    /// <summary>Scale and velocity of the two layers of <see cref="causticsTex"/>.</summary>
    public Vector4[] causticsArray = new Vector4[2];

    /// <summary>Scale and velocity of procedural caustics.</summary>
    public Vector4 causticsFlow = Vector4.One;
    public bool enableCausticsTex;
    public bool enableShadowMask;

    /// <summary>The object that shows this asset.</summary>
    [NotSaved]
    public GameObject? terrainObject;

    /// <summary>How far the terrain has moved since its details were spawned. They follow it without being placed anew.</summary>
    internal Vector3 DetailOffset => terrainDetailCullings.Offset;

    /// <summary>Patches along x and z; the last column and row may be partial.</summary>
    internal Vector2Int PatchCounts => new(Maths.ToInt(MathF.Ceiling(terrainSize.X / patchSize.X)), Maths.ToInt(MathF.Ceiling(terrainSize.Z / patchSize.X)));

    internal bool HasValidSize => patchSize.X > 0 && PatchCounts is { X: > 0, Y: > 0 } counts && (long)counts.X * counts.Y <= MaxPatchCount;

    public void Dispose()
    {
        terrainSplats.OnDestory();
        DeleteAllTerrainLayerRenderers();
        DelAllTerrainLayerDetails();
        DestoryHeightMapTexture();
    }

    public void CreateAllTerrainLayerRenderers()
    {
        if (!HasValidSize)
            Log.Error($"The ground of terrain '{Name}' isn't drawn: {terrainSize.X} × {terrainSize.Z} m can't be cut into patches of {patchSize.X} m.");
        terrainSplats.SetDirty();
        foreach (var layer in terrainLayers)
            layer.TryCreateTerrainRenderer(this);
    }

    public void DeleteAllTerrainLayerRenderers()
    {
        foreach (var layer in terrainLayers)
            layer.DeleteTerrainRenderer();
    }

    public void SpawnAllTerrainLayerDetails()
    {
        terrainDetailCullings.Initialize();
        terrainDetailCullings.Offset = Vector3.Zero;
        Terrains.Instance.AddCullingPass(terrainDetailCullings);
        foreach (var layer in detailLayers)
            layer.SpawnTerrainLayerDetails(this);
    }

    public void DelAllTerrainLayerDetails()
    {
        foreach (var layer in detailLayers)
            layer.DelTerrainLayerDetails();
        Terrains.Instance.RemoveCullingPass(terrainDetailCullings);
        terrainDetailCullings.Dispose();
    }

    /// <summary>
    /// Call this after changing the asset, so that its renderers rebuild what they derived from it. In a running game CPU-instanced details
    /// wait for <see cref="SRPTerrain.SetDirty"/>.
    /// </summary>
    public void DirtyLayers()
    {
        foreach (var layer in detailLayers)
            layer.SetDetailObjectDirty();
        foreach (var layer in terrainLayers)
            layer.SetDirty();
    }

    /// <summary>Ends what was made for one object, so that another can show the asset.</summary>
    internal void LeaveScene()
    {
        DeleteAllTerrainLayerRenderers();
        DelAllTerrainLayerDetails();
        foreach (var layer in terrainLayers.Concat<TerrainLayerBase>(detailLayers))
            layer.ForgetObject();
    }

    public void DestoryHeightMapTexture() => heightmap.DestoryAllTextures();

    /// <summary>The height above the terrain's origin, at a position measured from it.</summary>
    /// <param name="x">Metres along x.</param>
    /// <param name="z">Metres along z.</param>
    /// <param name="useHigherSample">Interpolates between the samples at whole metres instead of taking one.</param>
    public float GetHeight(float x, float z, bool useHigherSample)
    {
        if (!useHigherSample)
            return SampleHeight(x, z);

        // Always a whole cell: at a whole number, floor and ceiling would span no plane.
        var (x0, z0) = (MathF.Floor(x), MathF.Floor(z));
        var corner = new Vector3(0f, SampleHeight(x0, z0), 0f);
        var alongZ = new Vector3(0f, SampleHeight(x0, z0 + 1f), 1f);
        var alongX = new Vector3(1f, SampleHeight(x0 + 1f, z0), 0f);
        return TerrainHeightmap.SampleHeightByFormula(corner, alongZ, alongX, x - x0, z - z0);
    }

    /// <summary>The height in metres at coordinates from 0 to 1.</summary>
    public float GetHeightInUV(float x, float z) => heightmap.GetHeightInUV(x, z) * terrainSize.Y;

    protected override void OnEnable()
    {
        if (patchBakeInfos.Count == 0)
            patchBakeInfos.Add(default);
    }

    protected override void OnDisable() => Dispose();

    private float SampleHeight(float x, float z)
    {
        heightmap.TryValidData();
        float resolution = heightmap.heightmapResolution;
        return heightmap.GetHeightInPixels(Maths.ToInt(resolution / terrainSize.X * x), Maths.ToInt(resolution / terrainSize.Z * z)) * terrainSize.Y;
    }

    /// <summary>What authoring tools know of one patch; the culling kernel reads it as it is.</summary>
    [Saved]
    [StructLayout(LayoutKind.Sequential)]
    public struct PatchBakeInfo
    {
        public int keywordFlag;

        /// <summary>The patch's lowest and highest point above the terrain's origin.</summary>
        public Vector2 heightOS;
    }
}
