namespace Engine;

/// <summary>Room kept free along the four edges of a rectangle.</summary>
[Saved]
[ScriptType("Engine.Padding")]
public struct Padding(int left, int right, int top, int bottom)
{
    public int Left = left;
    public int Right = right;
    public int Top = top;
    public int Bottom = bottom;

    public readonly int Horizontal => Left + Right;

    public readonly int Vertical => Top + Bottom;
}
