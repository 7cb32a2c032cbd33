using System.Numerics;
using Clipper2Lib;
using NetTopologySuite.Algorithm.Locate;
using NetTopologySuite.Geometries;
using NetTopologySuite.Geometries.Utilities;
using Triangle = Engine.Triangle;

namespace Packer;

/// <summary>An immutable region of the ground plane, of any number of polygons with holes. Its X and Y are the world's x and z.</summary>
public sealed class Outline
{
    private const double UnitsPerMetre = 10_000;

    /// <summary>Metres that a simplified edge may deviate.</summary>
    private const double SimplifyTolerance = 0.02;

    /// <summary>Half the thickness in metres that a vertical face gets, so that a wall without thickness has a footprint.</summary>
    private const double WallHalfThickness = 0.005;

    private readonly Paths64 paths;

    private Outline(Paths64 paths) => this.paths = paths;

    public bool IsEmpty => paths.Count == 0;

    private IndexedPointInAreaLocator Locator => field ??= new IndexedPointInAreaLocator(ToGeometry());

    /// <summary>The union of simple polygons in either winding.</summary>
    public static Outline Of(IEnumerable<IEnumerable<Vector2>> polygons) =>
        new(Clipper.Union(new Paths64(polygons.Select(ToPositivePath)), FillRule.NonZero));

    public static Outline Union(IEnumerable<Outline> outlines) =>
        new(Clipper.Union(new Paths64(outlines.SelectMany(outline => outline.paths)), FillRule.NonZero));

    public Outline Plus(Outline other) => Union([this, other]);

    public Outline Minus(Outline other) => new(Clipper.Difference(paths, other.paths, FillRule.NonZero));

    public Outline Within(Outline other) => new(Clipper.Intersect(paths, other.paths, FillRule.NonZero));

    /// <summary>Moves the border outwards by some metres, or inwards by a negative distance, and drops insignificant vertices.</summary>
    public Outline Offset(float metres)
    {
        var moved = Clipper.InflatePaths(paths, metres * UnitsPerMetre, JoinType.Square, EndType.Polygon);
        return new Outline(Clipper.Union(Clipper.SimplifyPaths(moved, SimplifyTolerance * UnitsPerMetre), FillRule.Positive));
    }

    /// <summary>Straightens the border, which moves by no more than some metres.</summary>
    public Outline Simplify(float metres) =>
        new(Clipper.Union(Clipper.RamerDouglasPeucker(paths, metres * UnitsPerMetre), FillRule.EvenOdd));

    public bool Contains(double x, double z) => !IsEmpty && Locator.Locate(new Coordinate(x, z)) != Location.Exterior;

    /// <summary>The projection of the triangles that face up and are no steeper than a slope in degrees, as far as they lie above a height.</summary>
    internal static Outline OfFloor(IEnumerable<Triangle> triangles, float maxSlope, float above)
    {
        var minNormalY = MathF.Cos(maxSlope * Maths.DegreesToRadians) - 1e-5f;
        return Of(triangles.Where(triangle => NormalY(triangle) >= minNormalY).Select(triangle => Project(triangle, above)));
    }

    /// <summary>The projection of all triangles.</summary>
    internal static Outline OfSolid(IEnumerable<Triangle> triangles)
    {
        var byVertical = triangles.ToLookup(triangle => Math.Abs(NormalY(triangle)) < 1e-3, triangle => Project(triangle));
        var walls = Clipper.InflatePaths(new Paths64(byVertical[true].Select(ToPositivePath)), WallHalfThickness * UnitsPerMetre, JoinType.Square, EndType.Square);
        return Of(byVertical[false]).Plus(new Outline(walls));
    }

    /// <summary>The region as valid polygons, in metres.</summary>
    internal Geometry ToGeometry()
    {
        var tree = new PolyTree64();
        Clipper.BooleanOp(ClipType.Union, paths, null, tree, FillRule.NonZero);
        var polygons = new List<Polygon>();
        AddPolygons(tree, polygons);
        // Clipper's rings may touch themselves, which the triangulator doesn't accept.
        return GeometryFixer.Fix(new MultiPolygon([.. polygons]));
    }

    private static double NormalY(Triangle triangle)
    {
        var normal = Double3.Cross((Double3)triangle.B - triangle.A, (Double3)triangle.C - triangle.A);
        return normal.Y / normal.Length;
    }

    private static IEnumerable<Vector2> Project(Triangle triangle, float above = float.MinValue)
    {
        foreach (var (from, to) in new[] { (triangle.A, triangle.B), (triangle.B, triangle.C), (triangle.C, triangle.A) })
        {
            if (from.Y > above)
                yield return Planar.Flatten(from);
            if (from.Y > above != to.Y > above)
                yield return Planar.Flatten(Vector3.Lerp(from, to, (above - from.Y) / (to.Y - from.Y)));
        }
    }

    private static Path64 ToPositivePath(IEnumerable<Vector2> polygon)
    {
        var path = new Path64(polygon.Select(point => new Point64(point.X * UnitsPerMetre, point.Y * UnitsPerMetre)));
        if (!Clipper.IsPositive(path))
            path.Reverse();
        return path;
    }

    private static void AddPolygons(PolyPath64 parent, List<Polygon> polygons)
    {
        foreach (var shell in Children(parent))
        {
            polygons.Add(new Polygon(ToRing(shell), [.. Children(shell).Select(ToRing)]));
            foreach (var hole in Children(shell))
                AddPolygons(hole, polygons);
        }
    }

    private static IEnumerable<PolyPath64> Children(PolyPath64 node) => Enumerable.Range(0, node.Count).Select(index => node[index]);

    private static LinearRing ToRing(PolyPath64 node) =>
        new([.. node.Polygon!.Append(node.Polygon![0]).Select(point => new Coordinate(point.X / UnitsPerMetre, point.Y / UnitsPerMetre))]);
}
