using System.Numerics;

namespace Engine;

[ScriptType("Engine.EventSystems.MoveDirection")]
public enum MoveDirection { Left = 0, Up = 1, Right = 2, Down = 3, None = 4 }

/// <summary>The data of a navigation event from the arrow keys.</summary>
[ScriptType("Engine.EventSystems.AxisEventData", MayBeNil = true)]
public sealed class AxisEventData : BaseEventData
{
    [ScriptMember]
    public AxisEventData()
    {
    }

    [ScriptMember]
    public Vector2 MoveVector { get; set; }

    [ScriptMember]
    public MoveDirection Direction { get; set; } = MoveDirection.None;
}
