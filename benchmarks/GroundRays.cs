/*
 * Casts rays at the same ground in two forms, a triangle mesh and a height field, both built from
 * one array of heights. The mesh is destroyed before the field is made, so that the rays meet one
 * collider at a time. Best times batches of rays and keeps the fastest.
 */
using System.Diagnostics;
using System.Numerics;

namespace Benchmarks;

/// <summary>What it costs to find the ground under a point, on a ground of 131,072 triangles.</summary>
internal sealed class GroundRays : Benchmark
{
    private const int Cells = 256;
    private const int Batch = 1000;

    public override void Run()
    {
        var heights = new float[Cells + 1, Cells + 1];
        var vertices = new Vector3[heights.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            // A row of 256 cells has 257 vertices: i = 258 is x = 1, z = 1. The heights lie
            // between 0.08 and 0.92 before they are scaled by 100.
            var (x, z) = (i % (Cells + 1), i / (Cells + 1));
            heights[z, x] = 0.5f + 0.4f * MathF.Sin(x * 0.05f) * MathF.Cos(z * 0.07f) + 0.02f * MathF.Sin(i);
            vertices[i] = new Vector3(x * 4f, heights[z, x] * 100f, z * 4f);
        }
        var triangles = new int[Cells * Cells * 6];
        for (var i = 0; i < Cells * Cells; i++)
        {
            // Counts in vertices, of which a row has one more than it has cells: cell 256 starts
            // the second row at vertex 257.
            var a = i / Cells * (Cells + 1) + i % Cells;
            int[] cell = [a, a + Cells + 2, a + 1, a, a + Cells + 1, a + Cells + 2];
            cell.CopyTo(triangles, i * 6);
        }
        var mesh = new GameObject("ground").AddComponent<MeshCollider>();
        mesh.Mesh = new Mesh { Vertices = vertices, Triangles = triangles };
        Measure("mesh");
        EngineObject.DestroyNow(mesh.GameObject);

        var field = new GameObject("ground").AddComponent<HeightFieldCollider>();
        field.Field = new HeightField(new Vector3(1024f, 100f, 1024f), heights);
        Measure("height field");
        EngineObject.DestroyNow(field.GameObject);
    }

    private static void Measure(string ground)
    {
        const double slowest = 1.7;
        Report.AtMost($"ray straight down at a {ground} of 131,072 triangles", Best(-Vector3.UnitY), "µs", slowest);
        Report.AtMost($"oblique ray at a {ground} of 131,072 triangles", Best(new Vector3(0.5f, -0.3f, 0.4f)), "µs", slowest);
    }

    private static double Best(Vector3 direction)
    {
        // The same seed gives both grounds the same targets.
        var random = new Random(1);
        var best = double.PositiveInfinity;
        for (var batch = 0; batch < 500; batch++)
        {
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < Batch; i++)
            {
                // Aims at height 50 within the ground, from 10,000 directions back: straight down,
                // the ray starts at y = 10,050.
                var target = new Vector3(random.NextSingle() * 1000f + 10f, 50f, random.NextSingle() * 1000f + 10f);
                Physics.Raycast(target - direction * 10_000f, direction, out _);
            }
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMicroseconds / Batch);
        }
        return best;
    }
}
