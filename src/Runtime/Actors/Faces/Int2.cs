namespace SrpEngine.PinchFace;

/// <summary>A size or a position in texels.</summary>
[Saved]
public record struct Int2(int X, int Y)
{
    public int X = X;
    public int Y = Y;
}
