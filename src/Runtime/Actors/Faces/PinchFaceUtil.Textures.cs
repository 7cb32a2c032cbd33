/*
 * Turns a face clip's bone matrices into texture data for the face shader. BakeTexels combines
 * each clip matrix with its bind pose and optional offset, then encodes three rows through
 * Vector2Color and RemapColor. CreateAnimTexture uploads texels that a clip already holds, and the
 * CreateAnimTex overloads run both steps in turn. CountTexels checks the size on either path, and
 * nothing is kept between calls.
 */
using System.Numerics;

namespace SrpEngine.PinchFace;

// A bone texture holds the first three rows of each skin matrix in consecutive texels, remapped into 0 to 1.
public static partial class PinchFaceUtil
{
    /// <summary>Matrix elements beyond plus or minus this saturate. The face shader has the same constant.</summary>
    public const float MAX_POSITION_RANGE = 10f;

    /// <summary>
    /// The fourth row of an affine matrix is 0, 0, 0, 1, so it isn't stored.
    /// </summary>
    private const int TexelsPerMatrix = 3;

    public static Texture2D CreateAnimTex(AnimData animData, AnimClipData clip) =>
        CreateAnimTex(clip, animData.bindPoses, animData.modelInverse, animData.boneCount);

    public static Texture2D CreateAnimTex(AnimClipData clip, Matrix4[] bindPoses, Matrix4 modelInverse, int boneCount) =>
        CreateAnimTex(clip, bindPoses, null, modelInverse, boneCount);

    /// <summary>Bakes a clip's matrices, and optionally bone offsets, into a 32-bit float texture.</summary>
    public static Texture2D CreateAnimTex(AnimClipData clip, Matrix4[] bindPoses, Matrix4[]? pinchFaceDatas, Matrix4 modelInverse, int boneCount) =>
        CreateAnimTexture(clip.WithColors(BakeTexels(clip, bindPoses, pinchFaceDatas, modelInverse, boneCount)), TextureFormat.RGBAFloat);

    /// <summary>Makes a texture of a clip's stored texels.</summary>
    public static Texture2D CreateAnimTexture(AnimClipData clip, TextureFormat format)
    {
        if (clip.colors.Length != CountTexels(clip))
            throw new InvalidDataException($"The face clip {clip.animName} has {clip.colors.Length} texels for a size of {clip.size.X} x {clip.size.Y}.");
        // Neighbouring texels are different matrix rows: filtering or mipmaps would mix unrelated
        // values, and a colour space conversion would distort them.
        var texture = new Texture2D(clip.size.X, clip.size.Y, format, mipMaps: false, linear: true) { FilterMode = FilterMode.Point };
        texture.SetPixels(clip.colors);
        texture.Apply();
        return texture;
    }

    public static Texture2D[] CreateAnimTexture(IEnumerable<AnimClipData> clips, TextureFormat format) =>
        [.. clips.Select(clip => CreateAnimTexture(clip, format))];

    public static Int2 GetCoord(int index, int width) => new(index % width, index / width);

    public static Color Vector2Color(Vector4 v)
    {
        if (Vector4.GreaterThanAny(Vector4.Abs(v), new Vector4(MAX_POSITION_RANGE)))
            Log.Error("捏脸动画导出数据 模型数据不合规！！！");
        return new Color(RemapColor(v.X), RemapColor(v.Y), RemapColor(v.Z), RemapColor(v.W));
    }

    /// <summary>
    /// Maps -10 to 0, 0 to 0.5, 5 to 0.75, and 10 or more to 1.
    /// </summary>
    public static float RemapColor(float value) => Math.Clamp(value / MAX_POSITION_RANGE, -1f, 1f) * 0.5f + 0.5f;

    internal static Color[] BakeTexels(AnimClipData clip, Matrix4[] bindPoses, Matrix4[]? offsets, in Matrix4 modelInverse, int boneCount)
    {
        var texels = new Color[CountTexels(clip)];
        if (boneCount <= 0 || bindPoses.Length < boneCount || clip.bonesTRS.Length > texels.Length / TexelsPerMatrix)
            throw new InvalidDataException($"The face clip {clip.animName} lacks bind poses, or its matrices don't fit its texture.");
        for (var i = 0; i < clip.bonesTRS.Length; i++)
        {
            var bone = i % boneCount;
            // Read from the right: the offset acts in mesh space, the bind pose leads into the
            // bone's space, the clip poses the bone, and modelInverse comes last. Null offsets
            // count as identity.
            var skin = modelInverse * clip.bonesTRS[i] * bindPoses[bone] * (offsets?[bone] ?? Matrix4.Identity);
            for (var row = 0; row < TexelsPerMatrix; row++)
                texels[i * TexelsPerMatrix + row] = Vector2Color(skin.Row(row));
        }
        return texels;
    }

    private static int CountTexels(AnimClipData clip)
    {
        // Checked before multiplying, so the product is at most 16,777,216 and can't overflow.
        const int maxSide = 4096;
        if (clip.size is not { X: > 0 and <= maxSide, Y: > 0 and <= maxSide })
            throw new InvalidDataException($"The face clip {clip.animName} has a texture size of {clip.size.X} x {clip.size.Y}.");
        return clip.size.X * clip.size.Y;
    }
}
