using System.Numerics;

namespace Engine;

/// <summary>Clips all descendants to its rectangle, without using the stencil buffer.</summary>
[ScriptType("Engine.UI.RectMask")]
public sealed class RectMask : UiBehaviour
{
    private const int MaxDepth = 8;

    private static readonly List<RectMask> Changed = [];
    private static readonly List<RectMask> Batch = [];
    private static readonly List<RectMask> Nested = [];

    private readonly List<MaskableGraphic> targets = [];
    private Rect clip;
    private bool isClipCurrent;
    private bool isChanged;

    /// <summary>Insets the clip rectangle: left, right, top, bottom.</summary>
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
            isClipCurrent = false;
            MarkChanged();
        }
    }

    private bool IsSoft => Softness is not { X: 0f, Y: 0f };

    /// <summary>What the mask and those around it leave visible; null while their clip rectangle says it all.</summary>
    internal ClipRegion? Region { get; private set; }

    /// <summary>
    /// The nearest mask that clips an object. Masks don't reach into canvases that override sorting, unless one of these has
    /// <see cref="Canvas.StaysInMasks"/>.
    /// </summary>
    /// <param name="transform">The object.</param>
    /// <param name="staysInMasks">Whether masks reach the object in any canvas.</param>
    public static RectMask? FindAbove(Transform transform, bool staysInMasks = false)
    {
        var isReached = true;
        for (var at = transform; at != null; at = at.Parent)
        {
            if (isReached && !ReferenceEquals(at, transform) && at.GameObject.GetComponent<RectMask>() is { IsActiveAndEnabled: true } mask)
                return mask;
            if (at.GameObject.GetComponent<Canvas>() is { IsActiveAndEnabled: true } canvas)
                isReached = (staysInMasks |= canvas.StaysInMasks) || (isReached && !canvas.IsSortingRoot);
        }
        return null;
    }

    /// <summary>Registers a graphic and gives it the clip rectangle at once.</summary>
    public void AddClippable(MaskableGraphic clippable)
    {
        if (!targets.Contains(clippable))
            targets.Add(clippable);
        ApplyClip(clippable, ComputeClipRect());
        // A transform that has just been reparented reports no further moves until it is drawn, so culling is checked again then.
        MarkChanged();
    }

    /// <summary>Unregisters a graphic. Resetting its clip rectangle is up to the caller or its next mask.</summary>
    public void RemoveClippable(MaskableGraphic clippable) => targets.Remove(clippable);

    /// <summary>Whether the mask shows what lies at a point.</summary>
    public bool IsHitAllowed(Vector2 screenPoint, Camera? eventCamera) =>
        RectTransform.TryScreenToLocal(screenPoint, eventCamera, out var local) && CanvasSpace.Inset(RectTransform.Rect, Padding).Contains(local);

    /// <summary>Queues a clip update, because the mask or one of its targets has moved.</summary>
    internal void MarkChanged()
    {
        if (isChanged || !IsRunning)
            return;
        isChanged = true;
        Changed.Add(this);
    }

    /// <summary>Updates the targets of all masks that changed since the last canvas pass.</summary>
    internal static void Run()
    {
        // Each round reaches one level deeper into masks in masks.
        for (var round = 0; round < MaxDepth && Changed.Count > 0; round++)
        {
            Batch.AddRange(Changed);
            Changed.Clear();
            foreach (var mask in Batch)
            {
                mask.isChanged = false;
                if (mask.IsRunning)
                    mask.UpdateTargets();
            }
            Batch.Clear();
        }
    }

    protected override void OnEnable()
    {
        isClipCurrent = false;
        MarkChanged();
        NotifyClippables();
    }

    protected override void OnDisable()
    {
        isClipCurrent = false;
        NotifyClippables();
    }

    protected override void OnRectChanged() => MarkChanged();

    protected override void OnParentChanged() => MarkChanged();

    protected override void OnCanvasChanged() => MarkChanged();

    private protected override void OnMoved() => MarkChanged();

    private void UpdateTargets()
    {
        AwaitMove();
        var now = ComputeClipRect();
        if (!isClipCurrent || clip != now)
        {
            isClipCurrent = true;
            clip = now;
            ForEachTarget(static (mask, target) => mask.ApplyClip(target, mask.clip));
            MarkInnerMasks();
            return;
        }
        ForEachTarget(static (mask, target) => mask.Cull(target, mask.clip));
    }

    /// <summary>Visits the targets, which may unregister meanwhile. Exceptions are logged.</summary>
    private void ForEachTarget(Action<RectMask, MaskableGraphic> action)
    {
        for (var i = targets.Count - 1; i >= 0; i--)
        {
            if (i >= targets.Count)
                continue;
            var target = targets[i];
            if (target == null)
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
                Log.Exception(e, target);
            }
        }
    }

    private void ApplyClip(MaskableGraphic target, Rect now)
    {
        target.SetClipRect(now, true);
        target.SetClipSoftness(Softness);
        Cull(target, now);
    }

    /// <summary>Hides a graphic that lies outside. What an ordered canvas brings into the mask is only clipped, as effects reach beyond their rectangles.</summary>
    private void Cull(MaskableGraphic target, Rect now) =>
        target.Cull(now, target.Canvas.OrNull()?.MaskedCanvas is not { } canvas || Transform.IsChildOf(canvas.Transform));

    /// <summary>The intersection of this mask's rectangle with those of all enclosing masks. Also updates the <see cref="Region"/>.</summary>
    private Rect ComputeClipRect()
    {
        var space = Canvas.ClipSpaceOf(Transform);
        var visible = CanvasSpace.RectIn(space, RectTransform, Padding);
        var canvas = Canvas.FindAbove(Transform);
        var root = canvas != null ? canvas.RootCanvas.Transform : space;
        var isSoft = IsSoft;
        Nested.Clear();
        Nested.Add(this);
        for (var outer = FindAbove(Transform); outer != null; outer = FindAbove(outer.Transform))
        {
            visible = Rect.Intersect(visible, CanvasSpace.RectIn(space, outer.RectTransform, outer.Padding));
            isSoft |= outer.IsSoft;
            Nested.Add(outer);
        }
        var old = Region;
        Region = IsTurned(root) || (isSoft && Nested.Count > 1) ? old ?? new ClipRegion() : null;
        if (Region is null ? old is not null : Region.Set(Nested, root))
            isClipCurrent = false;
        return visible;
    }

    /// <summary>Whether the mask or anything between it and the canvas is turned, which includes the masks around it.</summary>
    private bool IsTurned(Transform canvas)
    {
        for (var at = Transform; at != null && !ReferenceEquals(at, canvas); at = at.Parent)
        {
            if (!at.LocalRotation.IsIdentity)
                return true;
        }
        return false;
    }

    private void MarkInnerMasks() => Broadcast(Transform, static behaviour => (behaviour as RectMask).OrNull()?.MarkChanged());

    private void NotifyClippables()
    {
        MarkInnerMasks();
        var below = ListPool<MaskableGraphic>.Take();
        GameObject.GetComponentsInChildren(below);
        foreach (var graphic in below)
            graphic.RecalculateClipping();
        ListPool<MaskableGraphic>.Return(below);
    }
}
