using System.Numerics;

namespace Engine;

/// <summary>Turns controls into quads, and measures their text. Outside a repaint it draws nothing.</summary>
internal sealed class GuiPainter(GuiContext context)
{
    private readonly GuiBatcher batcher = new();
    private readonly TextGenerator measurer = new();

    // One for each visible text of a repaint: most are the same in the next frame and needn't be laid out again.
    private readonly List<TextGenerator> generators = [];

    /// <summary>Pixels per unit for glyphs, which keep their proportions when the matrix scales the axes differently.</summary>
    public float TextScale => MathF.Max(MathF.Min(context.Scale.X, context.Scale.Y), 0.01f);

    /// <summary>The visible texts of the last repaint with their screen rectangles, by which tests find controls.</summary>
    public List<(string Text, Rect Bounds)> DrawnTexts { get; } = [];

    public void BeginRepaint()
    {
        batcher.Clear();
        DrawnTexts.Clear();
    }

    public void Draw(RenderTexture target) => batcher.Draw(target);

    public void Control(Rect rect, string? text, Texture? image, GuiStyle style, in GuiLook look)
    {
        if (!context.IsRepaint || !context.ToScreen(rect).Overlaps(context.Region.Clip))
            return;
        Background(rect, style, look);
        var content = style.ContentRect(rect);
        if (image != null)
        {
            var fit = MathF.Min(MathF.Min(content.Width / image.Width, content.Height / image.Height), 1f);
            var size = new Vector2(image.Width, image.Height) * fit;
            Image(Rect.FromMinMax(content.Center - size * 0.5f, content.Center + size * 0.5f), image, Color.White);
        }
        if (!style.ImageOnly)
            Text(content, text, style, look.TextColor);
    }

    public void Background(Rect rect, GuiStyle style, in GuiLook look)
    {
        if (look.Background != null)
            Image(rect, look.Background, look.BackgroundColor.A > 0f ? look.BackgroundColor : Color.White);
        else
            Rectangle(rect, look.BackgroundColor, style.CornerRadius);
        if (style.Border > 0f)
            Rectangle(rect, look.BorderColor, style.CornerRadius, style.Border);
    }

    public void Image(Rect rect, Texture texture, Color color) =>
        Add(new GuiQuad(context.ToScreen(rect), Tinted(color), texture, Vector2.UnitY, Vector2.UnitX));

    public void Rectangle(Rect rect, Color color, float cornerRadius = 0f, float outline = 0f) =>
        ScreenRectangle(context.ToScreen(rect), color, cornerRadius * TextScale, outline > 0f ? MathF.Max(outline * TextScale, 1f) : 0f);

    public void ScreenRectangle(Rect pixels, Color color, float cornerRadius = 0f, float outline = 0f)
    {
        var bounds = Rect.FromMinMax(Vector2.Round(pixels.Min), Vector2.Round(pixels.Max));
        var half = bounds.Size * 0.5f;
        Add(new GuiQuad(bounds, Tinted(color), null, -half, half)
        {
            HalfSize = half,
            CornerRadius = MathF.Min(cornerRadius, MathF.Min(half.X, half.Y)),
            Outline = outline,
        });
    }

    public void Text(Rect rect, string? text, GuiStyle style, Color color)
    {
        if (!context.IsRepaint || string.IsNullOrEmpty(text))
            return;
        if (DrawnTexts.Count == generators.Count)
            generators.Add(new TextGenerator());
        var generator = generators[DrawnTexts.Count];
        var pixels = context.ToScreen(rect);
        DrawnTexts.Add((text, pixels));
        Populate(generator, text, Settings(style, pixels.Size, color * context.Color));
        Glyphs(generator, pixels.Min, style);
    }

    /// <summary>Draws the visible glyphs of a laid-out text whose upper left corner is at a screen position.</summary>
    public void Glyphs(TextGenerator generator, Vector2 corner, GuiStyle style)
    {
        corner = Vector2.Round(corner);
        var texture = style.ResolvedFont.Texture;
        var clip = context.Region.Clip;
        foreach (ref readonly var quad in generator.Quads)
        {
            var top = corner.Y - quad.Top;
            if (top + quad.Height < clip.Y || top > clip.Y + clip.Height)
                continue;
            var bounds = new Rect(corner.X + quad.Left, top, quad.Width, quad.Height);
            Add(new GuiQuad(bounds, quad.Color, texture, new Vector2(quad.UvMin.X, quad.UvMax.Y), new Vector2(quad.UvMax.X, quad.UvMin.Y)));
        }
    }

    public void Populate(TextGenerator generator, string text, in TextSettings settings)
    {
        var version = settings.Font!.Version;
        generator.Populate(text, settings);

        // A rebuilt glyph atlas invalidates the texture coordinates of the texts before this one.
        if (settings.Font.Version != version)
            context.IsRepaintStale = true;
    }

    /// <summary>The width of the longest line without wrapping, in units.</summary>
    public float TextWidth(string text, GuiStyle style) =>
        MathF.Ceiling(measurer.PreferredWidth(text, Settings(style, Vector2.Zero, Color.White)) * TextScale / context.Scale.X);

    /// <summary>The height of a text in a given width, in units.</summary>
    public float TextHeight(string text, GuiStyle style, float width) =>
        MathF.Ceiling(measurer.PreferredHeight(text, Settings(style, new Vector2(width * context.Scale.X, 0f), Color.White)) * TextScale / context.Scale.Y);

    public TextSettings Settings(GuiStyle style, Vector2 pixelSize, Color color) => new()
    {
        Font = style.ResolvedFont,
        FontSize = style.FontSize,
        Style = style.FontStyle,
        ScaleFactor = TextScale,
        Color = color,
        Alignment = style.Alignment,
        Pivot = Vector2.UnitY,
        Size = pixelSize / TextScale,
        HorizontalOverflow = style.WordWrap ? HorizontalOverflow.Wrap : HorizontalOverflow.Overflow,
        VerticalOverflow = VerticalOverflow.Overflow,
        RichText = style.RichText,
        QuadPerCharacter = false,
    };

    private Color32 Tinted(Color color) => Color32.From(color * context.Color);

    private void Add(in GuiQuad quad)
    {
        if (context.IsRepaint)
            batcher.Add(context.Region.Layer, quad, context.Region.Clip);
    }
}
