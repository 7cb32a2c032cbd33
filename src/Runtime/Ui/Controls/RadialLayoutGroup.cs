using System.Numerics;

namespace Brennik;

/// <summary>Places its children, the inactive ones too, on a circle around its pivot.</summary>
public sealed class RadialLayoutGroup : LayoutGroup
{
    /// <summary>The circle's radius.</summary>
    public float distance;

    /// <summary>In degrees. Their difference is the arc that the children share.</summary>
    public float minAngle, maxAngle;

    /// <summary>The first child's angle, in degrees anticlockwise from the right.</summary>
    public float startAngle;

    public override void CalculateVerticalInput()
    {
    }

    public override void PlaceHorizontally() => CalculateRadial();

    public override void PlaceVertically() => CalculateRadial();

    private void CalculateRadial()
    {
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i) is not RectTransform child)
                continue;
            var (sin, cos) = MathF.SinCos((startAngle + (maxAngle - minAngle) / Transform.ChildCount * i) * Maths.DegreesToRadians);
            child.Place(0, anchor: 0.5f, child.SizeDelta.X);
            child.Place(1, anchor: 0.5f, child.SizeDelta.Y);
            child.Pivot = new Vector2(0.5f);
            child.LocalPosition = new Vector3(cos, sin, 0f) * distance;
        }
    }
}
