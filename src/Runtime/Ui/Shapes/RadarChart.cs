using System.Numerics;

namespace Brennik;

/// <summary>The base of a radar chart's graphics. Spokes run clockwise from the top, and a volume of 1 reaches the rectangle's edge.</summary>
public abstract class RadarChart : MaskableGraphic
{
    /// <summary>The length of a volume of 1, as a fraction of the rectangle's size.</summary>
    protected const float Radius = 0.5f;

    /// <summary>The number of spokes.</summary>
    [Saved] internal int verticesCount = 5;

    /// <summary>The volume of the outer ring, and the largest that is shown.</summary>
    [Saved] internal float maxVolume = 1f;

    /// <summary>Converts fractions of the rectangle, from its lower left corner, to a local position.</summary>
    public Vector2 CreatePos(float u, float v) => (new Vector2(u, v) - RectTransform.Pivot) * RectTransform.Rect.Size;

    /// <summary>The direction of a spoke, turned anticlockwise by an angle in radians.</summary>
    protected Vector2 Spoke(int index, float turn = 0f)
    {
        var (sin, cos) = MathF.SinCos(MathF.PI / 2f - MathF.Tau / verticesCount * index + turn);
        return new Vector2(cos, sin);
    }

    /// <summary>Adds a vertex at an offset from the centre, in fractions of the rectangle.</summary>
    protected void AddVertex(UiMeshBuilder mesh, Vector2 offset) =>
        mesh.AddVertex(new Vector3(CreatePos(offset.X + 0.5f, offset.Y + 0.5f), 0f), Color32.From(Color), Vector2.Zero);
}
