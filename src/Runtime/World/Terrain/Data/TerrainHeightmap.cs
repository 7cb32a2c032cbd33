using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>A square grid of heights, as fractions of the terrain's height range.</summary>
[Saved]
public sealed class TerrainHeightmap : ISavedCallbacks
{
    private const int DefaultResolution = 1025;
    private const int MaxResolution = 8193;

    /// <summary>Samples along each side; the outer ones lie on the terrain's edges.</summary>
    public int heightmapResolution = DefaultResolution;

    /// <summary>Row by row along z.</summary>
    public float[]? heights;

    /// <summary>For authoring tools.</summary>
    public Color[]? normals;

    /// <summary>World-space normals over the whole terrain. Without it, normals come from the heights at each vertex.</summary>
    public Texture2D? normalmap;

    /// <summary>
    /// A readable square image that supplies the heights when the asset is loaded without any, at a tenth of their size in a text
    /// file. Red is the high byte of a 16-bit height, green the low one.
    /// </summary>
    public Texture2D? heightImage;

    private Texture2D? heightmap;
    private float[,]? engineTerrain_heights;
    private HeightField? field;

    /// <summary>The height at (x, z) of the plane through three points; that of the first if they span no such plane.</summary>
    public static float SampleHeightByFormula(Vector3 v1, Vector3 v2, Vector3 v3, float x, float z)
    {
        var normal = Vector3.Cross(v2 - v1, v3 - v1);
        return normal.Y == 0f ? v1.Y : v1.Y - (normal.X * (x - v1.X) + normal.Z * (z - v1.Z)) / normal.Y;
    }

    /// <summary>Makes the grid flat unless its heights fit its resolution.</summary>
    [MemberNotNull(nameof(heights))]
    public void TryValidData()
    {
        if (heightmapResolution is <= 0 or > MaxResolution)
            heightmapResolution = DefaultResolution;
        if (heights is null || heights.Length != heightmapResolution * heightmapResolution)
            Flatten();
    }

    /// <summary>Replaces the heights and drops the normal map.</summary>
    public void SetData(float[] heights, int resolution)
    {
        normalmap = null;
        SetHeights(heights, resolution);
    }

    public void SetHeights(float[] heights, int resolution)
    {
        this.heights = heights;
        heightmapResolution = resolution;
        engineTerrain_heights = null;
        field = null;
        TryValidData();
        DestoryAllTextures();
    }

    /// <summary>The heights themselves, not a copy.</summary>
    public float[] GetHeights()
    {
        TryValidData();
        return heights;
    }

    /// <summary>One sample; coordinates are clamped to the grid.</summary>
    public float GetHeightInPixels(int x, int y)
    {
        TryValidData();
        var last = heightmapResolution - 1;
        return heights[Math.Clamp(x, 0, last) + Math.Clamp(y, 0, last) * heightmapResolution];
    }

    public float GetHeightInUV(float x, float y)
    {
        TryValidData();
        return GetHeightInPixels(Maths.RoundToInt(heightmapResolution * x), Maths.RoundToInt(heightmapResolution * y));
    }

    /// <summary>The heights as a float texture, which lives until <see cref="DestoryAllTextures"/>.</summary>
    public Texture2D GetHeightmap()
    {
        TryValidData();
        if (heightmap != null)
            return heightmap;
        heightmap = new Texture2D(heightmapResolution, heightmapResolution, TextureFormat.RFloat, mipMaps: true, linear: true)
        {
            WrapMode = TextureWrapMode.Clamp,
        };
        heightmap.SetData<float>(heights);
        heightmap.Apply(keepReadable: false);
        return heightmap;
    }

    /// <summary>The heights by [z, x], for a collider.</summary>
    public float[,] GetHeightsForEngineTerrain()
    {
        TryValidData();
        if (engineTerrain_heights is null)
        {
            engineTerrain_heights = new float[heightmapResolution, heightmapResolution];
            Buffer.BlockCopy(heights, 0, engineTerrain_heights, 0, Buffer.ByteLength(heights));
        }
        return engineTerrain_heights;
    }

    /// <summary>The surface for the colliders of a terrain of this size, which share it; null without a grid.</summary>
    public HeightField? GetField(Vector3 terrainSize)
    {
        var grid = GetHeightsForEngineTerrain();
        if (grid.Length > 1 && (field is null || !field.Size.IsNear(terrainSize)))
            field = new HeightField(terrainSize, grid);
        return field;
    }

    public void DestoryAllTextures() => TerrainUtility.Destroy(ref heightmap);

    void ISavedCallbacks.OnBeforeSave()
    {
    }

    void ISavedCallbacks.OnAfterLoad()
    {
        if (heights is not null || heightImage == null)
            return;
        if (heightImage is not { IsReadable: true, Format: TextureFormat.RGBA32 } || heightImage.Width != heightImage.Height)
        {
            Log.Error($"The terrain is flat: its height image '{heightImage.Name}' has to be square and readable.");
            return;
        }
        var texels = heightImage.Data;
        heightmapResolution = heightImage.Width;
        heights = new float[heightmapResolution * heightmapResolution];
        for (var i = 0; i < heights.Length; i++)
            heights[i] = (texels[i * 4] << 8 | texels[i * 4 + 1]) / (float)ushort.MaxValue;
    }

    /// <summary>The lowest and highest of the samples that shape an area, given in coordinates from 0 to 1.</summary>
    internal Vector2 GetRange(Vector2 from, Vector2 to)
    {
        TryValidData();
        var last = new Vector2(heightmapResolution - 1);
        var (low, high) = (Vector2.Clamp(from * last, Vector2.Zero, last), Vector2.Clamp(to * last, Vector2.Zero, last));
        var (firstX, lastX, lastZ) = ((int)low.X, (int)MathF.Ceiling(high.X), (int)MathF.Ceiling(high.Y));
        var (min, max) = (float.MaxValue, float.MinValue);
        for (var z = (int)low.Y; z <= lastZ; z++)
        {
            foreach (var height in heights.AsSpan(z * heightmapResolution + firstX, lastX - firstX + 1))
            {
                // Several times as fast as MathF.Min and Max, which care for NaN.
                min = height < min ? height : min;
                max = height > max ? height : max;
            }
        }
        return new Vector2(min, max);
    }

    [MemberNotNull(nameof(heights))]
    private void Flatten()
    {
        if (heights is not null)
            Log.Error($"The terrain is flat: its {heights.Length} heights don't fit a resolution of {heightmapResolution} × {heightmapResolution}.");
        heights = new float[heightmapResolution * heightmapResolution];
        engineTerrain_heights = null;
        field = null;
    }
}
