/// <summary>The projection of the mesh-terrain painter's preview.</summary>
[Saved]
public sealed class QZPainterPreviewProject
{
    public float orthographicSize;
}
