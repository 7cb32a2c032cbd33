using System.Numerics;

namespace SrpEngine.Terrain;

// Sorts the instances into square tiles, by which the culling kernel thins them out.
public sealed partial class TerrainDetailObj
{
    private readonly List<int> ownTileIndexList = [];
    private int[] ownTilesBornIndices = [];
    private Vector4[] ownTilesPositions = [];
    private int[] ownTilesCounters = [];
    private int tileSize;

    /// <param name="tileSize">Metres along a tile's side.</param>
    /// <param name="bornIndices">Each tile's first instance.</param>
    /// <param name="tilesPositions">Each tile's centre in world space, and in w its instance count.</param>
    /// <param name="counters">A zero for each tile.</param>
    public void GetOwnTiles(int tileSize, out int[] bornIndices, out Vector4[] tilesPositions, out int[] counters)
    {
        TryCalcDynamicGrid(tileSize);
        (bornIndices, tilesPositions, counters) = (ownTilesBornIndices, ownTilesPositions, ownTilesCounters);
    }

    /// <returns>−1 for an unknown instance.</returns>
    public int GetOwnTileIndex(int index) => (uint)index < ownTileIndexList.Count ? ownTileIndexList[index] : -1;

    /// <summary>Reorders all lists so that the instances of a tile follow each other, unless nothing has changed.</summary>
    public void TryCalcDynamicGrid(int tileSize)
    {
        tileSize = Math.Max(tileSize, 1);
        if (!isDirty && this.tileSize == tileSize)
            return;
        (this.tileSize, isDirty) = (tileSize, false);

        // A counting sort: the tiles in the order of their first instances.
        var numbers = new Dictionary<long, int>();
        var tileOf = new int[positions.Count];
        var sizes = new List<int>();
        for (var i = 0; i < tileOf.Length; i++)
        {
            var (x, z) = TileOf(i);
            if (!numbers.TryGetValue((long)x << 32 | (uint)z, out tileOf[i]))
            {
                tileOf[i] = numbers[(long)x << 32 | (uint)z] = sizes.Count;
                sizes.Add(0);
            }
            sizes[tileOf[i]]++;
        }
        ownTilesCounters = new int[sizes.Count];
        ownTilesBornIndices = new int[sizes.Count];
        ownTilesPositions = new Vector4[sizes.Count];
        for (var tile = 1; tile < sizes.Count; tile++)
            ownTilesBornIndices[tile] = ownTilesBornIndices[tile - 1] + sizes[tile - 1];

        var next = (int[])ownTilesBornIndices.Clone();
        var order = new int[tileOf.Length];
        for (var i = 0; i < order.Length; i++)
            order[next[tileOf[i]]++] = i;
        ownTileIndexList.Clear();
        ownTileIndexList.EnsureCapacity(order.Length);
        for (var tile = 0; tile < sizes.Count; tile++)
        {
            for (var i = 0; i < sizes[tile]; i++)
                ownTileIndexList.Add(tile);
            var last = order[next[tile] - 1];
            var (x, z) = TileOf(last);
            var center = new Vector3(x * tileSize + tileSize / 2, positions[last].Y, z * tileSize + tileSize / 2);
            ownTilesPositions[tile] = new Vector4(spwanOrignalPosWS + center, sizes[tile]);
        }

        positions = Reorder(positions, order, Vector3.Zero);
        rotaionsOffsetY = Reorder(rotaionsOffsetY, order, 0f);
        scales = Reorder(scales, order, 1f);
        flags = Reorder(flags, order, 0u);
        positionsWS = [];
    }

    private static List<T> Reorder<T>(List<T> values, int[] order, T missing)
    {
        var reordered = new List<T>(order.Length);
        foreach (var i in order)
            reordered.Add(i < values.Count ? values[i] : missing);
        return reordered;
    }

    private Vector2Int TileOf(int instance) =>
        new(Maths.ToInt(MathF.Floor(positions[instance].X)) / tileSize, Maths.ToInt(MathF.Floor(positions[instance].Z)) / tileSize);
}
