namespace Engine;

// Who hears of changes to the rectangle and the children.
public partial class RectTransform
{
    /// <summary>Waits for the next layout pass.</summary>
    internal bool IsLayoutMarked { get; set; }

    /// <summary>The number of the last layout that looked at this rectangle.</summary>
    internal int LayoutVisit { get; set; }

    // The layout above has one child more or less.
    protected override void OnEnable() => LayoutPass.Mark(this);

    protected override void OnDisable() => LayoutPass.Mark(this);

    private void NotifyRectChanged()
    {
        var components = GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is UiBehaviour { IsRunning: true } behaviour)
                behaviour.RaiseRectChanged();
        }
    }

    private protected override void OnChildrenChanged()
    {
        if (!GameObject.ActiveInHierarchy)
            return;
        LayoutPass.Mark(this);
        Canvas.FindAbove(this)?.MarkOrderChanged();
    }
}
