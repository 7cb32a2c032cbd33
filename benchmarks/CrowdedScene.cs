using System.Numerics;
using SrpEngine;

namespace Benchmarks;

/// <summary>What it costs to cull, sort and submit 10,000 visible objects.</summary>
internal sealed class CrowdedScene : Benchmark
{
    private const double Goal = 1.8; // milliseconds

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        Fill();
        Timing.ReportFrame("10,000 objects, built-in path", Goal);
        var pipeline = DataAsset.Create<QelRenderPipelineAsset>();
        pipeline.shadow.renderingLayerMask = RenderingLayerMask.Default;
        GraphicsSettings.PipelineAsset = pipeline;
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        Timing.ReportFrame("10,000 objects, render pipeline", Goal);
        pipeline.shadow.isSupportShadow = true;
        pipeline.shadow.shadowDistance = 200f;
        pipeline.shadow.isSupportSoftShadow = true;
        Timing.ReportFrame("the same with shadows", goalMilliseconds: null);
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
            var instance = new GameObject("instance", typeof(MeshRenderer));
            instance.GetComponent<MeshFilter>()!.SharedMesh = meshes[i % 5];
            instance.GetComponent<MeshRenderer>()!.SharedMaterials = [materials[i % 4]];
            instance.Transform.Position = new Vector3(i % 100 - 50, i / 100 - 50, i % 7);
        }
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
