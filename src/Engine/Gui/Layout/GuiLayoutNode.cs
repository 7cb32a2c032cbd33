using System.Numerics;

namespace Engine;

/// <summary>
/// A control or group in the layout tree. Every pass describes the tree again, reusing the nodes in call order, and gets the
/// rectangles that were solved at the end of the previous pass.
/// </summary>
internal sealed class GuiLayoutNode
{
    private readonly List<GuiLayoutNode> children = [];

    // Measuring text is slow, so its result is kept while these stay the same.
    private (string? Text, GuiStyle? Style, int FontSize, Vector2 Scale) measuredFor;
    private float textWidth;
    private float textHeight;
    private float wrapWidth;

    public GuiLayoutKind Kind { get; private set; }

    public GuiStyle Style { get; private set; } = GuiStyle.None;

    public GuiOptions Options { get; private set; }

    public string Text { get; set; } = "";

    public int Count { get; private set; }

    /// <summary>The solved rectangle, relative to the enclosing window or area.</summary>
    public Rect Rect { get; set; }

    /// <summary>The measured extent along the axis that is being solved.</summary>
    public GuiExtent Extent { get; set; }

    /// <summary>The scroll state, if the node has ever been a scroll view.</summary>
    public GuiScrollView? ScrollView { get; set; }

    public GuiLayoutNode this[int index] => children[index];

    public void Begin(GuiLayoutKind kind, GuiStyle style, in GuiOptions options)
    {
        (Kind, Style, Options) = (kind, style, options);
        Text = "";
        Count = 0;
    }

    public GuiLayoutNode Add(GuiLayoutKind kind, GuiStyle style, in GuiOptions options)
    {
        if (Count == children.Count)
            children.Add(new GuiLayoutNode());
        var child = children[Count++];
        child.Begin(kind, style, options);
        return child;
    }

    public float TextWidth(GuiContext context)
    {
        var key = (Text, Style, Style.FontSize, context.Scale);
        if (!measuredFor.Equals(key))
        {
            measuredFor = key;
            textWidth = context.Painter.TextWidth(Text, Style);
            wrapWidth = float.NaN;
        }
        return textWidth;
    }

    /// <summary>The height of the text in the solved width.</summary>
    public float TextHeight(GuiContext context)
    {
        var width = Style.WordWrap ? Style.ContentRect(Rect).Width : 0f;
        if (width != wrapWidth)
        {
            wrapWidth = width;
            textHeight = context.Painter.TextHeight(Text, Style, width);
        }
        return textHeight;
    }
}
