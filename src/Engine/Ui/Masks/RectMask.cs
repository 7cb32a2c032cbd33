using System.Numerics;

namespace Engine;

/// <summary>Cuts everything below its object off at the edges of its rectangle.</summary>
[ScriptType("Engine.UI.RectMask")]
public sealed class RectMask : UiBehaviour, IRaycastFilter
{
    private const int DeepestNesting = 8;

    private static readonly List<RectMask> Changed = [];
    private static readonly List<RectMask> Batch = [];

    private readonly List<IClippable> targets = [];
    private Rect clip;
    private bool isKnown;
    private bool isChanged;

    /// <summary>Moves the edges of what is visible inwards: left, right, top, bottom.</summary>
    [Saved("padding"), ScriptMember]
    public Padding Padding
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    }

    [Saved("softness"), ScriptMember]
    public Vector2 Softness
    {
        get;
        set
        {
            field = Vector2.Max(value, Vector2.Zero);
            isKnown = false;
            MarkChanged();
        }
    }

    /// <summary>The nearest such mask that acts on an object. They don't reach into canvases that are sorted on their own.</summary>
    public static RectMask? FindAbove(Transform transform)
    {
        for (var at = transform; at is not null; at = at.Parent)
        {
            if (!ReferenceEquals(at, transform) && at.GameObject.GetComponent<RectMask>() is { IsActiveAndEnabled: true } mask)
                return mask;
            if (at.GameObject.GetComponent<Canvas>() is { IsActiveAndEnabled: true, IsSortedAlone: true })
                return null;
        }
        return null;
    }

    /// <summary>Adds something to cut; it is told the rectangle at once.</summary>
    public void AddClippable(IClippable clippable)
    {
        if (!targets.Contains(clippable))
            targets.Add(clippable);
        Tell(clippable, Find());
    }

    /// <summary>Doesn't tell it that it is free: that is its own or its next mask's business.</summary>
    public void RemoveClippable(IClippable clippable) => targets.Remove(clippable);

    public bool IsHitAllowed(Vector2 screenPoint, Camera? eventCamera) =>
        !IsActiveAndEnabled || RectTransform.ContainsScreenPoint(screenPoint, eventCamera);

    /// <summary>The mask, or something that it cuts, has moved.</summary>
    internal void MarkChanged()
    {
        if (isChanged || !IsRunning)
            return;
        isChanged = true;
        Changed.Add(this);
    }

    /// <summary>Tells the masked what has changed since the last time.</summary>
    internal static void Run()
    {
        // Each round reaches one level deeper into masks in masks.
        for (var round = 0; round < DeepestNesting && Changed.Count > 0; round++)
        {
            Batch.AddRange(Changed);
            Changed.Clear();
            foreach (var mask in Batch)
            {
                mask.isChanged = false;
                if (mask.IsRunning)
                    mask.TellAll();
            }
            Batch.Clear();
        }
    }

    protected override void OnEnable()
    {
        isKnown = false;
        MarkChanged();
        TellOfMask();
    }

    protected override void OnDisable()
    {
        isKnown = false;
        TellOfMask();
        // Those who haven't left stay for the time when the mask is back.
        ForEachTarget(static (_, target) => target.SetClipRect(default, false));
    }

    protected override void OnRectChanged() => MarkChanged();

    protected override void OnParentChanged() => MarkChanged();

    protected override void OnCanvasChanged() => MarkChanged();

    private protected override void OnMoved() => MarkChanged();

    private void TellAll()
    {
        _ = RectTransform.LocalToWorld; // read again, so that the next movement is noticed
        var now = Find();
        if (!isKnown || clip != now)
        {
            isKnown = true;
            clip = now;
            ForEachTarget(static (mask, target) => mask.Tell(target, mask.clip));
            MarkInnerMasks();
            return;
        }
        ForEachTarget(static (mask, target) => target.Cull(mask.clip, true));
    }

    /// <summary>What one of them throws is logged; they may leave meanwhile.</summary>
    private void ForEachTarget(Action<RectMask, IClippable> action)
    {
        for (var i = targets.Count - 1; i >= 0; i--)
        {
            if (i >= targets.Count)
                continue;
            var target = targets[i];
            if (target is EngineObject { IsDestroyed: true })
            {
                targets.RemoveAt(i);
                continue;
            }
            try
            {
                action(this, target);
            }
            catch (Exception e)
            {
                Log.Exception(e, target as EngineObject);
            }
        }
    }

    private void Tell(IClippable target, Rect now)
    {
        target.SetClipRect(now, true);
        target.SetClipSoftness(Softness);
        target.Cull(now, true);
    }

    /// <summary>What this mask and those above it leave visible.</summary>
    private Rect Find()
    {
        var space = Canvas.ClipSpaceOf(Transform);
        var visible = CanvasSpace.RectIn(space, RectTransform, Padding);
        for (var outer = FindAbove(Transform); outer is not null; outer = FindAbove(outer.Transform))
            visible = Intersect(visible, CanvasSpace.RectIn(space, outer.RectTransform, outer.Padding));
        return visible;
    }

    private static Rect Intersect(Rect a, Rect b)
    {
        var min = Vector2.Max(a.Min, b.Min);
        return Rect.FromMinMax(min, Vector2.Max(min, Vector2.Min(a.Max, b.Max)));
    }

    private void MarkInnerMasks() => TellBelow(Transform, static part => (part as RectMask)?.MarkChanged());

    private void TellOfMask()
    {
        MarkInnerMasks();
        var below = ListPool<IClippable>.Take();
        GameObject.GetComponentsInChildren(below);
        foreach (var clippable in below)
        {
            if (!ReferenceEquals(clippable.GameObject, GameObject))
                clippable.RecalculateClipping();
        }
        ListPool<IClippable>.Return(below);
    }
}
