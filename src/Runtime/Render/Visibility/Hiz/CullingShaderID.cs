/*
 * Resolves shader property names to ids once, so that code filling command buffers passes integers
 * instead of strings. HizGenerator binds its textures and size vector through the first four. Each
 * string has to match the shader's declaration letter for letter, since a property set under
 * another name doesn't reach the shader.
 */
namespace SrpEngine.Culling;

/// <summary>The shader property ids of the Hi-Z generator and of all culling kernels; culling.glsl declares the latter.</summary>
public static class CullingShaderID
{
    public static readonly int SourceTex = Shader.Id("_SourceTex");
    public static readonly int DestTex = Shader.Id("_DestTex");
    public static readonly int DepthMap = Shader.Id("_DepthMap");
    /// <summary>
    /// Filled by HizGenerator.SizeParams as (1/width, 1/height, width, height) of level 0, so a
    /// pyramid of 512 x 256 gives (1/512, 1/256, 512, 256).
    /// </summary>
    public static readonly int HizMipmapParams = Shader.Id("_HizMipmapParams");
    public static readonly int LastCameraVPMatrix = Shader.Id("_LastCameraVPMatrix");
    public static readonly int CameraVPMatrix = Shader.Id("_CameraVPMatrix");
    public static readonly int FrustumPlanes = Shader.Id("_FrustumPlanes");
    /// <summary>
    /// The spelling of this name and the next is part of the contract with the shader; change it on
    /// both sides or not at all.
    /// </summary>
    public static readonly int FrusutmBoundsMinPos = Shader.Id("_FrusutmBoundsMinPos");
    public static readonly int FrusutmBoundsMaxPos = Shader.Id("_FrusutmBoundsMaxPos");
    public static readonly int CameraParams = Shader.Id("_CameraParams");
    public static readonly int CameraDir = Shader.Id("_CameraDir");
    public static readonly int CameraPosition = Shader.Id("_CameraPosition");
    public static readonly int HizMipmap = Shader.Id("_HizMipmap");
    public static readonly int IsUseHizCulling = Shader.Id("_IsUseHizCulling");
    public static readonly int IsUseFrustumCulling = Shader.Id("_IsUseFrustumCulling");
    public static readonly int IsUseSizeCulling = Shader.Id("_IsUseSizeCulling");
    public static readonly int IsUseBackfaceCulling = Shader.Id("_IsUseBackfaceCulling");
    public static readonly int CullingSizeParams = Shader.Id("_CullingSizeParams");
    public static readonly int HizResParams = Shader.Id("_HizResParams");
}
