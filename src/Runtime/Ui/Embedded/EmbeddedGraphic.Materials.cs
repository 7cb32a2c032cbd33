using System.Numerics;
using Brennik;

// What the UI changes in the materials of the renderers.
public abstract partial class EmbeddedGraphic
{
    /// <summary>Counts the graphics that have come, gone or moved, which may change whose a renderer is.</summary>
    [OutlivesRestart] private static int graphicsVersion;

    private int seenGraphics;
    private int[]? maskStencil;
    private Rect? reportedClip;

    /// <summary>The clip rectangle of the renderers' materials; see <see cref="ScreenClip"/>.</summary>
    private protected Vector4 ScreenClipRect { get; set; }

    /// <summary>Whether the renderers need materials other than their own.</summary>
    private protected virtual bool ChangesMaterials => IsMasked || ScreenClipRect != Vector4.Zero;

    private protected bool IsMasked => maskStencil is not null;

    /// <summary>Writes to a stand-in for a renderer's material.</summary>
    private protected virtual void Write(Material material)
    {
        if (ScreenClipRect != Vector4.Zero)
            ScreenClip.Write(material, ScreenClipRect);
        if (maskStencil is not null && MaterialMgr.Instance.MayChange(material))
            StencilValues.Write(material, maskStencil);
    }

    /// <summary>Takes the materials over, or leaves them alone. Of nested graphics, only the nearest changes a renderer's.</summary>
    private protected void TakeMaterials()
    {
        seenGraphics = graphicsVersion;
        foreach (var item in Contents)
        {
            if (ChangesMaterials && item.Renderer != null && item.Renderer.GetComponentInParent<EmbeddedGraphic>(includeInactive: true) == this)
                item.Materials.Set(item.Renderer);
            else
                item.Materials.Clear();
        }
    }

    /// <summary>Writes values that have changed.</summary>
    private protected void WriteMaterials()
    {
        TakeMaterials();
        foreach (var item in Contents)
        {
            foreach (var material in item.Materials.StandIns)
                Write(material);
        }
    }

    /// <summary>Starts over from the renderers' own materials, after something has ended.</summary>
    private protected void RenewMaterials()
    {
        TakeMaterials();
        foreach (var item in Contents)
            item.Materials.Remake();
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
