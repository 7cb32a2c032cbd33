/*
 * Fills the present scene and hands back the renderers, so that a caller can still change their
 * materials before it runs frames. Meshes and materials are made first and dealt out in turn by
 * index, so their counts decide how much the objects share.
 */
using System.Numerics;

namespace Benchmarks;

/// <summary>Builds a camera, a sun and up to 10,000 small objects, all of them in view.</summary>
internal static class Crowd
{
    public static MeshRenderer[] Create(int count, int materialCount, int meshCount = 5)
    {
        var camera = new GameObject("camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -150);
        var sun = new GameObject("sun").AddComponent<Light>();
        sun.Type = LightType.Directional;
        sun.Shadows = LightShadows.Soft;
        var meshes = Enumerable.Range(3, meshCount).Select(Ring).ToArray();
        var materials = Enumerable.Range(0, materialCount).Select(_ => new Material(Shader.Find("Brennik/Lit"))).ToArray();
        var renderers = new MeshRenderer[count];
        for (var i = 0; i < count; i++)
        {
            var instance = new GameObject("instance", typeof(MeshRenderer));
            // Only a MeshRenderer was asked for above, so this relies on a MeshFilter coming with
            // it.
            instance.GetComponent<MeshFilter>()!.SharedMesh = meshes[i % meshCount];
            renderers[i] = instance.GetComponent<MeshRenderer>()!;
            renderers[i].SharedMaterials = [materials[i % materialCount]];
            // Rows of 100 fill upwards from y = -50: object 250 lands at (0, -48, 5).
            instance.Transform.Position = new Vector3(i % 100 - 50, i / 100 - 50, i % 7);
        }

        return renderers;
    }

    public static Mesh Ring(int sides)
    {
        var mesh = new Mesh();
        // Element 0 stays zero as the centre of the fan, so the rim starts at 1.
        var vertices = new Vector3[sides + 1];
        var triangles = new List<int>();
        for (var i = 0; i < sides; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / sides);
            vertices[i + 1] = new Vector3(cos, sin, 0) * 0.4f;
            // The modulo closes the fan: 3 sides give (0, 2, 1), (0, 3, 2) and (0, 1, 3).
            triangles.AddRange([0, (i + 1) % sides + 1, i + 1]);
        }
        mesh.SetVertices(vertices);
        mesh.SetTriangles([.. triangles], 0);
        mesh.RecalculateNormals();
        mesh.RecalculateBounds();
        return mesh;
    }
}
