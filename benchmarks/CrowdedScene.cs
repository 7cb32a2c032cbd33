using System.Diagnostics;
using System.Numerics;

namespace Benchmarks;

/// <summary>What it costs to cull, sort and submit 10,000 visible objects.</summary>
internal static class CrowdedScene
{
    public static void Run()
    {
        var camera = new GameObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -150);
        new GameObject("sun").AddComponent<Light>().Type = LightType.Directional;
        var meshes = Enumerable.Range(3, 5).Select(Ring).ToArray();
        var materials = Enumerable.Range(0, 4).Select(_ => new Material(Shader.Find("Brennik/Lit"))).ToArray();
        for (var i = 0; i < 10_000; i++)
        {
            var thing = new GameObject("thing", typeof(MeshRenderer));
            thing.GetComponent<MeshFilter>()!.SharedMesh = meshes[i % 5];
            thing.GetComponent<MeshRenderer>()!.SharedMaterials = [materials[i % 4]];
            thing.Transform.Position = new Vector3(i % 100 - 50, i / 100 - 50, i % 7);
        }
        for (var i = 0; i < 200; i++)
            Frame.Run();
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var times = new double[300];
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            Frame.Run();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Array.Sort(times);
        Console.WriteLine($"median {times[150]:0.000} ms, best {times[0]:0.000} ms, {allocated / times.Length} bytes a frame");
    }

    private static Mesh Ring(int sides)
    {
        var mesh = new Mesh();
        var vertices = new Vector3[sides + 1];
        var triangles = new List<int>();
        for (var i = 0; i < sides; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / sides);
            vertices[i + 1] = new Vector3(cos, sin, 0) * 0.4f;
            triangles.AddRange([0, (i + 1) % sides + 1, i + 1]);
        }
        mesh.SetVertices(vertices);
        mesh.SetTriangles([.. triangles], 0);
        mesh.RecalculateNormals();
        mesh.RecalculateBounds();
        return mesh;
    }
}
