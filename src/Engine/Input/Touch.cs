using System.Numerics;

namespace Engine;

[ScriptType("Engine.TouchPhase")]
public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger on the screen. Each touch is seen at least once as begun and once as ended or cancelled.</summary>
/// <param name="Finger">From 0; a finger keeps its number until it is lifted.</param>
/// <param name="Phase">What happened to it this frame.</param>
/// <param name="Position">In screen pixels from the lower left.</param>
/// <param name="Delta">How far it moved this frame.</param>
[ScriptType("Engine.Touch")]
public readonly record struct Touch(
    [property: ScriptMember] int Finger, [property: ScriptMember] TouchPhase Phase,
    [property: ScriptMember] Vector2 Position, [property: ScriptMember] Vector2 Delta);
