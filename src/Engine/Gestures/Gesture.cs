using System.Numerics;

[assembly: Engine.ScriptForeignType(typeof(Action<Engine.Gesture>), "Gesture.Handler")]

namespace Engine;

/// <summary>The argument of every gesture event. Positions are screen pixels from the lower left.</summary>
[ScriptType("Gesture")]
public readonly record struct Gesture
{
    /// <summary>The left mouse button is finger 0.</summary>
    [ScriptMember] public int FingerIndex { get; init; }

    [ScriptMember] public Vector2 StartPosition { get; init; }

    /// <summary>Where the finger is; for a pinch, the middle between both.</summary>
    [ScriptMember] public Vector2 Position { get; init; }

    /// <summary>How far the finger has moved in this frame.</summary>
    [ScriptMember] public Vector2 SwipeVector { get; init; }

    /// <summary>The change of the distance between two fingers in this frame; positive when they spread.</summary>
    [ScriptMember] public float PinchDelta { get; init; }

    /// <summary>Whether the finger came down on a UI raycast target; for a pinch, whether one of both did or the mouse wheel was turned over one.</summary>
    [ScriptMember] public bool IsOverUi { get; init; }

    [ScriptMember]
    public SwipeDirection Direction => (Position - StartPosition) switch
    {
        { X: 0f, Y: 0f } => SwipeDirection.None,
        var way when MathF.Abs(way.X) >= MathF.Abs(way.Y) => way.X < 0f ? SwipeDirection.Left : SwipeDirection.Right,
        var way => way.Y < 0f ? SwipeDirection.Down : SwipeDirection.Up,
    };
}
