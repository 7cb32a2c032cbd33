using System.Numerics;

namespace Brennik;

// The render texture, which is held only while the display is enabled.
public sealed partial class UI3DDisplay
{
    private const int MaxUnscaledSide = 2048;
    private const int MaxResolutionX = 1800;
    private const int MaxResolutionY = 1200;
    private const int DepthBits = 32;

    /// <summary>An image below this size is closed, or hasn't been laid out yet.</summary>
    private const int MinSide = 4;

    [Saved] private RawImage? displayImage;

    private RenderTexture? displayTexture;
    private Vector2 lastImageSize;

    private RawImage? Image => displayImage != null ? displayImage : displayImage = GetComponent<RawImage>();

    protected override void OnCreate()
    {
        if (DisplayObject == null)
            HideTexture();
    }

    protected override void OnEnable()
    {
        if (DisplayObject != null)
            ShowTexture();
    }

    protected override void OnDisable()
    {
        if (displayTexture == null)
            return;
        HideTexture();
        Image.OrNull()?.Texture = null;
        DisplayCamera.OrNull()?.TargetTexture = null;
        RenderTexture.ReleaseTemporary(ref displayTexture);
    }

    private void HideTexture()
    {
        Image.OrNull()?.Enabled = false;
        DisplayCamera.OrNull()?.Enabled = false;
    }

    private void ShowTexture()
    {
        // A display that is off would never get the callback that releases the texture.
        if (!IsActiveAndEnabled || Image is not { } image || DisplayCamera == null)
            return;
        if (displayTexture == null)
            displayTexture = NewTexture(image);
        image.Texture = DisplayCamera.TargetTexture = displayTexture;
        image.Enabled = DisplayCamera.Enabled = true;
    }

    /// <summary>Replaces the texture once an image that was resized has come to rest.</summary>
    private void FitTexture()
    {
        if (displayTexture == null || DisplayObject == null || Image is not { } image || DisplayCamera == null)
            return;
        var size = image.RectTransform.Rect.Size;
        var isSettled = size.Equals(lastImageSize) || Math.Min(displayTexture.Width, displayTexture.Height) < MinSide;
        lastImageSize = size;
        if (!isSettled || Math.Min(size.X, size.Y) < MinSide || ResolutionFor(size) == (displayTexture.Width, displayTexture.Height))
            return;
        RenderTexture.ReleaseTemporary(displayTexture);
        image.Texture = DisplayCamera.TargetTexture = displayTexture = NewTexture(image);
    }

    private static RenderTexture NewTexture(RawImage image)
    {
        var (width, height) = ResolutionFor(image.RectTransform.Rect.Size);
        return RenderTexture.GetTemporary(width, height, DepthBits);
    }

    private static (int Width, int Height) ResolutionFor(Vector2 size)
    {
        var (width, height) = (Math.Max((long)size.X, 1), Math.Max((long)size.Y, 1));
        if (Math.Max(width, height) > MaxUnscaledSide)
        {
            (width, height) = width * MaxResolutionY > height * MaxResolutionX
                ? (MaxResolutionX, height * MaxResolutionX / width)
                : (width * MaxResolutionY / height, (long)MaxResolutionY);
        }
        return ((int)Math.Max(width, 1), (int)Math.Max(height, 1));
    }
}
