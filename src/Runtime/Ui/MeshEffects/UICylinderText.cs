namespace Brennik;

/// <summary>Wraps a text around a vertical cylinder whose axis runs through the pivot.</summary>
public sealed class UICylinderText : MeshEffect
{
    public float radius = 220f;

    public override void ModifyMesh(UiMeshBuilder mesh)
    {
        if (!IsActiveAndEnabled || radius == 0f)
            return;
        foreach (ref var vertex in mesh.Vertices)
        {
            var (sin, cos) = MathF.SinCos(vertex.Position.X / radius);
            vertex.Position = vertex.Position with { X = radius * sin, Z = -radius * cos };
        }
    }
}
