using System.Numerics;

namespace Engine;

/// <summary>A finger on the screen, or the mouse with its left button held, as the gesture recogniser tracks it.</summary>
[ScriptType("Gesture.Finger")]
public sealed class Finger
{
    internal Finger(int index, Vector2 position, bool isMouse, bool isOverUi)
    {
        Index = index;
        StartPosition = Position = ReportedPosition = Anchor = position;
        IsMouse = isMouse;
        IsOverUi = isOverUi;
    }

    [ScriptMember] public int Index { get; }

    [ScriptMember] public Vector2 StartPosition { get; }

    [ScriptMember] public Vector2 Position { get; internal set; }

    /// <summary>Whether the finger came down on a UI raycast target.</summary>
    [ScriptMember] public bool IsOverUi { get; }

    internal bool IsMouse { get; }

    internal FingerRole Role { get; set; }

    /// <summary>Where it came down, or joined the latest pinch: as long as it stays near, it may tap.</summary>
    internal Vector2 Anchor { get; set; }

    /// <summary>Whether it was moved in a pinch, or the finger beside it.</summary>
    internal bool HasPinched { get; set; }

    /// <summary>Where the finger was when its events were last raised.</summary>
    internal Vector2 ReportedPosition { get; set; }

    internal Gesture ToGesture() => new()
    {
        FingerIndex = Index,
        StartPosition = StartPosition,
        Position = Position,
        SwipeVector = Position - ReportedPosition,
        IsOverUi = IsOverUi,
    };
}
