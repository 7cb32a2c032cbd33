namespace Engine;

/// <summary>The base class of components that sit on a RectTransform and receive UI change notifications.</summary>
[ScriptType("Engine.UI.UiBehaviour")]
[Requires(typeof(RectTransform))]
public abstract class UiBehaviour : Behaviour
{
    [ScriptMember]
    public RectTransform RectTransform => (Transform as RectTransform).OrNull() ?? GameObject.AddComponent<RectTransform>();

    /// <summary>The rectangle's size or pivot has changed since it was last read.</summary>
    protected virtual void OnRectChanged()
    {
    }

    /// <summary>A canvas group on this object or an ancestor was changed, enabled or disabled.</summary>
    protected virtual void OnCanvasGroupChanged()
    {
    }

    /// <summary>A canvas on this object or an ancestor was enabled or disabled.</summary>
    protected virtual void OnCanvasChanged()
    {
    }

    internal void RaiseRectChanged() => Call(static c => ((UiBehaviour)c).OnRectChanged());

    internal void RaiseCanvasGroupChanged() => Call(static c => ((UiBehaviour)c).OnCanvasGroupChanged());

    internal void RaiseCanvasChanged() => Call(static c => ((UiBehaviour)c).OnCanvasChanged());

    /// <summary>Stores a property's value, and returns whether it is a new one.</summary>
    internal static bool Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        return true;
    }

    /// <summary>Stores a value that the layout depends on.</summary>
    private protected void SetLayout<T>(ref T field, T value)
    {
        if (Change(ref field, value) && IsRunning)
            LayoutPass.Mark(RectTransform);
    }

    /// <summary>Notifies every running UI behaviour on an object and its descendants.</summary>
    internal static void Broadcast(Transform top, Action<UiBehaviour> notify)
    {
        if (!top.GameObject.ActiveInHierarchy)
            return;
        var components = top.GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is UiBehaviour { IsRunning: true } behaviour)
                notify(behaviour);
        }
        for (var i = 0; i < top.ChildCount; i++)
            Broadcast(top.GetChild(i), notify);
    }
}
