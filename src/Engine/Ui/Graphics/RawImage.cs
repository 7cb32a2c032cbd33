using System.Numerics;

namespace Engine;

/// <summary>Shows a texture, or a part of one; without one, a rectangle in its colour, and nothing once its texture is destroyed.</summary>
[ScriptType("Engine.UI.RawImage")]
public class RawImage : MaskableGraphic
{
    [Saved("texture"), ScriptMember]
    public Texture? Texture
    {
        get;
        set
        {
            if (ReferenceEquals(field, value))
                return;
            field = value;
            MarkVerticesDirty();
            MarkMaterialDirty();
        }
    }

    /// <summary>The UV rectangle that is shown; outside 0 to 1 the texture's wrap mode applies.</summary>
    [Saved("uvRect"), ScriptMember]
    public Rect UvRect { get; set => SetAndRebuild(ref field, value); } = new(0f, 0f, 1f, 1f);

    public override Texture? MainTexture => ReferenceEquals(Texture, null) ? base.MainTexture : Texture;

    /// <summary>Gives the rectangle the size of what is shown, a unit for each texel.</summary>
    [ScriptMember]
    public void SetNativeSize()
    {
        if (Texture == null)
            return;
        RectTransform.AnchorMax = RectTransform.AnchorMin;
        RectTransform.SizeDelta = Vector2.Abs(new Vector2(Texture.Width, Texture.Height) * UvRect.Size);
    }

    protected override void PopulateMesh(UiMeshBuilder mesh)
    {
        var rect = PixelAdjustedRect;
        mesh.AddRect(rect.Min, rect.Max, UvRect.Min, UvRect.Max, Color32.From(Color));
    }
}
