namespace Brennik;

/// <summary>Flips a graphic about the centre of its rectangle, also while this component is disabled. Changes show at the next rebuild.</summary>
public sealed class UIFlippable : MeshEffect
{
    [Saved("horizontal")]
    public bool Horizontal { get; set; }

    [Saved("veritical")]
    public bool Vertical { get; set; }

    public override void ModifyMesh(UiMeshBuilder mesh)
    {
        var center = RectTransform.Rect.Center;
        foreach (ref var vertex in mesh.Vertices)
        {
            if (Horizontal)
                vertex.Position.X = 2f * center.X - vertex.Position.X;
            if (Vertical)
                vertex.Position.Y = 2f * center.Y - vertex.Position.Y;
        }
    }
}
