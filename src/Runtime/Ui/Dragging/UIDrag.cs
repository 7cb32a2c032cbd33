using System.Numerics;

/// <summary>Lets an object be dragged above everything else and dropped on another one, which receives its payload.</summary>
[ScriptType]
public sealed class UIDrag : Behaviour, IBeginDragHandler, IDragHandler, IEndDragHandler, IDropHandler
{
    private const int DragSortingOrder = 999999;

    [Saved] private bool isCanDrag;
    [Saved] private bool isCanDrop;
    [Saved] private bool isResumePos = true;

    private object? dragData;
    [OutlivesUse] private Action? beginDragCallback;
    [OutlivesUse] private Action? endDragCallback;
    [OutlivesUse] private DropCallBackAction? dropCallback;

    /// <summary>What the object lay in when its drag began, and where in there.</summary>
    private Transform? home;
    private Vector3 orginalPos;
    private Transform? originalParent;
    private Canvas? liftedCanvas;

    /// <summary>The order in which the object was drawn before its drag.</summary>
    private int groundOrder;

    /// <summary>How far above or behind the object each part is drawn during the drag.</summary>
    private readonly Dictionary<Component, int> places = [];

    /// <summary>The pointer that holds the object; others can't drag it.</summary>
    private PointerEventData? holder;

    /// <summary>Lies over the orders that models and effects get from their group meanwhile.</summary>
    private readonly OverrideSet lifted = new(rank: 2);
    private readonly Descendants<Component> parts;
    private Component[] liftedParts = [];
    private bool isCanvasAdded;

    public UIDrag() => parts = new Descendants<Component>(this);

    /// <summary>Receives the payload and the object that was dropped.</summary>
    [ScriptType("UIDrag.DropCallBackAction")]
    public delegate void DropCallBackAction(object? dragData, GameObject dragGo);

    [ScriptMember] public void SetDragData(object? data) => dragData = data;

    [ScriptMember] public object? GetDragData() => dragData;

    [ScriptMember] public void SetIsCanDrag(bool value) => isCanDrag = value;

    [ScriptMember] public void SetIsCanDrop(bool value) => isCanDrop = value;

    /// <summary>Whether the object returns to where it was when the drag ends.</summary>
    [ScriptMember] public void SetIsResumePos(bool value) => isResumePos = value;

    [ScriptMember] public void ListenBeginDragCallback(Action? cb) => beginDragCallback += cb;

    [ScriptMember] public void UnListenBeginDragCallback(Action? cb) => beginDragCallback -= cb;

    [ScriptMember] public void ListenEndDragCallback(Action? cb) => endDragCallback += cb;

    [ScriptMember] public void UnListenEndDragCallback(Action? cb) => endDragCallback -= cb;

    [ScriptMember] public void ListenDropCallback(DropCallBackAction? cb) => dropCallback += cb;

    [ScriptMember] public void UnListenDropCallback(DropCallBackAction? cb) => dropCallback -= cb;

    [ScriptMember]
    public void OnBeginDrag(PointerEventData? data)
    {
        if (!isCanDrag)
        {
            PassToParent(data);
            return;
        }
        if (!IsHeldBy(data))
        {
            data?.DraggedObject = null;
            return;
        }
        holder = data;
        if (liftedCanvas == null)
            Lift();
        // From the world's origin there is no way back.
        home = Transform.Position.Equals(Vector3.Zero) ? null : Transform.Parent;
        orginalPos = Transform.LocalPosition;
        beginDragCallback.Raise();
        // The callback may have moved the object to a layer of its own.
        originalParent = Transform.Parent;
        Log.Info("OnBeginDrag");
    }

    [ScriptMember]
    public void OnDrag(PointerEventData data)
    {
        if (isCanDrag && IsHeldBy(data) && Transform is RectTransform rect && rect.TryScreenToWorld(data.Position, data.PressCamera, out var point))
            rect.Position = point;
    }

    [ScriptMember]
    public void OnEndDrag(PointerEventData? data)
    {
        // A drop may have locked the object, which must come back down all the same.
        if ((isCanDrag || liftedCanvas != null) && IsHeldBy(data))
            EndDrag();
    }

    [ScriptMember]
    public void OnDrop(PointerEventData data)
    {
        if (!isCanDrop || data.DraggedObject.OrNull()?.GetComponent<UIDrag>() is not { } dragged)
            return;
        Events.CallEach(dropCallback, dragged, static (listener, item) => listener(item.dragData, item.GameObject));
        Log.Info("OnDrop");
    }

    /// <summary>Puts the object back into its draw order, and to its position unless that is switched off.</summary>
    [ScriptMember]
    public void Resume()
    {
        if (isResumePos && home != null && !HasNewParent)
            Transform.Position = home.PointToWorld(orginalPos);
        lifted.Clear();
        places.Clear();
        if (isCanvasAdded)
            Destroy(liftedCanvas);
        liftedCanvas = null;
    }

    // What comes to the object during its drag goes up, too, and what leaves it comes down.
    protected override void OnLateFrame()
    {
        if (liftedCanvas != null && !ReferenceEquals(liftedParts, parts.All))
            Lift();
    }

    // An object that is hidden during its drag, as by the drop that uses it up, gets no end-of-drag event.
    protected override void OnDisable()
    {
        if (liftedCanvas == null)
            return;
        // By the time that it is shown again it may be another thing, as the cell of a list.
        holder?.DraggedObject = null;
        EndDrag();
    }

    protected override void OnFreed() => home = null;

    private void EndDrag()
    {
        Resume();
        endDragCallback.Raise();
        Log.Info("OnEndDrag");
    }

    /// <summary>Whether a drop has put the object elsewhere, as into the slot of a bag.</summary>
    private bool HasNewParent => liftedCanvas != null && Transform.Parent != originalParent;

    private bool IsHeldBy(PointerEventData? data) => liftedCanvas == null || data?.PointerId == holder?.PointerId;

    /// <summary>Hands the drag of an object that is locked to what it lies in, such as a list.</summary>
    private void PassToParent(PointerEventData? data)
    {
        var receiver = UiEvent.Drag.FindReceiver(Transform.Parent.OrNull()?.GameObject);
        if (data is null || receiver == null || GameObject.GetComponents<IDragHandler>().Length > 1)
            return;
        data.DraggedObject = receiver;
        UiEvent.InitializePotentialDrag.Send(receiver, data);
        UiEvent.BeginDrag.Send(receiver, data);
    }

    private void Lift()
    {
        lifted.Clear();
        var isOnGround = liftedCanvas == null;
        if (liftedCanvas == null)
        {
            isCanvasAdded = GetComponent<Canvas>() == null;
            liftedCanvas = GameObject.GetOrAddComponent<Canvas>();
            groundOrder = liftedCanvas.SortingCanvas.SortingOrder;
        }
        liftedParts = parts.All;
        // The pointer must reach the drop target beneath the object.
        foreach (var raycaster in liftedParts.OfType<GraphicRaycaster>())
            lifted.Set(Behaviour.SuspendedState, raycaster, true);
        // What is drawn apart from the object's canvas keeps its place above or behind it.
        foreach (var renderer in liftedParts.OfType<Renderer>())
            lifted.Set(Renderer.SortingOrderState, renderer, InTheAir(renderer, renderer.SortingOrder, renderer.GetComponentInParent<EmbeddedGraphic>(includeInactive: true)));
        foreach (var canvas in liftedParts.OfType<Canvas>())
            lifted.Set(Canvas.SortingOrderState, canvas, InTheAir(canvas, canvas.SortingOrder, canvas.GetComponent<UIOverrideOrder>()));
        lifted.Set(Canvas.OverrideSortingState, liftedCanvas, true);
        lifted.Set(Canvas.SortingOrderState, liftedCanvas, DragSortingOrder);

        int InTheAir(Component part, int order, Behaviour? member)
        {
            if (!places.TryGetValue(part, out var place))
            {
                // A group places its members when they are first shown. Until then, only a renderer's rank in its effect or model is known.
                if (member == null || (isOnGround && member.IsActiveAndEnabled))
                    place = order - groundOrder;
                else if (member is UIEffect { orderOffset: < 0 })
                    place = -1;
                else if (part is Renderer renderer)
                    place = Math.Max(Renderer.SortingOrderState.OwnValue(renderer), 0);
                places[part] = place = place < 0 ? place : place + 1;
            }
            return DragSortingOrder + place;
        }
    }
}
