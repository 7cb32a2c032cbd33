using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

/// <summary>Shows text, laid out in its rectangle.</summary>
[ScriptType("Engine.UI.Text")]
public partial class Text : MaskableGraphic, ILayoutElement
{
    [Saved("text")]
    private string content = "";

    /// <summary>The preferred size with which the layout has placed it.</summary>
    private Vector2 placedSize;

    static Text() => Font.TextureRebuilt += RebuildForFont;

    /// <summary>The displayed string, which may contain markup if <see cref="RichText"/> is on.</summary>
    [ScriptMember("text"), AllowNull]
    public virtual string Content
    {
        get => content;
        set
        {
            value ??= "";
            if (content == value)
                return;
            content = value;
            MarkVerticesDirty();
            if (IsRunning)
                LayoutPass.MarkRewritten(this);
        }
    }

    /// <summary>Null selects the built-in font.</summary>
    [Saved("font"), ScriptMember]
    public Font? Font
    {
        get;
        set
        {
            if (ReferenceEquals(field, value))
                return;
            field = value;
            MarkAllDirty();
        }
    }

    [Saved("fontSize"), ScriptMember]
    public int FontSize { get; set => Set(ref field, Math.Max(value, 0)); } = 14;

    [Saved("fontStyle"), ScriptMember]
    public FontStyle FontStyle { get; set => Set(ref field, value); }

    [Saved("alignment"), ScriptMember]
    public Alignment Alignment { get; set => Set(ref field, value); }

    /// <summary>The distance between lines, as a multiple of the line height.</summary>
    [Saved("lineSpacing"), ScriptMember]
    public float LineSpacing { get; set => Set(ref field, value); } = 1f;

    /// <summary>Whether tags in the text change size, style and colour.</summary>
    [Saved("richText"), ScriptMember]
    public bool RichText { get; set => Set(ref field, value); } = true;

    [Saved("horizontalOverflow"), ScriptMember]
    public HorizontalOverflow HorizontalOverflow { get; set => Set(ref field, value); }

    [Saved("verticalOverflow"), ScriptMember]
    public VerticalOverflow VerticalOverflow { get; set => Set(ref field, value); }

    public override Texture? MainTexture => UsedFont.Texture;

    /// <summary>Font pixels in one unit: glyphs are drawn at the size that they have on the screen.</summary>
    [ScriptMember]
    public float PixelsPerUnit => (Canvas.OrNull()?.ScaleFactor ?? 1f) * GlyphScale;

    /// <summary>The text as it was last laid out for drawing.</summary>
    public virtual TextGenerator Generator => field ??= new TextGenerator();

    /// <summary>The generator for size queries.</summary>
    public virtual TextGenerator LayoutGenerator => Generator;

    [ScriptMember]
    public virtual float PreferredWidth =>
        LayoutGenerator.PreferredWidth(Content, GetSettings(Vector2.Zero));

    [ScriptMember]
    public virtual float PreferredHeight =>
        LayoutGenerator.PreferredHeight(Content, GetSettings(new Vector2(RectTransform.Rect.Width, 0f)));

    /// <summary><see cref="Font"/>, or the built-in font if that is null.</summary>
    public Font UsedFont => Font is { } font && font != null ? font : Font.BuiltIn;

    /// <summary>The scale of the panels around the text for which its glyphs are made.</summary>
    internal float GlyphScale
    {
        get;
        set
        {
            field = value;
            MarkVerticesDirty();
        }
    } = 1f;

    /// <summary>Where <see cref="ScaledTexts"/> notes the present scale.</summary>
    internal ScaledTexts.Note ScaleNote { get; set; }

    /// <summary>Whether <see cref="LayoutPass"/> has yet to find out if the new content has another size.</summary>
    internal bool IsRewritten { get; set; }

    /// <summary>Has all texts of a font take their glyphs from its atlas anew. Those that nobody sees do so anyway when they come back.</summary>
    public static void RebuildForFont(Font font)
    {
        foreach (var canvas in Canvas.All)
        {
            if (!canvas.IsRoot)
                continue;
            Broadcast(canvas.Transform, behaviour =>
            {
                if (behaviour is not Text text || text.UsedFont != font)
                    return;
                text.MarkVerticesDirty();
                text.MarkMaterialDirty();
            });
        }
    }

    /// <summary>How the text is laid out in a rectangle of this size.</summary>
    public virtual TextSettings GetSettings(Vector2 size) => new()
    {
        Font = UsedFont,
        FontSize = FontSize,
        Style = FontStyle,
        ScaleFactor = PixelsPerUnit,
        Color = Color,
        Alignment = Alignment,
        Pivot = RectTransform.Pivot,
        Size = size,
        LineSpacing = LineSpacing,
        HorizontalOverflow = HorizontalOverflow,
        VerticalOverflow = VerticalOverflow,
        RichText = RichText,
    };

    void ILayoutElement.CalculateHorizontalInput() => placedSize.X = ((ILayoutElement)this).PreferredWidth;

    void ILayoutElement.CalculateVerticalInput() => placedSize.Y = PreferredHeight;

    /// <summary>Whether it wants another size than that with which the layout has placed it.</summary>
    internal bool HasNewSize() => ((ILayoutElement)this).PreferredWidth != placedSize.X || PreferredHeight != placedSize.Y;

    protected override void PopulateMesh(UiMeshBuilder mesh)
    {
        var unitsPerPixel = 1f / PixelsPerUnit;
        Span<UiVertex> corners = stackalloc UiVertex[4];
        var quads = LayOut(Content);
        mesh.ReserveQuads(quads.Length);
        foreach (ref readonly var quad in quads)
        {
            quad.GetCorners(unitsPerPixel, corners);
            mesh.AddQuad(corners);
        }
    }

    /// <summary>Lays a string out in the rectangle with <see cref="Generator"/>, and returns the quads of its characters.</summary>
    protected ReadOnlySpan<TextQuad> LayOut(string text)
    {
        var generator = Generator;
        generator.Populate(text, GetSettings(RectTransform.Rect.Size));
        // Asking for the texture uploads the glyphs that are new in it.
        if (Display.IsOpen)
            _ = UsedFont.Texture;
        return generator.Quads[..generator.VisibleCharacterCount];
    }

    private void Set<T>(ref T field, T value)
    {
        if (!Change(ref field, value))
            return;
        MarkVerticesDirty();
        MarkLayoutDirty();
    }
}
