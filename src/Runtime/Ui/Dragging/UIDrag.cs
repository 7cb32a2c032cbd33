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
    private Action? beginDragCallback;
    private Action? endDragCallback;
    private DropCallBackAction? dropCallback;
    private Vector3 orginalPos;
    private Canvas? liftedCanvas;

    /// <summary>The sorting to restore on the object's own canvas; null if the canvas was added for the drag.</summary>
    private (bool Overrides, int Order)? ownSorting;

    /// <summary>Receives the payload and the object that was dropped.</summary>
    [ScriptType("UIDrag.DropCallBackAction")]
    public delegate void DropCallBackAction(object? dragData, GameObject dragGo);

    [ScriptMember] public void SetDragData(object? data) => dragData = data;

    [ScriptMember] public object? GetDragData() => dragData;

    [ScriptMember] public void SetIsCanDrag(bool value) => isCanDrag = value;

    [ScriptMember] public void SetIsCanDrop(bool value) => isCanDrop = value;

    /// <summary>Whether the object returns to where it was when the drag ends.</summary>
    [ScriptMember] public void SetIsResumePos(bool value) => isResumePos = value;

    [ScriptMember] public void ListenBeginDragCallback(Action cb) => beginDragCallback += cb;

    [ScriptMember] public void UnListenBeginDragCallback(Action cb) => beginDragCallback -= cb;

    [ScriptMember] public void ListenEndDragCallback(Action cb) => endDragCallback += cb;

    [ScriptMember] public void UnListenEndDragCallback(Action cb) => endDragCallback -= cb;

    [ScriptMember] public void ListenDropCallback(DropCallBackAction cb) => dropCallback += cb;

    [ScriptMember] public void UnListenDropCallback(DropCallBackAction cb) => dropCallback -= cb;

    [ScriptMember]
    public void OnBeginDrag(PointerEventData data)
    {
        if (!isCanDrag)
            return;
        if (liftedCanvas == null)
            Lift();
        orginalPos = Transform.Position;
        beginDragCallback?.Invoke();
        Log.Info("OnBeginDrag");
    }

    [ScriptMember]
    public void OnDrag(PointerEventData data)
    {
        if (isCanDrag && Transform is RectTransform rect && rect.TryScreenToWorld(data.Position, data.PressCamera, out var point))
            rect.Position = point;
    }

    [ScriptMember]
    public void OnEndDrag(PointerEventData data)
    {
        if (isCanDrag)
            EndDrag();
    }

    [ScriptMember]
    public void OnDrop(PointerEventData data)
    {
        if (!isCanDrop || data.DraggedObject.OrNull()?.GetComponent<UIDrag>() is not { } dragged)
            return;
        dropCallback?.Invoke(dragged.dragData, dragged.GameObject);
        Log.Info("OnDrop");
    }

    /// <summary>Puts the object back into its draw order, and to its position unless that is switched off.</summary>
    [ScriptMember]
    public void Resume()
    {
        // Zero stands for an object that hasn't been dragged yet.
        if (isResumePos && !orginalPos.Equals(Vector3.Zero))
            Transform.Position = orginalPos;
        if (liftedCanvas != null && ownSorting is { } sorting)
            (liftedCanvas.OverrideSorting, liftedCanvas.SortingOrder) = sorting;
        else
            Destroy(liftedCanvas);
        liftedCanvas = null;
    }

    // An object that is hidden during its drag, as by the drop that uses it up, gets no end-of-drag event.
    protected override void OnDisable()
    {
        if (liftedCanvas != null)
            EndDrag();
    }

    private void EndDrag()
    {
        Resume();
        endDragCallback?.Invoke();
        Log.Info("OnEndDrag");
    }

    // The added canvas has no raycaster, so the pointer reaches the drop target beneath the object.
    private void Lift()
    {
        ownSorting = GetComponent<Canvas>() is { } own ? (own.OverrideSorting, own.SortingOrder) : null;
        liftedCanvas = GameObject.GetOrAddComponent<Canvas>();
        liftedCanvas.OverrideSorting = true;
        liftedCanvas.SortingOrder = DragSortingOrder;
    }
}
