using System.Numerics;

namespace Engine;

/// <summary>What one pointer does: the mouse, or a finger.</summary>
[ScriptType("Engine.EventSystems.PointerEventData")]
public sealed class PointerEventData : BaseEventData
{
    public const int MousePointerId = -1;

    [ScriptMember]
    public PointerEventData()
    {
    }

    /// <summary>−1 for the mouse, from 0 for fingers.</summary>
    [ScriptMember]
    public int PointerId { get; set; } = MousePointerId;

    [ScriptMember]
    public PointerButton Button { get; set; }

    /// <summary>In screen pixels from the lower left.</summary>
    [ScriptMember]
    public Vector2 Position { get; set; }

    /// <summary>Since the last event.</summary>
    [ScriptMember]
    public Vector2 Delta { get; set; }

    /// <summary>Where the button went down.</summary>
    [ScriptMember]
    public Vector2 PressPosition { get; set; }

    /// <summary>Notches of the wheel.</summary>
    [ScriptMember]
    public Vector2 ScrollDelta { get; set; }

    /// <summary>What lies under the pointer now.</summary>
    [ScriptMember]
    public RaycastResult CurrentRaycast { get; set; }

    /// <summary>What lay under it when the button went down.</summary>
    [ScriptMember]
    public RaycastResult PressRaycast { get; set; }

    /// <summary>The object that took the press, also one that only wants the click.</summary>
    [ScriptMember]
    public GameObject? PressedObject { get; set; }

    /// <summary>The object that is dragged, or would be.</summary>
    [ScriptMember]
    public GameObject? DraggedObject { get; set; }

    /// <summary>The object that the pointer is over: it and all above it have been entered.</summary>
    [ScriptMember]
    public GameObject? EnteredObject { get; set; }

    /// <summary>That object and those above it, the innermost first.</summary>
    internal List<GameObject> Entered { get; } = [];

    [ScriptMember]
    public bool IsDragging { get; set; }

    /// <summary>False makes a drag begin with the first movement.</summary>
    [ScriptMember]
    public bool UseDragThreshold { get; set; } = true;

    /// <summary>Who gets the click if the pointer is let go over it.</summary>
    internal GameObject? ClickTarget { get; set; }

    /// <summary>Whether letting go now is a click.</summary>
    [ScriptMember]
    public bool CanClick { get; set; }

    /// <summary>The camera through which the present object is seen; none for overlays.</summary>
    [ScriptMember]
    public Camera? EnterCamera => CurrentRaycast.Camera;

    /// <summary>The camera through which the press was seen; none for overlays.</summary>
    [ScriptMember]
    public Camera? PressCamera => PressRaycast.Camera;
}
