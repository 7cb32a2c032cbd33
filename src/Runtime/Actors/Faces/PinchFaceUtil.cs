/*
 * Feeds the face and eye materials and bakes clips into bone textures. The setters write straight
 * to the material they are given, through shader IDs that are looked up once; PinchFace decides
 * which material that is and when to call. For animation, BakeTexels encodes the matrices,
 * CreateAnimTexture uploads them, and SetFaceAnim hands the texture to the shader together with
 * the numbers that describe its layout. The IDs are the shared state; clips and textures stay with
 * the caller.
 */
using System.Numerics;

namespace SrpEngine.PinchFace;

/// <summary>Sets the properties of the face and eye shaders, and makes the bone textures that animate a face.</summary>
public static class PinchFaceUtil
{
    /// <summary>Matrix elements beyond plus or minus this saturate. The face shader has the same constant.</summary>
    public const float MAX_POSITION_RANGE = 10f;

    /// <summary>A bone texture holds the first three rows of each skin matrix in consecutive texels, remapped into 0 to 1.</summary>
    private const int TexelsPerMatrix = 3;

    /// <summary>
    /// The strings have to match the shader's property names exactly; the compiler can't notice a
    /// mismatch.
    /// </summary>
    private static readonly int EYE_BROW_TEX_ID = Shader.Id("_SkinEyeBrow");
    private static readonly int LIPS_TEX_ID = Shader.Id("_SkinLips");
    private static readonly int LIPS_COLOR_ID = Shader.Id("_LipsColor");
    private static readonly int EYE_SCALE_ID = Shader.Id("_EyeScale");
    private static readonly int EYE_OFFSET_X_ID = Shader.Id("_EyeOffsetX");
    private static readonly int EYE_OFFSET_Y_ID = Shader.Id("_EyeOffsetY");
    private static readonly int EYE_PUPIL_SCALE_ID = Shader.Id("_EyePupilScale");
    /// <summary>
    /// This and _MainTex are general names that many shaders use, so the setters for them must get
    /// the eye material.
    /// </summary>
    private static readonly int EYE_PUPIL_COLOR_ID = Shader.Id("_Color");
    private static readonly int EYE_TEX_ID = Shader.Id("_MainTex");
    private static readonly int BONE_PINCH_INFOS_ID = Shader.Id("BONE_PINCH_INFOS");
    private static readonly int BONE_TEX_ID = Shader.Id("_BoneTex");
    private static readonly int FRAME_RATE_ID = Shader.Id("_FrameRate");
    private static readonly int FRAME_LENGTH_ID = Shader.Id("_FrameLength");
    private static readonly int BONE_COUNT_ID = Shader.Id("_BoneCount");
    private static readonly int BONE_TEXSIZE_ID = Shader.Id("_BoneTexSize");
    private static readonly int ANIM_TIME_OFFSET_ID = Shader.Id("_AnimTimeOffset");

    /// <summary>Starts a clip at the current game time.</summary>
    public static void SetFaceAnim(Material material, Texture2D animTex, float frameRate, int frameLength, int boneCount, Vector4 boneTexSize)
    {
        // These values describe one clip and have to change together: a texture with another
        // clip's frame length, bone count or size would be read at the wrong texels.
        // PinchFace.PlayAnim takes them all by the same clip index.
        material.SetTexture(BONE_TEX_ID, animTex);
        material.SetFloat(FRAME_RATE_ID, frameRate);
        material.SetInt(FRAME_LENGTH_ID, frameLength);
        material.SetInt(BONE_COUNT_ID, boneCount);
        material.SetVector(BONE_TEXSIZE_ID, boneTexSize);
        // Taken anew at each call, so setting the same clip again restarts it.
        material.SetFloat(ANIM_TIME_OFFSET_ID, Time.Now);
    }

    /// <summary>
    /// The array index is the bone index. The whole array is sent even if one bone changed, which
    /// is why PinchFace.Update calls this only after a change.
    /// </summary>
    public static void SetPinchInfo(Material material, Matrix4[] offsets) => material.SetMatrixArray(BONE_PINCH_INFOS_ID, offsets);

    public static void SetLipsColor(Material material, Color color) => material.SetColor(LIPS_COLOR_ID, color);

    public static void SetLipsTexture(Material material, Texture2D? texture) => material.SetTexture(LIPS_TEX_ID, texture);

    public static void SetEyeBrowTexture(Material material, Texture2D? texture) => material.SetTexture(EYE_BROW_TEX_ID, texture);

    public static void SetEyeTexture(Material material, Texture2D? texture) => material.SetTexture(EYE_TEX_ID, texture);

    public static void SetEyeScale(Material material, float scale) => material.SetFloat(EYE_SCALE_ID, scale);

    /// <summary>
    /// The shader takes the two axes as separate floats.
    /// </summary>
    public static void SetEyeOffset(Material material, Vector2 offset)
    {
        material.SetFloat(EYE_OFFSET_X_ID, offset.X);
        material.SetFloat(EYE_OFFSET_Y_ID, offset.Y);
    }

    public static void SetEyePupilScale(Material material, float scale) => material.SetFloat(EYE_PUPIL_SCALE_ID, scale);

    public static void SetEyePupilColor(Material material, Color color) => material.SetColor(EYE_PUPIL_COLOR_ID, color);

    public static Texture2D CreateAnimTex(AnimData animData, AnimClipData clip) =>
        CreateAnimTex(clip, animData.bindPoses, animData.modelInverse, animData.boneCount);

    /// <summary>
    /// Null offsets leave the clip's own poses unchanged.
    /// </summary>
    public static Texture2D CreateAnimTex(AnimClipData clip, Matrix4[] bindPoses, Matrix4 modelInverse, int boneCount) =>
        CreateAnimTex(clip, bindPoses, null, modelInverse, boneCount);

    /// <summary>Bakes a clip's matrices, and optionally bone offsets, into a 32-bit float texture.</summary>
    public static Texture2D CreateAnimTex(AnimClipData clip, Matrix4[] bindPoses, Matrix4[]? pinchFaceDatas, Matrix4 modelInverse, int boneCount) =>
        CreateAnimTexture(clip.WithColors(BakeTexels(clip, bindPoses, pinchFaceDatas, modelInverse, boneCount)), TextureFormat.RGBAFloat);

    /// <summary>Makes a texture of a clip's stored texels.</summary>
    public static Texture2D CreateAnimTexture(AnimClipData clip, TextureFormat format)
    {
        // CountTexels throws first if the size itself is bad; this then catches texels that were
        // stored for another size.
        if (clip.colors.Length != CountTexels(clip))
            throw new InvalidDataException($"The face clip {clip.animName} has {clip.colors.Length} texels for a size of {clip.size.X} x {clip.size.Y}.");
        // Point filtering, no mipmaps and linear data keep the stored numbers apart and
        // unconverted; blended texels would be mixtures of different matrix rows.
        var texture = new Texture2D(clip.size.X, clip.size.Y, format, mipMaps: false, linear: true) { FilterMode = FilterMode.Point };
        texture.SetPixels(clip.colors);
        texture.Apply();
        return texture;
    }

    public static Texture2D[] CreateAnimTexture(IEnumerable<AnimClipData> clips, TextureFormat format) =>
        [.. clips.Select(clip => CreateAnimTexture(clip, format))];

    /// <summary>
    /// Texels run row by row: index 130 at width 64 is X 2, Y 2. The width must not be 0.
    /// </summary>
    public static Int2 GetCoord(int index, int width) => new(index % width, index / width);

    public static Color Vector2Color(Vector4 v)
    {
        // Reports a row with an element out of range but goes on; RemapColor then clamps that
        // element.
        if (Vector4.GreaterThanAny(Vector4.Abs(v), new Vector4(MAX_POSITION_RANGE)))
            Log.Error("捏脸动画导出数据 模型数据不合规！！！");
        return new Color(RemapColor(v.X), RemapColor(v.Y), RemapColor(v.Z), RemapColor(v.W));
    }

    /// <summary>
    /// The shader has to undo this as (stored - 0.5) * 20: 2.5 is stored as 0.625 and comes back as
    /// 2.5, but 25 is stored as 1 and comes back as 10.
    /// </summary>
    public static float RemapColor(float value) => Math.Clamp(value / MAX_POSITION_RANGE, -1f, 1f) * 0.5f + 0.5f;

    internal static Color[] BakeTexels(AnimClipData clip, Matrix4[] bindPoses, Matrix4[]? offsets, in Matrix4 modelInverse, int boneCount)
    {
        var texels = new Color[CountTexels(clip)];
        // The division rounds down, so a matrix needs all three of its texels: a 64 x 32 texture
        // has 2048 and takes up to 682 matrices. Spare texels at the end keep their default value.
        if (boneCount <= 0 || bindPoses.Length < boneCount || clip.bonesTRS.Length > texels.Length / TexelsPerMatrix)
            throw new InvalidDataException($"The face clip {clip.animName} lacks bind poses, or its matrices don't fit its texture.");
        for (var i = 0; i < clip.bonesTRS.Length; i++)
        {
            // Matrices lie frame after frame with boneCount in each. With 50 bones, matrix 103 is
            // bone 3 of the third frame and fills texels 309 to 311.
            var bone = i % boneCount;
            // The order matters: the offset stands on the right, so it moves the vertex in mesh
            // space before the bind pose and the animation do. An offsets array must reach as far
            // as the bones do.
            var skin = modelInverse * clip.bonesTRS[i] * bindPoses[bone] * (offsets?[bone] ?? Matrix4.Identity);
            for (var row = 0; row < TexelsPerMatrix; row++)
                texels[i * TexelsPerMatrix + row] = Vector2Color(skin.Row(row));
        }
        return texels;
    }

    private static int CountTexels(AnimClipData clip)
    {
        // Bounds both sides before they are multiplied: 4096 x 4096 fits an int, and a damaged
        // size can't cause a huge allocation.
        const int maxSide = 4096;
        if (clip.size is not { X: > 0 and <= maxSide, Y: > 0 and <= maxSide })
            throw new InvalidDataException($"The face clip {clip.animName} has a texture size of {clip.size.X} x {clip.size.Y}.");
        return clip.size.X * clip.size.Y;
    }
}
