using System.Numerics;
using Game;

/// <summary>Scales a background image so that it covers this object's parent without distortion.</summary>
public sealed class ResolutionImageAdapter : UiBehaviour
{
    private static readonly Vector2 Center = new(0.5f);

    /// <summary>The background, on a child.</summary>
    public RawImage? rawimage;

    /// <summary>Also shrinks an image that is larger than needed.</summary>
    public bool is_limit_scale;

    protected override void OnStart()
    {
        if (rawimage != null)
            rawimage.RectTransform.AnchorMin = rawimage.RectTransform.AnchorMax = rawimage.RectTransform.Pivot = Center;
        RectTransform.Pivot = Center;
        RectTransform.EnsureStretched();
        Adapt();
    }

    protected override void OnFrame() => Adapt();

    private void Adapt()
    {
        if (rawimage == null)
            return;
        rawimage.SetNativeSize();
        var (image, area) = (rawimage.RectTransform.Rect.Size, RectTransform.Rect.Size);
        if (image.X * image.Y * area.X * area.Y == 0f)
            return;
        var cover = MathF.Max(area.X / image.X, area.Y / image.Y);
        var scale = new Vector3(is_limit_scale ? cover : MathF.Max(cover, 1f));
        if (!rawimage.Transform.LocalScale.Equals(scale))
            rawimage.Transform.LocalScale = scale;
    }
}
