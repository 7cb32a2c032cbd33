using System.Numerics;
using Brennik;

// The renderers get material instances only while alpha, clipping, depth test or stencil need them, so that plain effects batch.
public sealed partial class UIEffect
{
    private static readonly int AlphaId = Shader.Id("_AlphaMultiplier");
    private static readonly int DepthTestId = Shader.Id("_ZTest");

    private float canvasGroupAlpha = 1f;

    /// <summary>The instances carry the stencil state of a mask.</summary>
    private bool isMasked;

    /// <summary>The instances carry a stencil state that a script has set.</summary>
    private bool isStenicl;

    private bool IsClipped => ScreenClipRect != Vector4.Zero;

    private protected override bool AcceptsClip => GetComponentInParent<RectMask>() != null;

    private protected override int ContentLayer => GameLayers.UIEffect1;

    /// <summary>Sets comparison, reference, operation, write mask, read mask and colour mask, or the first few of them.</summary>
    [ScriptMember]
    public void ResumeSteniclOp(int[] stencil_value)
    {
        isStenicl = true;
        ForEachMaterial(stencil_value, static (material, values) => StencilValues.Write(material, values));
    }

    /// <summary>Sharpens the textures, until the effect next returns to its shared materials.</summary>
    [ScriptMember]
    public void SetHDTexture() =>
        ForEachMaterial("HDTexture", static (material, keyword) => OptimizeShaderKeywordAsset.EnableKeyword(material, keyword, isSingle: true));

    private protected override void ApplyStencil(int[] stencil)
    {
        isMasked = true;
        ForEachMaterial(stencil, static (material, values) => StencilValues.Write(material, values));
        foreach (var item in sortOrderList)
        {
            foreach (var material in MaterialMgr.Instance.GetInstances(item.Renderer))
            {
                if (material == null)
                    Log.Error("特效丢失材质球" + Name, this);
            }
        }
    }

    private protected override void ApplyClipRect()
    {
        ForEachMaterial(ScreenClipRect, ScreenClip.Write);
        TryResumeSharedMaterials();
    }

    /// <summary>Drops the stencil state that belonged to the effect's last place, a script's included.</summary>
    private void ResumeClipMaskState()
    {
        isMasked |= isStenicl;
        isStenicl = false;
        RejoinStencilMask();
    }

    private protected override void ClearStencil()
    {
        if (isMasked)
            ForEachMaterial(0, static (material, _) => StencilValues.Write(material, StencilValues.Unmasked));
        isMasked = false;
        TryResumeSharedMaterials();
    }

    /// <summary>Writes everything to the materials of parts that have just joined.</summary>
    private void RefreshMaterials()
    {
        if (canvasGroupAlpha != 1f)
            ForEachMaterial(canvasGroupAlpha, static (material, value) => material.SetFloat(AlphaId, value));
        if (IsClipped)
            ApplyClipRect();
        TrySetZTestOff();
        RejoinStencilMask();
    }

    private void UpdateAlpha()
    {
        var alpha = CanvasGroup.AlphaOf(Transform);
        if (alpha == canvasGroupAlpha)
            return;
        canvasGroupAlpha = alpha;
        ForEachMaterial(alpha, static (material, value) => material.SetFloat(AlphaId, value));
        TryResumeSharedMaterials();
    }

    private void TrySetZTestOff()
    {
        if (isOffZTest)
            ForEachMaterial(Comparison.Always, static (material, test) => material.SetFloat(DepthTestId, (int)test));
    }

    private void TryResumeSharedMaterials()
    {
        if (isOffZTest || IsClipped || canvasGroupAlpha != 1f || isMasked || isStenicl)
            return;
        foreach (var item in sortOrderList)
            MaterialMgr.Instance.ResumeUnlessHeld(item.Renderer);
    }

    private void ForEachMaterial<T>(T argument, Action<Material, T> change)
    {
        foreach (var item in sortOrderList)
        {
            foreach (var material in MaterialMgr.Instance.GetInstances(item.Renderer))
            {
                if (MaterialMgr.Instance.MayChange(material))
                    change(material, argument);
            }
        }
    }
}
