/// <summary>Registers a clippable with the nearest rectangular mask, even across canvases that override sorting.</summary>
internal sealed class RectMaskLink(IClippable target)
{
    private RectMask? lastMask;

    public RectMask? Mask => lastMask;

    public void Register()
    {
        var mask = target.GameObject.GetComponentInParent<RectMask>();
        if (ReferenceEquals(mask, lastMask))
            return;
        Unregister();
        if (mask == null)
            return;
        lastMask = mask;
        mask.AddClippable(target);
        if (!mask.Enabled)
            target.SetClipRect(default, false);
    }

    /// <summary>Leaves the mask and turns the target's clipping off.</summary>
    public void Unregister()
    {
        if (ReferenceEquals(lastMask, null))
            return;
        lastMask.RemoveClippable(target);
        lastMask = null;
        target.SetClipRect(default, false);
    }
}
