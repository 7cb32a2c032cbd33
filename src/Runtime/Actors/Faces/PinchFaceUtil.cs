using System.Numerics;

namespace SrpEngine.PinchFace;

/// <summary>Sets the properties of the face and eye shaders, and makes the bone textures that animate a face.</summary>
public static partial class PinchFaceUtil
{
    private static readonly int EYE_BROW_TEX_ID = Shader.Id("_SkinEyeBrow");
    private static readonly int LIPS_TEX_ID = Shader.Id("_SkinLips");
    private static readonly int LIPS_COLOR_ID = Shader.Id("_LipsColor");
    private static readonly int EYE_SCALE_ID = Shader.Id("_EyeScale");
    private static readonly int EYE_OFFSET_X_ID = Shader.Id("_EyeOffsetX");
    private static readonly int EYE_OFFSET_Y_ID = Shader.Id("_EyeOffsetY");
    private static readonly int EYE_PUPIL_SCALE_ID = Shader.Id("_EyePupilScale");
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
        material.SetTexture(BONE_TEX_ID, animTex);
        material.SetFloat(FRAME_RATE_ID, frameRate);
        material.SetInt(FRAME_LENGTH_ID, frameLength);
        material.SetInt(BONE_COUNT_ID, boneCount);
        material.SetVector(BONE_TEXSIZE_ID, boneTexSize);
        material.SetFloat(ANIM_TIME_OFFSET_ID, Time.Now);
    }

    public static void SetPinchInfo(Material material, Matrix4[] offsets) => material.SetMatrixArray(BONE_PINCH_INFOS_ID, offsets);

    public static void SetLipsColor(Material material, Color color) => material.SetColor(LIPS_COLOR_ID, color);

    public static void SetLipsTexture(Material material, Texture2D? texture) => material.SetTexture(LIPS_TEX_ID, texture);

    public static void SetEyeBrowTexture(Material material, Texture2D? texture) => material.SetTexture(EYE_BROW_TEX_ID, texture);

    public static void SetEyeTexture(Material material, Texture2D? texture) => material.SetTexture(EYE_TEX_ID, texture);

    public static void SetEyeScale(Material material, float scale) => material.SetFloat(EYE_SCALE_ID, scale);

    public static void SetEyeOffset(Material material, Vector2 offset)
    {
        material.SetFloat(EYE_OFFSET_X_ID, offset.X);
        material.SetFloat(EYE_OFFSET_Y_ID, offset.Y);
    }

    public static void SetEyePupilScale(Material material, float scale) => material.SetFloat(EYE_PUPIL_SCALE_ID, scale);

    public static void SetEyePupilColor(Material material, Color color) => material.SetColor(EYE_PUPIL_COLOR_ID, color);
}
