using System.Numerics;
using SrpEngine.PVS;

namespace Packer;

/// <summary>
/// Bakes potentially visible sets by casting rays from sample points of each cell to sample points of each object and its shadow. A
/// gap narrower than the spacing of the samples can be missed.
/// </summary>
internal sealed class CellBaker(SceneObjects scene, VisibilitySettings settings)
{
    private const int MaxCells = 100_000;
    private const int EyeStepsPerCell = 2;
    private const int TargetSteps = 2;
    private const int LastSolidQueue = 2449;

    /// <summary>Metres by which samples keep off the surfaces, which also covers the error of reduced meshes.</summary>
    private const float Margin = 0.2f;
    private const float LongestShadow = 200f;

    private readonly Vector3? shadowDirection = scene.ShadowDirection;

    public PVSData Bake()
    {
        var data = new PVSData { cellSize = new Vector3(settings.CellSize) };
        if (settings.Areas.Length == 0)
            return data;
        LayOutCells(data);
        var occluders = BuildOccluders();
        var targets = scene.All.Select(entry => TargetsOf(entry.Bounds, occluders)).ToArray();

        // Neighbouring cells share the sample points on their borders.
        var eyes = data.cells.SelectMany(EyesOf).Distinct().ToArray();
        var seen = eyes.AsParallel().ToDictionary(eye => eye, eye => SeenFrom(eye, targets, occluders));
        for (var index = 0; index < data.cells.Count; index++)
        {
            var views = EyesOf(data.cells[index]).Select(eye => seen[eye]).ToArray();
            byte[] set = [.. Enumerable.Range(0, targets.Length).Select(target => (byte)(views.Any(view => view[target]) ? 1 : 0))];
            var infoIndex = data.infos.FindIndex(info => info.visibleObjs.AsSpan().SequenceEqual(set));
            if (infoIndex < 0)
                data.infos.Add(new PVSInfo(set));
            data.cells[index] = data.cells[index] with { pvsInfoIndex = infoIndex < 0 ? data.infos.Count - 1 : infoIndex };
        }
        return data;
    }

    private static IEnumerable<Vector3> Lattice(Vector3 min, Vector3 size, int across, int up) =>
        from y in Enumerable.Range(0, up + 1).Reverse()
        from x in Enumerable.Range(0, across + 1)
        from z in Enumerable.Range(0, across + 1)
        select min + size * new Vector3((float)x / across, (float)y / up, (float)z / across);

    private static IEnumerable<Vector3> EyesOf(PVSCell cell) => Lattice(cell.point, cell.extents, EyeStepsPerCell, up: 1);

    /// <summary>Besides its samples, the nearest point of each box is tried: the samples of a large one, such as the ground, lie far apart.</summary>
    private bool[] SeenFrom(Vector3 eye, Vector3[][] targets, TriangleBvh occluders)
    {
        return [.. scene.All.Zip(targets, (entry, points) => IsInSight(NearestPoint(Grown(entry.Bounds))) || Array.Exists(points, IsInSight))];

        Vector3 NearestPoint(Bounds box) => Vector3.Clamp(eye, box.Min, box.Max);

        bool IsInSight(Vector3 point) => point.IsNear(eye) || !occluders.Cast(new ExactRay(eye, point - eye), 1.0, out _);
    }

    private static Bounds Grown(Bounds box) => new(box.Center, box.Extents + new Vector3(Margin));

    /// <summary>Fills the areas with the grid squares whose centres lie in them.</summary>
    private void LayOutCells(PVSData data)
    {
        var size = settings.CellSize;
        data.originalPoint = settings.Areas.Select(area => new Vector3(area.Min)).Aggregate(Vector3.Min);
        foreach (var area in settings.Areas)
        {
            var first = Vector3.Round((new Vector3(area.Min) - data.originalPoint) / size);
            var end = Vector3.Round((new Vector3(area.Max) - data.originalPoint) / size);
            if (data.cells.Count + (end.X - first.X) * (end.Z - first.Z) > MaxCells)
                throw new InvalidDataException($"its areas hold more than {MaxCells} cells");
            for (var column = (int)first.X; column < end.X; column++)
            {
                for (var row = (int)first.Z; row < end.Z; row++)
                {
                    // Rounding must not file the corner under the square before.
                    var corner = data.originalPoint + new Vector3(column, 0f, row) * size;
                    while (data.PosX2Index(corner.X) < column || data.PosZ2Index(corner.Z) < row)
                        corner += new Vector3(size / 1000f);
                    data.cells.Add(new PVSCell
                    {
                        point = corner with { Y = area.Min[1] },
                        extents = new Vector3(size, area.Max[1] - area.Min[1], size),
                        usePlanarHighQuality = area.PlanarHighQuality,
                    });
                }
            }
        }
    }

    /// <summary>The opaque triangles of the models that are shown at the start, in world space.</summary>
    private TriangleBvh BuildOccluders()
    {
        var (vertices, indices) = (new List<Vector3>(), new List<int>());
        foreach (var renderer in scene.Models.Select(model => model.Transform.GetComponent<MeshRenderer>()!).Where(IsShown))
        {
            var (mesh, matrix, first) = (SceneObjects.MeshOf(renderer)!, renderer.Transform.LocalToWorld, vertices.Count);
            vertices.AddRange(mesh.Vertices.Select(matrix.TransformPoint));
            foreach (var (part, material) in renderer.SharedMaterials.Take(mesh.SubMeshCount).Index())
            {
                if (material == null || material.RenderQueue > LastSolidQueue || material.IsKeywordEnabled("ENABLE_ALPHA_TEST"))
                    continue;
                var triangles = mesh.GetTriangles(part).Select(index => first + index);
                indices.AddRange(matrix.IsMirrored ? triangles.Reverse() : triangles);
            }
        }
        return new TriangleBvh([.. vertices], [.. indices]);
    }

    private static bool IsShown(MeshRenderer renderer)
    {
        var isShown = renderer.Enabled && renderer.ShadowCasting != ShadowCasting.ShadowsOnly;
        for (var transform = renderer.Transform; transform != null; transform = transform.Parent)
            isShown &= transform.GameObject.ActiveSelf;
        return isShown;
    }

    /// <summary>Points on the object's box, the highest first, and those where the shadows of its top land.</summary>
    private Vector3[] TargetsOf(Bounds bounds, TriangleBvh occluders)
    {
        var box = Grown(bounds);
        var points = Lattice(box.Min, box.Size, TargetSteps, TargetSteps).ToList();
        if (shadowDirection is not { } direction)
            return [.. points];
        foreach (var point in Lattice(box.Min, box.Size, TargetSteps, up: 1).Where(point => point.Y > box.Center.Y))
        {
            if (occluders.Cast(new ExactRay(point, direction), LongestShadow, out var hit))
                points.Add((Vector3)hit.Point - direction * Margin);
        }
        return [.. points];
    }
}
