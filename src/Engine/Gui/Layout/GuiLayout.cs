/*
 * Places controls without explicit rectangles. Each call adds a node to the current group, takes
 * the rectangle that the last solve left in it and hands that to the matching method of Gui, which
 * draws and handles input. Nodes are matched by call order, so a pass that adds or skips a control
 * shifts the ones after it in that group until the next solve. The Begin and End calls change
 * which group is current and have to be paired.
 */
namespace Engine;

/// <summary>The controls of <see cref="Gui"/> with automatic layout: each one follows the previous one in the current group.</summary>
public static partial class GuiLayout
{
    /// <summary>
    /// Pixels. The least width of fields, sliders and toolbar cells, which reserve no text that
    /// could give them one.
    /// </summary>
    private const float MinFieldWidth = 60f;

    private static GuiContext Context => Gui.Context;

    public static void Label(string? text, GuiOptions options = default) => Label(text, Gui.Skin.Label, options);

    public static void Label(string? text, GuiStyle style, GuiOptions options = default) => Gui.Label(Reserve(text, style, options), text, style);

    /// <summary>A label that shows a texture.</summary>
    public static void Image(Texture image, GuiStyle style) =>
        Context.Painter.Control(Reserve("", style, SizeOf(image, style)), null, image, style, style.Normal);

    public static void Box(string? text, GuiOptions options = default) => Label(text, Gui.Skin.Box, options);

    public static bool Button(string text, GuiOptions options = default) => Button(text, Gui.Skin.Button, options);

    public static bool Button(string text, GuiStyle style, GuiOptions options = default) => Gui.Button(Reserve(text, style, options), text, style);

    /// <summary>
    /// Reserves empty text, since SizeOf alone fixes the size.
    /// </summary>
    public static bool Button(Texture image, GuiStyle style) => Gui.Button(Reserve("", style, SizeOf(image, style)), null, image, style, isOn: false);

    public static bool Toggle(bool value, string text, GuiOptions options = default) => Toggle(value, text, Gui.Skin.Toggle, options);

    public static bool Toggle(bool value, string text, GuiStyle style, GuiOptions options = default) =>
        Gui.Toggle(Reserve(text, style, options), value, text, style);

    /// <summary>A single-line field, whose width doesn't depend on its text.</summary>
    public static string TextField(string? text, GuiOptions options = default) =>
        Gui.TextField(Reserve("", Gui.Skin.TextField, options with { MinWidth = options.MinWidth ?? MinFieldWidth }), text);

    /// <summary>
    /// Unlike a text field, it reserves its real text, so its size follows the content.
    /// </summary>
    public static string TextArea(string? text, GuiOptions options = default) => Gui.TextArea(Reserve(text, Gui.Skin.TextArea, options), text);

    public static float HorizontalSlider(float value, float min, float max, GuiOptions options = default) =>
        HorizontalSlider(value, min, max, Gui.Skin.Slider, Gui.Skin.SliderThumb, options);

    public static float HorizontalSlider(float value, float min, float max, GuiStyle style, GuiStyle thumbStyle, GuiOptions options = default)
    {
        // The height falls back to the thumb's fixed height. As it is set here in either case, the
        // solver doesn't consult the FixedHeight of the track's style.
        options = options with { Height = options.Height ?? thumbStyle.FixedHeight, MinWidth = options.MinWidth ?? MinFieldWidth };
        return Gui.HorizontalSlider(Reserve("", style, options), value, min, max, style, thumbStyle);
    }

    /// <summary>A row of equally wide buttons of which one is selected. Returns the index of the selected one.</summary>
    public static int Toolbar(int selected, ReadOnlySpan<string> captions, GuiStyle? style = null, GuiOptions options = default)
    {
        style ??= Gui.Skin.Button;
        // Cells reserve no caption, so they all measure the same and share the row evenly: three
        // cells of 60 in a row of 240, without margins or padding, get 80 each. A long caption
        // doesn't widen its cell.
        var cell = new GuiOptions(Height: options.Height) { MinWidth = MinFieldWidth };
        // Kept apart from the selected index, so that a click doesn't change which button is drawn
        // as on halfway through the row. Without a click the old index is returned, even if it
        // matches no button.
        var chosen = selected;
        BeginHorizontal(options);
        for (var i = 0; i < captions.Length; i++)
        {
            if (Gui.Button(Reserve("", style, cell), captions[i], null, style, i == selected))
                chosen = i;
        }
        EndHorizontal();
        return chosen;
    }

    /// <summary>A toolbar of textures.</summary>
    public static int Toolbar(int selected, ReadOnlySpan<Texture2D> images, GuiStyle style)
    {
        var chosen = selected;
        BeginHorizontal();
        for (var i = 0; i < images.Length; i++)
        {
            // Each cell takes the size of its own image, so these buttons can differ in width.
            if (Gui.Button(Reserve("", style, SizeOf(images[i], style)), null, images[i], style, i == selected))
                chosen = i;
        }
        EndHorizontal();
        return chosen;
    }

    /// <summary>A gap along the current group.</summary>
    public static void Space(float size) =>
        Context.Region.Group.Add(GuiLayoutKind.Space, GuiStyle.None, IsInRow ? new GuiOptions(Width: size) : new GuiOptions(Height: size));

    /// <summary>A gap that takes the spare room of the current group.</summary>
    public static void FlexibleSpace() =>
        Context.Region.Group.Add(GuiLayoutKind.FlexibleSpace, GuiStyle.None, new GuiOptions { ExpandWidth = IsInRow, ExpandHeight = !IsInRow });

    /// <summary>
    /// Vertical groups, areas and scroll views all count as columns.
    /// </summary>
    private static bool IsInRow => Context.Region.Group.Kind == GuiLayoutKind.Horizontal;

    /// <summary>
    /// A fixed size in the style wins over the image. Otherwise an image 32 wide with 8 of
    /// horizontal padding gives 40. Both results are fixed sizes, so the control neither shrinks
    /// nor expands.
    /// </summary>
    private static GuiOptions SizeOf(Texture image, GuiStyle style) => new(
        style.FixedWidth > 0f ? style.FixedWidth : image.Width + style.Padding.Horizontal,
        style.FixedHeight > 0f ? style.FixedHeight : image.Height + style.Padding.Vertical);

    /// <summary>
    /// Returns the rectangle of the previous solve, which is still empty for a node created by this
    /// very call. The text is set after Add because Add clears it, and is measured only when the
    /// tree is solved.
    /// </summary>
    private static Rect Reserve(string? text, GuiStyle style, in GuiOptions options)
    {
        var node = Context.Region.Group.Add(GuiLayoutKind.Control, style, options);
        node.Text = text ?? "";
        return node.Rect;
    }
}
