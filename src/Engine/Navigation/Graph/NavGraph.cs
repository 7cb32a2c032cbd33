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
    private readonly List<int> reached = [];

    /// <summary>The uncut polygons that have too many holes.</summary>
    private readonly HashSet<NavPolygon> crowded = [];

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
    /// <returns>Whether <see cref="HalveCrowded"/> has something to do.</returns>
    public bool Carve(IReadOnlyList<NavHole> holes, IReadOnlyList<NavHole> changedHoles)
    {
        var changed = new Dictionary<int, List<NavHole>>();
        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var hole in changedHoles)
        {
            foreach (var index in FindReached(hole))
            {
                if (changed.TryAdd(index, []))
                    (min, max) = (Vector2.Min(min, uncut[index].Min), Vector2.Max(max, uncut[index].Max));
            }
        }
        if (changed.Count == 0)
            return false;

        var margin = new Vector2(2f * Planar.Tolerance);
        foreach (var hole in holes)
        {
            if (Vector2.GreaterThanAny(hole.Footprint.Min, max + margin) || Vector2.LessThanAny(hole.Footprint.Max, min - margin))
                continue;
            foreach (var index in FindReached(hole))
                changed.GetValueOrDefault(index)?.Add(hole);
        }
        foreach (var (index, cuts) in changed)
        {
            Disconnect(uncut[index]);
            Replace(index, Carving.Subtract(uncut[index], cuts));
            if (Carving.IsCrowded(uncut[index], cuts.Count))
                crowded.Add(uncut[index]);
        }
        AttachAgain(min, max);
        return crowded.Count > 0;
    }

    /// <summary>The uncut polygons for a new graph, in which fewer holes have to be cut again for a change.</summary>
    public IEnumerable<NavPolygon> HalveCrowded(List<NavHole> holes) => uncut.SelectMany(polygon => crowded.Contains(polygon) ? Carving.Halve(polygon, holes) : [polygon]);

    /// <summary>The uncut polygons that a hole reaches; valid until the next call.</summary>
    private List<int> FindReached(NavHole hole)
    {
        reached.Clear();
        comparison++;
        var (first, last) = (grid.CellOf(hole.Footprint.Min), grid.CellOf(hole.Footprint.Max));
        for (var row = first.Row; row <= last.Row; row++)
        {
            foreach (var index in grid.InRow(row, first.Column, last.Column))
            {
                if (comparedWith[index] == comparison)
                    continue;
                comparedWith[index] = comparison;
                if (Carving.Reaches(hole, uncut[index]))
                    reached.Add(index);
            }
        }
        return reached;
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
