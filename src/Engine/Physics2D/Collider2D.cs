using System.Numerics;

namespace Engine;

/// <summary>A flat shape in the world's x and y that answers point queries and reports overlaps; it never pushes anything.</summary>
[ScriptType("Engine.Collider2D")]
public abstract class Collider2D : Behaviour
{
    private Vector2[] worldOutline = [];

    /// <summary>A trigger reports the colliders that enter it, to the <see cref="ITriggerListener2D"/> components of both objects.</summary>
    [Saved, ScriptMember] public bool IsTrigger { get; set; }

    /// <summary>Shifts the shape in the object's local space.</summary>
    [Saved, ScriptMember] public Vector2 Offset { get; set; }

    /// <summary>The polygon in the world, as of the last <see cref="UpdateOutline"/>.</summary>
    internal ReadOnlySpan<Vector2> WorldOutline => worldOutline;

    /// <summary>The box around <see cref="WorldOutline"/>.</summary>
    internal Bounds WorldBounds { get; private set; }

    private protected abstract int CornerCount { get; }

    /// <summary>Whether a point in the world's x and y lies inside the shape; false while the collider is disabled.</summary>
    [ScriptMember]
    public bool OverlapPoint(Vector2 point)
    {
        UpdateOutline();
        return IsActiveAndEnabled && Polygons.Contains(worldOutline, point);
    }

    internal void UpdateOutline()
    {
        if (worldOutline.Length != CornerCount)
            worldOutline = new Vector2[CornerCount];
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        for (var i = 0; i < worldOutline.Length; i++)
        {
            worldOutline[i] = Transform.PointToWorld(new Vector3(Corner(i) + Offset, 0f)).AsVector2();
            min = Vector2.Min(min, worldOutline[i]);
            max = Vector2.Max(max, worldOutline[i]);
        }
        WorldBounds = Bounds.FromMinMax(new Vector3(min, 0f), new Vector3(max, 0f));
    }

    protected override void OnEnable() => Physics2D.Add(this);

    protected override void OnDisable() => Physics2D.Remove(this);

    /// <summary>A corner of the shape in the object's local space.</summary>
    private protected abstract Vector2 Corner(int index);
}
