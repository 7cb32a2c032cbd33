namespace Engine;

/// <summary>
/// Rebuilds dirty layouts. Marking is cheap and may be repeated; the work is done once, before drawing, starting from
/// the topmost group that the mark can affect.
/// </summary>
[ScriptType("Engine.UI.LayoutPass")]
public static class LayoutPass
{
    /// <summary>How often a rebuild starts over because a width depends on a height that was set after it.</summary>
    private const int MaxRepeats = 2;

    /// <summary>Layouts that keep dirtying each other after this many iterations continue in the next frame.</summary>
    private const int MaxIterations = 8;

    private static readonly List<RectTransform> Marked = [];
    private static readonly List<RectTransform> Batch = [];
    private static readonly List<Text> Rewritten = [];
    private static readonly List<RectTransform> Roots = [];
    private static int visit;
    private static bool isRepeated;

    /// <summary>Queues a rebuild of the layout that this rectangle belongs to.</summary>
    [ScriptMember]
    public static void Mark(RectTransform? rect)
    {
        if (rect == null || rect.IsLayoutMarked)
            return;
        MainThread.Check();
        rect.IsLayoutMarked = true;
        Marked.Add(rect);
    }

    /// <summary>Queues a rebuild for a text with new content, if that has another size. A clock that ticks mostly hasn't.</summary>
    internal static void MarkRewritten(Text text)
    {
        if (text.IsRewritten)
            return;
        MainThread.Check();
        text.IsRewritten = true;
        Rewritten.Add(text);
    }

    /// <summary>Queues a rebuild because a rectangle's size has changed, unless the running one did that.</summary>
    internal static void MarkResized(RectTransform rect)
    {
        if (!Covers(rect))
            Mark(rect);
    }

    /// <summary>Lays out a rectangle and its children immediately. Inactive ones are passed over.</summary>
    [ScriptMember]
    public static void Rebuild(RectTransform root)
    {
        // Compared with the sizes that the layout above knows, since this rebuild ends at its root.
        MarkResizedTexts();
        var outer = IsRunning;
        IsRunning = true;
        for (var repeats = 0; repeats <= MaxRepeats; repeats++)
        {
            isRepeated = false;
            visit++;
            CollectInput(root, 0);
            Place(root, 0);
            CollectInput(root, 1);
            Place(root, 1);
            if (!isRepeated)
                break;
        }
        IsRunning = outer;
    }

    /// <summary>Has the running rebuild start over, for a width that has changed after its neighbours were placed.</summary>
    internal static void Repeat() => isRepeated = true;

    /// <summary>Whether the running rebuild has visited this rectangle, in which case size changes there must not dirty it again.</summary>
    internal static bool Covers(RectTransform rect) => IsRunning && rect.LayoutVisit == visit;

    internal static bool IsRunning { get; private set; }

    /// <summary>Lays out now what is marked, for those who read sizes or places before the frame is drawn.</summary>
    public static void Run()
    {
        MarkResizedTexts();
        for (var round = 0; round < MaxIterations && Marked.Count > 0; round++)
        {
            Batch.AddRange(Marked);
            Marked.Clear();
            foreach (var rect in Batch)
            {
                rect.IsLayoutMarked = false;
                if (rect != null && RootOf(rect) is { } root && !Roots.Contains(root))
                    Roots.Add(root);
            }
            Batch.Clear();
            Roots.Sort(static (a, b) => Depth(a).CompareTo(Depth(b)));
            foreach (var root in Roots)
            {
                if (root != null)
                    Rebuild(root);
            }
            Roots.Clear();
            MarkResizedTexts();
        }
    }

    private static void MarkResizedTexts()
    {
        for (var i = 0; i < Rewritten.Count; i++)
        {
            var text = Rewritten[i];
            text.IsRewritten = false;
            if (text.IsRunning && !text.RectTransform.IsLayoutMarked && RootOf(text.RectTransform) != null && text.HasNewSize())
                Mark(text.RectTransform);
        }
        Rewritten.Clear();
    }

    /// <summary>The topmost layout group that this rectangle belongs to, or null if nothing controls its layout.</summary>
    private static RectTransform? RootOf(RectTransform rect)
    {
        // A deactivated child frees its space, so its parent's layout is rebuilt.
        if (!rect.GameObject.ActiveInHierarchy)
            return rect.Parent is RectTransform parent && parent.GameObject.ActiveInHierarchy ? RootOf(parent) : null;
        var root = rect;
        while (root.Parent is RectTransform above && HasRunning<LayoutGroup>(above))
            root = above;
        return !ReferenceEquals(root, rect) || HasRunning<ILayoutController>(rect) ? root : null;
    }

    private static void CollectInput(RectTransform rect, int axis)
    {
        rect.LayoutVisit = visit;
        if (HasRunning<LayoutGroup>(rect))
        {
            for (var i = 0; i < rect.ChildCount; i++)
            {
                if (rect.GetChild(i) is not RectTransform child || !child.GameObject.ActiveInHierarchy)
                    continue;
                CollectInput(child, axis);
                // A group that leaves its children their sizes must find those that they will have.
                FitItself(child, axis);
            }
        }
        var components = rect.GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is ILayoutElement && components[i].IsActiveAndEnabled)
                components[i].Call(axis == 0 ? CalculateHorizontal : CalculateVertical);
        }
    }

    private static void FitItself(RectTransform rect, int axis)
    {
        var components = rect.GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is ILayoutController and not LayoutGroup && components[i].IsActiveAndEnabled)
                components[i].Call(axis == 0 ? PlaceHorizontally : PlaceVertically);
        }
    }

    // The object's own size comes first, since its children are placed in it.
    private static void Place(RectTransform rect, int axis)
    {
        FitItself(rect, axis);
        var components = rect.GameObject.Components;
        var hasGroup = false;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not LayoutGroup || !components[i].IsActiveAndEnabled)
                continue;
            hasGroup = true;
            components[i].Call(axis == 0 ? PlaceHorizontally : PlaceVertically);
        }
        rect.AwaitRectChange();
        if (!hasGroup)
            return;
        for (var i = 0; i < rect.ChildCount; i++)
        {
            if (rect.GetChild(i) is RectTransform child && child.GameObject.ActiveInHierarchy)
                Place(child, axis);
        }
    }

    private static readonly Action<Component> CalculateHorizontal = static c => ((ILayoutElement)c).CalculateHorizontalInput();
    private static readonly Action<Component> CalculateVertical = static c => ((ILayoutElement)c).CalculateVerticalInput();
    private static readonly Action<Component> PlaceHorizontally = static c => ((ILayoutController)c).PlaceHorizontally();
    private static readonly Action<Component> PlaceVertically = static c => ((ILayoutController)c).PlaceVertically();

    private static bool HasRunning<T>(RectTransform rect)
    {
        var components = rect.GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is T && components[i].IsActiveAndEnabled)
                return true;
        }
        return false;
    }

    private static int Depth(Transform transform)
    {
        var depth = 0;
        for (var at = transform.Parent; at != null; at = at.Parent)
            depth++;
        return depth;
    }
}
