using System.Globalization;
using System.Numerics;

/// <summary>
/// Turns the scroll view on its object into an endless strip of equal items. A fixed set of items is moved from one end of the strip
/// to the other as the view scrolls, and a script function fills each moved item for its new logical index.
/// </summary>
[ScriptType]
[Requires(typeof(ScrollRect))]
public sealed partial class LoopScrollView : Behaviour
{
    /// <summary>Items beyond those that fit into the viewport: two at each end.</summary>
    private const int SpareItems = 4;

    [ScriptMember] public bool isVertical;
    [ScriptMember] public GameObject? childItemPrefab;

    /// <summary>The items' parent inside the scroll view's content; it is created if it is missing.</summary>
    [ScriptMember] public GameObject? loopRoot;

    /// <summary>Fills an item for a logical index.</summary>
    [NotSaved, ScriptMember] public Action<GameObject, int>? flushAction;

    [NotSaved, ScriptMember] public int childCount;
    [NotSaved, ScriptMember] public int showChildCount;

    /// <summary>The strip's length minus the viewport's.</summary>
    [NotSaved, ScriptMember] public float moveDistance;

    /// <summary>The logical index of the strip's first item, which may be negative.</summary>
    [NotSaved, ScriptMember] public int firstGoIndex;

    /// <summary>The items in strip order.</summary>
    [NotSaved, ScriptMember] public LinkedList<GameObject> goLinkedList = [];

    /// <summary>A request from before there were items, as scripts fill tabs that were never open.</summary>
    private bool isFlushPending;

    private float childSize;
    private float viewSize;

    /// <summary>The distance from one item to the next: its length and the gap after it.</summary>
    private float pitch;

    private RectTransform loopRootRect = null!;
    private LinearLayoutGroup contentGroup = null!;
    private ScrollRect scrollRect = null!;

    public int Axis => isVertical ? 1 : 0;

    /// <summary>The direction in which the content moves when the view scrolls towards higher indices.</summary>
    private Vector2 Forward => isVertical ? Vector2.UnitY : -Vector2.UnitX;

    [ScriptMember] public float GetChildSize() => childSize;

    [ScriptMember] public float GetViewSize() => viewSize;

    /// <summary>Sets <see cref="flushAction"/>, replacing any earlier one.</summary>
    [ScriptMember] public void AddFlushListener(Action<GameObject, int>? action) => flushAction = action;

    /// <summary>Fills every item again, from the front.</summary>
    [ScriptMember]
    public void FlushAllChild()
    {
        isFlushPending = goLinkedList.Count == 0;
        var index = firstGoIndex;
        for (var node = goLinkedList.First; node is not null && this != null; node = node.Next)
            flushAction.Raise(node.Value, index++);
    }

    protected override void OnCreate()
    {
        scrollRect = GetComponent<ScrollRect>()!;
        scrollRect.Movement = ScrollMovement.Unrestricted;
        scrollRect.Horizontal = !isVertical;
        scrollRect.Vertical = isVertical;
        var content = scrollRect.Content = scrollRect.Content.OrNull() ?? CreateRect("content", scrollRect.View);
        content.Pivot = Vector2.UnitY;
        // A strip that hung from the viewport's centre would begin half a view away.
        if (content.AnchorMin.Equals(new Vector2(0.5f)))
            content.AnchorMin = content.AnchorMax = Vector2.UnitY;
        if (loopRoot == null)
            loopRoot = CreateRect("loopRoot(auto)", content).GameObject;

        contentGroup = isVertical ? loopRoot.GetOrAddComponent<VerticalLayoutGroup>() : loopRoot.GetOrAddComponent<HorizontalLayoutGroup>();
        contentGroup.ExpandChildWidth = contentGroup.ExpandChildHeight = false;
        contentGroup.ControlChildWidth = contentGroup.ControlChildHeight = false;
        loopRootRect = contentGroup.RectTransform;
        childSize = childItemPrefab != null && childItemPrefab.Transform is RectTransform prefabRect ? prefabRect.Rect.Size[Axis] : 0f;
        pitch = childSize + contentGroup.Spacing;
        if (childSize <= 0f || pitch <= 0f)
        {
            Log.Error("An endless scroll view needs an item prefab with a length along its axis.", this);
            return;
        }
        FillView();
        if (isFlushPending)
            FlushAllChild();
    }

    protected override void OnFrame()
    {
        if (goLinkedList.Count == 0 || scrollRect == null || scrollRect.Content == null)
            return;
        if (scrollRect.View.Rect.Size[Axis] != viewSize)
            FillView();
        if (this != null)
            Rebalance();
        if (this != null)
            UpdateSnapping();
    }

    private static RectTransform CreateRect(string name, Transform parent)
    {
        var rect = (RectTransform)new GameObject(name, typeof(RectTransform)) { Layer = parent.GameObject.Layer }.Transform;
        rect.SetParent(parent, keepWorldTransform: false);
        return rect;
    }

    /// <summary>Creates the items that the viewport has room for. One that shrinks keeps them all.</summary>
    private void FillView()
    {
        viewSize = scrollRect.View.Rect.Size[Axis];
        showChildCount = Maths.ToInt(MathF.Ceiling(viewSize / MathF.Min(childSize, pitch)));
        var isFirst = goLinkedList.Count == 0;
        while (childCount < showChildCount + SpareItems && this != null)
        {
            var item = Instantiate(childItemPrefab!, loopRootRect);
            item.GetOrAddComponent<LayoutElement>();
            item.Name += childCount.ToString(CultureInfo.InvariantCulture);
            item.SetActive(true);
            goLinkedList.AddLast(item);
            childCount++;
            if (!isFirst)
                flushAction.Raise(item, firstGoIndex + childCount - 1);
        }
        if (this == null)
            return;
        var padding = isVertical ? contentGroup.Padding.Vertical : contentGroup.Padding.Horizontal;
        var stripLength = childSize * childCount + contentGroup.Spacing * (childCount - 1) + padding;
        moveDistance = stripLength - viewSize;
        scrollRect.Content!.SetSize(Axis, stripLength);
        loopRootRect.SetSize(Axis, stripLength);
    }

    /// <summary>Moves items between the ends until the viewport is near the middle of the strip again.</summary>
    private void Rebalance()
    {
        var passed = Vector2.Dot(scrollRect.Content!.AnchoredPosition + loopRootRect.AnchoredPosition, Forward);
        var imbalance = passed - (moveDistance - passed);
        if (!float.IsFinite(imbalance) || MathF.Abs(imbalance) <= 2f * pitch)
            return;
        var moves = Maths.ToInt(MathF.Abs(imbalance) / pitch / 2f);
        for (var i = 0; i < moves && this != null; i++)
            MoveItem(toBack: imbalance > 0f);
    }

    private void MoveItem(bool toBack)
    {
        var node = (toBack ? goLinkedList.First : goLinkedList.Last)!;
        goLinkedList.Remove(node);
        if (toBack)
            goLinkedList.AddLast(node);
        else
            goLinkedList.AddFirst(node);
        var step = toBack ? 1 : -1;
        firstGoIndex += step;
        loopRootRect.AnchoredPosition -= Forward * pitch * step;
        if (node.Value == null)
            return;
        node.Value.Transform.SiblingIndex = toBack ? loopRootRect.ChildCount - 1 : 0;
        flushAction.Raise(node.Value, toBack ? firstGoIndex + childCount - 1 : firstGoIndex);
    }
}
