namespace Engine;

/// <summary>The base of components that live on a rectangle and hear of changes in the UI round them.</summary>
[ScriptType("Engine.UI.UiBehaviour")]
[Requires(typeof(RectTransform))]
public abstract class UiBehaviour : Behaviour
{
    [ScriptMember]
    public RectTransform RectTransform => Transform as RectTransform ?? GameObject.AddComponent<RectTransform>();

    /// <summary>The rectangle's size or pivot has changed since it was last read.</summary>
    protected virtual void OnRectChanged()
    {
    }

    /// <summary>A canvas group on this object or above it has changed, come or gone.</summary>
    protected virtual void OnCanvasGroupChanged()
    {
    }

    /// <summary>A canvas on this object or above it has come or gone.</summary>
    protected virtual void OnCanvasChanged()
    {
    }

    internal void RaiseRectChanged() => Call(static c => ((UiBehaviour)c).OnRectChanged());

    internal void RaiseCanvasGroupChanged() => Call(static c => ((UiBehaviour)c).OnCanvasGroupChanged());

    internal void RaiseCanvasChanged() => Call(static c => ((UiBehaviour)c).OnCanvasChanged());

    /// <summary>Tells everything on an object and below it that runs.</summary>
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
