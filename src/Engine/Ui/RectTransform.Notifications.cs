namespace Engine;

// Change notifications for the rectangle and its children.
public partial class RectTransform
{
    /// <summary>How often any UI objects have changed places among their siblings, for those who order things by the hierarchy.</summary>
    public static int ReorderCount { get; private set; }

    /// <summary>Whether the rectangle is queued for the next layout pass.</summary>
    internal bool IsLayoutMarked { get; set; }

    /// <summary>The id of the last layout rebuild that visited this rectangle.</summary>
    internal int LayoutVisit { get; set; }

    // Activation changes the number of children that the parent's layout group places.
    protected override void OnEnable() => LayoutPass.Mark(this);

    protected override void OnDisable() => LayoutPass.Mark(this);

    /// <summary>Lets <see cref="UiBehaviour.OnRectChanged"/> come at the next change.</summary>
    internal void AwaitRectChange() => ResolveSize();

    private void NotifyRectChanged()
    {
        // A plain container has no component that would tell the enclosing layout group.
        if (GameObject.ActiveInHierarchy && !LayoutPass.Covers(this) && Parent != null && Parent.GetComponent<LayoutGroup>() != null)
            LayoutPass.Mark(this);
        var components = GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is UiBehaviour { IsRunning: true } behaviour)
                behaviour.RaiseRectChanged();
        }
    }

    private protected override void OnChildrenReordered() => ReorderCount++;

    private protected override void OnChildrenChanged()
    {
        if (!GameObject.ActiveInHierarchy)
            return;
        LayoutPass.Mark(this);
        Canvas.FindAbove(this).OrNull()?.MarkOrderChanged();
    }
}
