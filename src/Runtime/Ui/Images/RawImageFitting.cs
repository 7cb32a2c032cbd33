namespace Brennik;

/// <summary>Fits a raw image to the texture that was just loaded into it.</summary>
internal static class RawImageFitting
{
    public static void FitToTexture(this RawImage image, bool nativeSize, bool aspectRatio)
    {
        var texture = image.Texture;
        if (texture == null)
            return;
        if (nativeSize)
            image.SetNativeSize();
        var fitter = aspectRatio ? image.GetComponent<AspectRatioFitter>() : null;
        fitter.OrNull()?.AspectRatio = (float)texture.Width / texture.Height;
    }
}
