using System.Numerics;

namespace Engine;

/// <summary>The state of one pointer: a mouse button or a finger.</summary>
[ScriptType("Engine.EventSystems.PointerEventData", MayBeNil = true)]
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

    /// <summary>The movement since the last event, in pixels.</summary>
    [ScriptMember]
    public Vector2 Delta { get; set; }

    /// <summary>Where the button went down.</summary>
    [ScriptMember]
    public Vector2 PressPosition { get; set; }

    /// <summary>The wheel movement, in notches.</summary>
    [ScriptMember]
    public Vector2 ScrollDelta { get; set; }

    /// <summary>The topmost hit under the pointer now.</summary>
    [ScriptMember]
    public RaycastResult CurrentRaycast { get; set; }

    /// <summary>The topmost hit when the button went down.</summary>
    [ScriptMember]
    public RaycastResult PressRaycast { get; set; }

    /// <summary>The object that handled the press, or failing that the one that handles clicks.</summary>
    [ScriptMember]
    public GameObject? PressedObject { get; set; }

    /// <summary>The object that is dragged, or would be.</summary>
    [ScriptMember]
    public GameObject? DraggedObject { get; set; }

    /// <summary>The hovered object; it and all its ancestors have received an enter event.</summary>
    [ScriptMember]
    public GameObject? EnteredObject { get; set; }

    /// <summary>The hovered object and its ancestors, innermost first.</summary>
    internal List<GameObject> Entered { get; } = [];

    /// <summary>Where on the <see cref="ClickTarget"/> the button went down.</summary>
    internal Vector2 PressPoint { get; set; }

    [ScriptMember]
    public bool IsDragging { get; set; }

    /// <summary>False makes a drag begin with the first movement.</summary>
    [ScriptMember]
    public bool UseDragThreshold { get; set; } = true;

    /// <summary>The object that receives the click if the pointer is released over it.</summary>
    internal GameObject? ClickTarget { get; set; }

    /// <summary>Whether releasing now counts as a click.</summary>
    [ScriptMember]
    public bool CanClick { get; set; }

    /// <summary>The camera that renders the hovered object; null for overlays.</summary>
    [ScriptMember]
    public Camera? EnterCamera => CurrentRaycast.Camera;

    /// <summary>The camera that rendered the pressed object; null for overlays.</summary>
    [ScriptMember]
    public Camera? PressCamera => PressRaycast.Camera;
}
