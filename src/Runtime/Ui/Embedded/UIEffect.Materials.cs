using Brennik;

// The renderers get material variants only while alpha, clipping, depth test or stencil need them, so that plain effects batch.
public sealed partial class UIEffect
{
    private static readonly int AlphaId = Shader.Id("_AlphaMultiplier");
    private static readonly int DepthTestId = Shader.Id("_ZTest");

    private float canvasGroupAlpha = 1f;
    private bool ignoresDepth;
    private bool isSharp;

    /// <summary>The stencil state that a script has set.</summary>
    private int[]? scriptStencil;

    private protected override bool AcceptsClip => GetComponentInParent<RectMask>() != null;

    private protected override int ContentLayer => GameLayers.UIEffect1;

    private protected override bool ChangesMaterials =>
        base.ChangesMaterials || canvasGroupAlpha != 1f || ignoresDepth || isSharp || scriptStencil is not null;

    /// <summary>Sets comparison, reference, operation, write mask, read mask and colour mask, or the first few of them.</summary>
    [ScriptMember]
    public void ResumeSteniclOp(int[] stencil_value)
    {
        scriptStencil = stencil_value;
        WriteMaterials();
    }

    /// <summary>Sharpens the textures, until the effect is disabled or moves to another parent.</summary>
    [ScriptMember]
    public void SetHDTexture()
    {
        isSharp = true;
        WriteMaterials();
    }

    public override void GraphicUpdateComplete()
    {
        base.GraphicUpdateComplete();
        foreach (var item in Contents)
        {
            if (IsMasked && item.Renderer != null && Renderer.MaterialsState.OwnValue(item.Renderer).Any(static material => material == null))
                Log.Error("特效丢失材质球" + Name, this);
        }
    }

    private protected override void Write(Material material)
    {
        if (!MaterialMgr.Instance.MayChange(material))
            return;
        if (isSharp)
            OptimizeShaderKeywordAsset.EnableKeyword(material, "HDTexture", isSingle: true);
        if (ignoresDepth)
            material.SetFloat(DepthTestId, (int)Comparison.Always);
        material.SetFloat(AlphaId, canvasGroupAlpha);
        base.Write(material);
        if (scriptStencil is not null)
            StencilValues.Write(material, scriptStencil);
    }

    /// <summary>Drops what belonged to the effect's last place, also what scripts have set.</summary>
    private void ResumeClipMaskState()
    {
        (isSharp, scriptStencil) = (false, null);
        RenewMaterials();
        RejoinStencilMask();
    }

    private void UpdateAlpha()
    {
        var alpha = CanvasGroup.AlphaOf(Transform);
        if (alpha == canvasGroupAlpha)
            return;
        canvasGroupAlpha = alpha;
        WriteMaterials();
    }
}
