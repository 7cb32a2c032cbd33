/*
 * Holds four whole-number insets and adds up opposite edges, the totals that layout groups add to
 * their reported sizes and subtract when placing children.
 */
namespace Engine;

/// <summary>Insets along the four edges of a rectangle.</summary>
[Saved]
[ScriptType("Engine.UI.Padding")]
[method: ScriptMember]
public struct Padding(int left, int right, int top, int bottom)
{
    [ScriptMember] public int Left = left;
    [ScriptMember] public int Right = right;
    [ScriptMember] public int Top = top;
    [ScriptMember] public int Bottom = bottom;

    public readonly int Horizontal => Left + Right;

    public readonly int Vertical => Top + Bottom;
}
