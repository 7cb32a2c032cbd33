namespace SrpEngine.Terrain;

/// <summary>Object paths and texture arrays for the terrain.</summary>
public static class TerrainUtility
{
    private const int KernelGroupSize = 64;

    /// <summary>The names from the root down to the object; empty for null.</summary>
    public static string GetGameObjectPath(GameObject? gameObject, string splitter)
    {
        if (gameObject == null)
            return "";
        var path = gameObject.Name;
        for (var parent = gameObject.Transform.Parent; parent != null; parent = parent.Parent)
            path = parent.Name + splitter + path;
        return path;
    }

    public static Texture2DArray CreateTexture2DArray(int width, int height, int depth, TextureFormat textureFormat, int mipmapCount, bool linear) =>
        GraphicsCapabilities.CopyTexture
            ? new Texture2DArray(width, height, depth, textureFormat, mipmapCount, linear)
            : new Texture2DArray(width, height, depth, TextureFormat.RGBA32, Texture.FullMipCount(width, height), linear);

    /// <summary>Fills a slice with a texture: by a GPU copy if it fits the array, otherwise by resampling it on the CPU.</summary>
    public static void CopyTexture2DArray(Texture2D src, Texture2DArray array, int index)
    {
        if (GraphicsCapabilities.CopyTexture && Fits(src, array))
        {
            array.CopyFrom(src, index);
            return;
        }
        for (var mip = 0; mip < array.MipCount; mip++)
        {
            var (width, height, _) = array.SizeOf(mip);
            array.SetPixels(Resample(src, width, height), index, mip);
        }
    }

    internal static bool Fits(Texture2D texture, Texture2DArray array) =>
        texture.Width == array.Width && texture.Height == array.Height && texture.Format == array.Format && texture.MipCount >= array.MipCount;

    /// <summary>The value of "_ZTest": equal after a depth pre-pass, otherwise less or equal.</summary>
    internal static int DepthTest(bool hasPrePass) => hasPrePass ? 3 : 4;

    /// <summary>The work groups of a culling kernel for so many items.</summary>
    internal static int GroupCount(int items) => (items + KernelGroupSize - 1) / KernelGroupSize;

    /// <summary>Destroys an object and clears the reference to it.</summary>
    internal static void Destroy<T>(ref T? resource) where T : EngineObject
    {
        EngineObject.DestroyNow(resource);
        resource = null;
    }

    /// <summary>Point-samples the smallest mip level that is at least as large as the result.</summary>
    private static Color[] Resample(Texture2D texture, int width, int height)
    {
        var mip = 0;
        while (mip + 1 < texture.MipCount && texture.SizeOf(mip + 1).Width >= width && texture.SizeOf(mip + 1).Height >= height)
            mip++;
        var source = texture.ReadPixels(mip);
        var (sourceWidth, sourceHeight, _) = texture.SizeOf(mip);
        var result = new Color[width * height];
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
                result[y * width + x] = source[y * sourceHeight / height * sourceWidth + x * sourceWidth / width];
        }
        return result;
    }
}
