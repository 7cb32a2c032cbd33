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

        var tiles = Enumerable.Range(0, positions.Count).GroupBy(TileOf).ToList();
        var order = new List<int>(positions.Count);
        ownTilesBornIndices = new int[tiles.Count];
        ownTilesCounters = new int[tiles.Count];
        ownTilesPositions = new Vector4[tiles.Count];
        ownTileIndexList.Clear();
        for (var tile = 0; tile < tiles.Count; tile++)
        {
            ownTilesBornIndices[tile] = order.Count;
            order.AddRange(tiles[tile]);
            var (count, last) = (order.Count - ownTilesBornIndices[tile], order[^1]);
            var (x, z) = tiles[tile].Key;
            var center = new Vector3(x * tileSize + tileSize / 2, positions[last].Y, z * tileSize + tileSize / 2);
            ownTilesPositions[tile] = new Vector4(spwanOrignalPosWS + center, count);
            ownTileIndexList.AddRange(Enumerable.Repeat(tile, count));
        }

        positions = Reorder(positions, order, Vector3.Zero);
        rotaionsOffsetY = Reorder(rotaionsOffsetY, order, 0f);
        scales = Reorder(scales, order, 1f);
        flags = Reorder(flags, order, 0u);
        positionsWS = [];
    }

    private static List<T> Reorder<T>(List<T> values, List<int> order, T missing) => order.ConvertAll(i => i < values.Count ? values[i] : missing);

    private Vector2Int TileOf(int instance) =>
        new(Maths.ToInt(MathF.Floor(positions[instance].X)) / tileSize, Maths.ToInt(MathF.Floor(positions[instance].Z)) / tileSize);
}
