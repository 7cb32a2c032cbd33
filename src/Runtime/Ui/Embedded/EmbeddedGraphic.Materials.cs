using System.Numerics;
using Brennik;

// What the UI changes in the materials of the renderers.
public abstract partial class EmbeddedGraphic
{
    private int[]? maskStencil;
    private Rect? reportedClip;

    private protected List<EmbeddedRenderer> Contents { get; } = [];

    /// <summary>The clip rectangle of the renderers' materials; see <see cref="ScreenClip"/>.</summary>
    private protected Vector4 ScreenClipRect { get; set; }

    /// <summary>Whether the renderers need materials other than their own.</summary>
    private protected virtual bool ChangesMaterials => IsMasked || ScreenClipRect != Vector4.Zero;

    private protected bool IsMasked => maskStencil is not null;

    /// <summary>Writes to a variant of a renderer's material.</summary>
    private protected virtual void Write(Material material)
    {
        if (ScreenClipRect != Vector4.Zero)
            ScreenClip.Write(material, ScreenClipRect);
        if (maskStencil is not null && MaterialMgr.Instance.MayChange(material))
            StencilValues.Write(material, maskStencil);
    }

    /// <summary>Takes over what else has changed in the materials.</summary>
    private protected void FollowMaterials()
    {
        if (!ChangesMaterials)
            return;
        foreach (var item in Contents)
        {
            if (item.FollowMaterials(this))
                Write(item);
        }
    }

    /// <summary>Writes values that have changed.</summary>
    private protected void WriteMaterials()
    {
        FollowMaterials();
        foreach (var item in Contents)
            Write(item);
    }

    /// <summary>Starts over from the renderers' own materials, after something has ended.</summary>
    private protected void RenewMaterials()
    {
        foreach (var item in Contents)
            item.ReleaseMaterials();
        FollowMaterials();
    }

    private void Write(EmbeddedRenderer item)
    {
        foreach (var material in item.Variants)
        {
            if (material != null)
                Write(material);
        }
    }

    private void RefreshClipRect()
    {
        var rect = Group.ToScreen(reportedClip);
        if (ScreenClip.AreEqual(rect, ScreenClipRect))
            return;
        ScreenClipRect = rect;
        if (rect == Vector4.Zero)
            RenewMaterials();
        else
            WriteMaterials();
    }
}
