namespace Brennik;

/// <summary>Holds how an editor draws a box collider; it removes itself at run time.</summary>
public sealed class DrawColorBoxColider : Behaviour
{
    [Layer] public int _layer;

    public Color Color = Color.Black;

    protected override void OnCreate() => Destroy(this);
}
