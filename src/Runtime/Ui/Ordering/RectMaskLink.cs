/// <summary>Registers a clippable with the nearest rectangular mask, even across canvases that override sorting.</summary>
internal sealed class RectMaskLink(IClippable target)
{
    public RectMask? Mask { get; private set; }

    public void Register()
    {
        var mask = target.GameObject.GetComponentInParent<RectMask>();
        if (ReferenceEquals(mask, Mask))
            return;
        Unregister();
        if (mask == null)
            return;
        Mask = mask;
        mask.AddClippable(target);
        if (!mask.Enabled)
            target.SetClipRect(default, false);
    }

    /// <summary>Leaves the mask and turns the target's clipping off.</summary>
    public void Unregister()
    {
        if (ReferenceEquals(Mask, null))
            return;
        Mask.RemoveClippable(target);
        Mask = null;
        target.SetClipRect(default, false);
    }
}
