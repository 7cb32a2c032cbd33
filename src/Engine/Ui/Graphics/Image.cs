using System.Numerics;

namespace Engine;

/// <summary>Shows a sprite; without one, a rectangle in its colour, and nothing once the sprite's texture is destroyed.</summary>
[ScriptType("Engine.UI.Image")]
public partial class Image : MaskableGraphic, ILayoutElement
{
    /// <summary>At this pixels-per-unit value one sprite pixel covers one canvas unit.</summary>
    private const float ReferencePixelsPerUnit = 100f;

    [Saved("sprite"), ScriptMember, Overridable(nameof(MarkAllDirty))]
    public partial Sprite? Sprite { get; set; }

    /// <summary>Shown in place of <see cref="Sprite"/> as long as it is set.</summary>
    [ScriptMember]
    public Sprite? OverrideSprite
    {
        get;
        set
        {
            if (Change(ref field, value))
                MarkAllDirty();
        }
    }

    /// <summary>The sprite that is shown.</summary>
    [ScriptMember]
    public Sprite? ActiveSprite => OverrideSprite != null || ReferenceEquals(Sprite, null) ? OverrideSprite : Sprite;

    [Saved("type"), ScriptMember]
    public ImageType Type { get; set => SetAndRebuild(ref field, value); }

    /// <summary>Keeps a simple or filled sprite from being distorted.</summary>
    [Saved("preserveAspect"), ScriptMember]
    public bool PreserveAspect { get; set => SetAndRebuild(ref field, value); }

    /// <summary>Whether the middle of a sliced or tiled sprite is drawn.</summary>
    [Saved("fillCenter"), ScriptMember]
    public bool FillCenter { get; set => SetAndRebuild(ref field, value); } = true;

    /// <summary>The fraction that a filled image shows, from 0 to 1.</summary>
    [Saved("fillAmount"), ScriptMember]
    public float FillAmount { get; set => SetAndRebuild(ref field, Maths.Clamp01(value)); } = 1f;

    [Saved("fillMethod"), ScriptMember]
    public FillMethod FillMethod { get; set => SetAndRebuild(ref field, value); } = FillMethod.Radial360;

    /// <summary>
    /// Where filling begins: 0 left or bottom, 1 right or top; radial ones turn about an edge or start from it (0 bottom, 1 left, 2 top,
    /// 3 right), or turn about a corner (0 bottom left, then clockwise).
    /// </summary>
    [Saved("fillOrigin"), ScriptMember]
    public int FillOrigin { get; set => SetAndRebuild(ref field, value); }

    [Saved("fillClockwise"), ScriptMember]
    public bool FillClockwise { get; set => SetAndRebuild(ref field, value); } = true;

    public override Texture? MainTexture => ActiveSprite is { } sprite && (!sprite.IsDestroyed || sprite.Texture == null) ? sprite.Texture : base.MainTexture;

    public virtual float PreferredWidth => NaturalSize.X;

    public virtual float PreferredHeight => NaturalSize.Y;

    /// <summary>The sprite's size in canvas units; for sliced and tiled images, the size of the border alone.</summary>
    private Vector2 NaturalSize
    {
        get
        {
            var sprite = ActiveSprite;
            if (sprite == null)
                return Vector2.Zero;
            var size = Type is ImageType.Sliced or ImageType.Tiled
                ? new Vector2(sprite.Border.X + sprite.Border.Z, sprite.Border.Y + sprite.Border.W)
                : sprite.Rect.Size;
            return size * (ReferencePixelsPerUnit / sprite.PixelsPerUnit);
        }
    }

    /// <summary>Gives the rectangle the sprite's own size.</summary>
    [ScriptMember]
    public void SetNativeSize()
    {
        var sprite = ActiveSprite;
        if (sprite == null)
            return;
        RectTransform.AnchorMax = RectTransform.AnchorMin;
        RectTransform.SizeDelta = sprite.Rect.Size * (ReferencePixelsPerUnit / sprite.PixelsPerUnit);
    }
}
