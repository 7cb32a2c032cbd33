using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Collects debug lines in world space and draws them over the scene. Its owner calls <see cref="Submit"/> once per frame.</summary>
public sealed class Gizmos : IDisposable
{
    private const int CircleSegments = 24;

    private readonly List<Vector3> points = [];
    private readonly List<Color> colors = [];
    private readonly List<int> indices = [];
    private readonly Mesh mesh = new();
    private readonly Material material = new(Shader.Find("Brennik/Gizmos"));

    /// <summary>The colour of the lines that follow.</summary>
    public Color Color { get; set; } = Color.White;

    public void DrawLine(Vector3 from, Vector3 to)
    {
        indices.AddRange(points.Count, points.Count + 1);
        points.AddRange(from, to);
        colors.AddRange(Color, Color);
    }

    public void DrawWireSphere(Vector3 center, float radius)
    {
        DrawCircle(center, Vector3.UnitX * radius, Vector3.UnitY * radius);
        DrawCircle(center, Vector3.UnitY * radius, Vector3.UnitZ * radius);
        DrawCircle(center, Vector3.UnitZ * radius, Vector3.UnitX * radius);
    }

    /// <summary>Draws the collected lines in this frame, and forgets them.</summary>
    public void Submit()
    {
        if (points.Count == 0)
            return;
        mesh.Clear();
        mesh.SetVertices(CollectionsMarshal.AsSpan(points));
        mesh.SetColors(CollectionsMarshal.AsSpan(colors));
        mesh.SetIndices(CollectionsMarshal.AsSpan(indices), 0, MeshTopology.Lines);
        mesh.RecalculateBounds();
        Graphics.DrawMesh(mesh, Matrix4.Identity, material);
        points.Clear();
        colors.Clear();
        indices.Clear();
    }

    public void Dispose()
    {
        EngineObject.Destroy(mesh);
        EngineObject.Destroy(material);
    }

    private void DrawCircle(Vector3 center, Vector3 axisA, Vector3 axisB)
    {
        var previous = center + axisA;
        for (var segment = 1; segment <= CircleSegments; segment++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * segment / CircleSegments);
            var next = center + axisA * cos + axisB * sin;
            DrawLine(previous, next);
            previous = next;
        }
    }
}
