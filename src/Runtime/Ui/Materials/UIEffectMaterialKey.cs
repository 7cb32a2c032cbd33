/*
 * Describes an effect material by value, so that UIEffectMaterials can use it as a dictionary key,
 * and turns that value into shader keywords and properties. HasEffect and NeedsOwnShader let
 * UIMaterialEffect choose between leaving the base material alone, adding the effects to a variant
 * of it and taking a shared material. For a shared one, CreateMaterial makes the material and
 * WriteTo fills it; for a variant, WriteTo is called directly. Effect components change their own
 * fields in a copy of the key and leave the others as they were.
 */
using System.Numerics;

namespace Brennik;

/// <summary>The parameters of an effect material; graphics with equal keys share one. The default key means no effect.</summary>
public struct UIEffectMaterialKey : IEquatable<UIEffectMaterialKey>
{
    private const int HashFactor = 397;

    /// <summary>The blur radius in texels.</summary>
    public float BlurDistance;

    public Texture2D? OverlayTexture;
    public ColorModeEnum OverlayColorMode;

    /// <summary>Texture repeats per second; 0 or less keeps the overlay still.</summary>
    public float OverlaySpeed;

    public bool EnableInnerBevel;
    public Color HighlightColor;
    public ColorModeEnum HighlightColorMode;
    public Color ShadowColor;
    public ColorModeEnum ShadowColorMode;

    /// <summary>The bevel's direction and depth, in UV units.</summary>
    public Vector2 HighlightOffset;

    /// <summary>0 keeps the colours, 255 is fully grey.</summary>
    public byte GrayScale;

    /// <summary>
    /// Colours, modes, speed and offset don't count by themselves: a key that has only OverlaySpeed
    /// = 2 has no effect.
    /// </summary>
    internal readonly bool HasEffect => EnableInnerBevel || GrayScale != 0 || NeedsOwnShader;

    /// <summary>Whether only the effect shader can draw the effects; the others are steps that any UI shader can add.</summary>
    internal readonly bool NeedsOwnShader => BlurDistance != 0f || OverlayTexture != null;

    public static bool operator ==(in UIEffectMaterialKey a, in UIEffectMaterialKey b) => a.Equals(b);

    public static bool operator !=(in UIEffectMaterialKey a, in UIEffectMaterialKey b) => !a.Equals(b);

    /// <summary>
    /// Compares floats with Equals rather than ==, so a key holding NaN still equals itself and can
    /// be found again. A new field must be compared here too, or graphics that should look
    /// different would share a material.
    /// </summary>
    public readonly bool Equals(UIEffectMaterialKey other) =>
        BlurDistance.Equals(other.BlurDistance)
        && ReferenceEquals(OverlayTexture, other.OverlayTexture)
        && OverlayColorMode == other.OverlayColorMode
        && OverlaySpeed.Equals(other.OverlaySpeed)
        && EnableInnerBevel == other.EnableInnerBevel
        && EffectProperty.AreEqual(HighlightColor, other.HighlightColor)
        && HighlightColorMode == other.HighlightColorMode
        && EffectProperty.AreEqual(ShadowColor, other.ShadowColor)
        && ShadowColorMode == other.ShadowColorMode
        && EffectProperty.AreEqual(HighlightOffset, other.HighlightOffset)
        && GrayScale == other.GrayScale;

    public override readonly bool Equals(object? obj) => obj is UIEffectMaterialKey other && Equals(other);

    /// <summary>
    /// Must use only fields that Equals compares, since equal keys need equal hashes.
    /// </summary>
    public override readonly int GetHashCode()
    {
        var hash = BlurDistance.GetHashCode();
        // The hash must not change when the texture is destroyed, or the cache would lose the entry.
        if (!ReferenceEquals(OverlayTexture, null))
            hash = Combine(hash, OverlayTexture.GetHashCode());
        hash = Combine(hash, (int)OverlayColorMode);
        hash = Combine(hash, OverlaySpeed.GetHashCode());
        hash = Combine(hash, EnableInnerBevel ? 1 : 0);
        hash = Combine(hash, Hash(HighlightColor));
        hash = Combine(hash, (int)HighlightColorMode);
        hash = Combine(hash, Hash(ShadowColor));
        hash = Combine(hash, (int)ShadowColorMode);
        // The shift keeps equal parts from cancelling out. UIInnerBevel's default offset has X
        // equal to Y, and a plain XOR would give 0 for it.
        hash = Combine(hash, HighlightOffset.X.GetHashCode() ^ (HighlightOffset.Y.GetHashCode() << 2));
        return Combine(hash, GrayScale);
    }

    /// <returns>A new material, or null if the key has no effect or the shader is missing.</returns>
    internal readonly Material? CreateMaterial()
    {
        // Leaves before the shader is looked up, so a key without effect logs no error.
        if (!HasEffect)
            return null;
        var shader = Shader.Find("UI/Effect");
        if (shader == null)
        {
            Log.Error("Can not found shader: 'UI/Effect'");
            return null;
        }
        // UIEffectMaterials.Free destroys the material explicitly when its last reference goes.
        var material = new Material(shader) { HideFlags = HideFlags.DontUnload };
        WriteTo(material);
        return material;
    }

    /// <summary>
    /// Enables keywords but never disables one, so a changed key needs a new material; both callers
    /// pass one they have just made. For a variant the blur and overlay steps don't run, because
    /// NeedsOwnShader is false there.
    /// </summary>
    internal readonly void WriteTo(Material material)
    {
        if (BlurDistance > 0f)
        {
            material.EnableKeyword("UIEFFECT_BLUR");
            material.SetFloat("_BlurDistance", BlurDistance);
        }
        if (OverlayTexture != null)
            SetOverlay(material);
        if (EnableInnerBevel)
            SetInnerBevel(material);
        // Full grey has a keyword of its own and needs no _GrayLerp; 0 sets neither keyword.
        if (GrayScale == UIGrayscale.FullGray)
        {
            material.EnableKeyword("UIEFFECT_GRAYSCALE");
        }
        else if (GrayScale > 0)
        {
            material.EnableKeyword("UIEFFECT_GRAYSCALE_LERP");
            // The value falls as the grey rises: a GrayScale of 51 gives 1 - 51 / 255 = 0.8.
            // Without the cast, integer division would give 0 for 1 to 254, and the result would
            // stay at 1.
            material.SetFloat("_GrayLerp", 1f - (float)GrayScale / UIGrayscale.FullGray);
        }
    }

    /// <summary>
    /// Multiplying before the XOR makes the order count, so swapped highlight and shadow colours
    /// normally hash differently. Overflow wraps on purpose.
    /// </summary>
    private static int Combine(int hash, int field) => unchecked(hash * HashFactor) ^ field;

    /// <summary>
    /// Each channel is shifted differently, as four equal channels, such as those of opaque white,
    /// would otherwise cancel to 0.
    /// </summary>
    private static int Hash(Color color) =>
        color.R.GetHashCode() ^ (color.G.GetHashCode() << 2) ^ (color.B.GetHashCode() >> 2) ^ (color.A.GetHashCode() >> 1);

    /// <summary>
    /// Expects that the caller has checked the texture. The speed picks one of two keywords, and a
    /// still overlay gets no _OverlaySpeed.
    /// </summary>
    private readonly void SetOverlay(Material material)
    {
        if (OverlaySpeed > 0f)
        {
            material.EnableKeyword("UIEFFECT_OVERLAY_ANIMATION");
            material.SetFloat("_OverlaySpeed", OverlaySpeed);
        }
        else
        {
            material.EnableKeyword("UIEFFECT_OVERLAY");
        }
        material.SetTexture("_OverlayTex", OverlayTexture);
        material.SetInt("_OverlayColorMode", (int)OverlayColorMode);
    }

    private readonly void SetInnerBevel(Material material)
    {
        material.EnableKeyword("UIEFFECT_INNER_BEVEL");
        material.SetColor("_HighlightColor", HighlightColor);
        material.SetInt("_HighlightColorMode", (int)HighlightColorMode);
        material.SetColor("_ShadowColor", ShadowColor);
        material.SetInt("_ShadowColorMode", (int)ShadowColorMode);
        // The offset is in UV units already: UIInnerBevel divides its depth by 500, so (1, 1)
        // arrives as (0.002, 0.002).
        material.SetVector("_HighlightOffset", new Vector4(HighlightOffset, 0f, 0f));
    }
}
