using System.Diagnostics;
using System.Numerics;
using SrpEngine;

namespace Benchmarks;

/// <summary>What it costs to cull, sort and submit 10,000 visible objects.</summary>
internal static class CrowdedScene
{
    private const int WarmUpFrames = 200;
    private const int MeasuredFrames = 300;

    public static void Run()
    {
        Fill();
        Measure("10,000 objects, built-in path");
        var pipeline = DataAsset.Create<QelRenderPipelineAsset>();
        pipeline.shadow.renderingLayerMask = RenderingLayerMask.Default;
        GraphicsSettings.PipelineAsset = pipeline;
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        Measure("10,000 objects, render pipeline");
        pipeline.shadow.isSupportShadow = true;
        pipeline.shadow.shadowDistance = 200f;
        pipeline.shadow.isSupportSoftShadow = true;
        Measure("the same with shadows", goal: null);
    }

    private static void Fill()
    {
        var camera = new GameObject("camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -150);
        var sun = new GameObject("sun").AddComponent<Light>();
        sun.Type = LightType.Directional;
        sun.Shadows = LightShadows.Soft;
        var meshes = Enumerable.Range(3, 5).Select(Ring).ToArray();
        var materials = Enumerable.Range(0, 4).Select(_ => new Material(Shader.Find("Brennik/Lit"))).ToArray();
        for (var i = 0; i < 10_000; i++)
        {
            var thing = new GameObject("thing", typeof(MeshRenderer));
            thing.GetComponent<MeshFilter>()!.SharedMesh = meshes[i % 5];
            thing.GetComponent<MeshRenderer>()!.SharedMaterials = [materials[i % 4]];
            thing.Transform.Position = new Vector3(i % 100 - 50, i / 100 - 50, i % 7);
        }
    }

    private static void Measure(string what, double? goal = 1.8)
    {
        for (var i = 0; i < WarmUpFrames; i++)
            Frame.Run();
        var times = new double[MeasuredFrames];
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            Frame.Run();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Array.Sort(times);
        Report.AtMost(what, times[times.Length / 2], "ms", goal);
        Report.AtMost("allocated by such a frame", allocated / times.Length, "bytes", 0);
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
