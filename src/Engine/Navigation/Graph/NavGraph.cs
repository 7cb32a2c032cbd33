using System.Numerics;

namespace Engine;

/// <summary>
/// The navigation mesh as queries see it: its polygons, with holes cut into them, and a spatial index. What a polygon is connected to is
/// found when a search first gets there, so a change costs no more than the surroundings of the changed polygons.
/// </summary>
internal sealed partial class NavGraph
{
    public const int NoPolygon = -1;

    private readonly NavPolygon[] uncut;
    private readonly PolygonGrid grid;

    // An uncut polygon has its index. Once it is cut, that is the index of its first piece, if there is any, and the others follow behind
    // the uncut polygons, each reached from the one before it.
    private NavPolygon?[] polygons;
    private int[] nextPieces;
    private readonly Stack<int> freeIndices = new();

    public NavGraph(NavPolygon[] polygons)
    {
        uncut = polygons;
        grid = new PolygonGrid(polygons);
        this.polygons = [.. polygons];
        nextPieces = new int[polygons.Length];
        Array.Fill(nextPieces, NoPolygon);
        portals = new Portal[polygons.Length][];
        comparedWith = new int[polygons.Length];
        Search = new PathSearch(this);
    }

    public PathSearch Search { get; }

    /// <summary>All indices of polygons are less than this.</summary>
    public int Capacity => polygons.Length;

    public float HeightOf(int polygon) => polygons[polygon]!.Height;

    /// <summary>Cuts holes into the polygons, of which only those near the changed holes need a look.</summary>
    public void Carve(IReadOnlyList<NavHole> holes, IReadOnlyList<NavHole> changedHoles)
    {
        var changed = new HashSet<int>();
        foreach (var hole in changedHoles)
        {
            var (first, last) = (grid.CellOf(hole.Footprint.Min), grid.CellOf(hole.Footprint.Max));
            for (var row = first.Row; row <= last.Row; row++)
            {
                foreach (var index in grid.InRow(row, first.Column, last.Column))
                {
                    if (Carving.Reaches(hole, uncut[index]))
                        changed.Add(index);
                }
            }
        }
        if (changed.Count == 0)
            return;

        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var index in changed)
        {
            Disconnect(uncut[index]);
            Replace(index, Carving.Subtract(uncut[index], holes));
            (min, max) = (Vector2.Min(min, uncut[index].Min), Vector2.Max(max, uncut[index].Max));
        }
        AttachAgain(min, max);
    }

    private void Replace(int index, List<NavPolygon> pieces)
    {
        for (var piece = nextPieces[index]; piece != NoPolygon; piece = nextPieces[piece])
        {
            polygons[piece] = null;
            freeIndices.Push(piece);
        }
        polygons[index] = pieces.Count > 0 ? pieces[0] : null;
        nextPieces[index] = NoPolygon;
        for (var (i, last) = (1, index); i < pieces.Count; i++)
        {
            var piece = TakeIndex();
            (polygons[piece], portals[piece], nextPieces[piece]) = (pieces[i], null, NoPolygon);
            last = nextPieces[last] = piece;
        }
    }

    private int TakeIndex()
    {
        if (freeIndices.Count == 0)
        {
            var count = polygons.Length;
            var capacity = count + count / 4 + 16;
            Array.Resize(ref polygons, capacity);
            Array.Resize(ref nextPieces, capacity);
            Array.Resize(ref portals, capacity);
            for (var index = capacity - 1; index >= count; index--)
                freeIndices.Push(index);
        }
        return freeIndices.Pop();
    }
}
