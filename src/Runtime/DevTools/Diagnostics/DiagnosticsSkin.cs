/*
 * Holds the shared styles that the bench's window, tabs, gauges and log rows are drawn with. Gray
 * supplies their flat backgrounds and text shades. The fields are initialised together, in the
 * order they are written, so a style built from another must stand below it. They also read
 * Gui.Skin, which must therefore be available when this class is first used; an exception there
 * would make each later use of the class fail too.
 */
using System.Numerics;

namespace Brennik;

/// <summary>The grey styles of the diagnostics bench.</summary>
public static class DiagnosticsSkin
{
    public static readonly GuiStyle BenchPanel = new(Gui.Skin.Window) { Padding = default, Normal = Gray(0.114f) };

    public static readonly GuiStyle BenchTitle =
        new(Gui.Skin.Box) { Border = 0f, Margin = new Padding(4, 4, 4, 10), Padding = new Padding(4, 4, 5, 5), Normal = Gray(0.215f) };

    public static readonly GuiStyle BenchTitleLabel = new(Gui.Skin.Label)
    {
        Alignment = Alignment.MiddleCenter,
        FontStyle = FontStyle.Bold,
        FontSize = 16,
        Margin = default,
        Padding = new Padding(3, 3, 2, 2),
    };

    public static readonly GuiStyle BenchContent = new(Gui.Skin.Box);

    public static readonly GuiStyle BenchButton = new(Gui.Skin.Button) { Normal = Gray(0.27f), Hover = Gray(0.35f), Active = Gray(0.55f) };

    /// <summary>
    /// Unselected tabs have text at 0.6 and the selected one at the default 0.95, so the open tab
    /// stands out by its text as well as its background.
    /// </summary>
    public static readonly GuiStyle BenchTabbar = new(Gui.Skin.Button)
    {
        Normal = Gray(0.27f, 0.6f),
        Hover = Gray(0.35f, 0.6f),
        Active = Gray(0.55f, 0.6f),
        OnNormal = Gray(0.44f),
        OnHover = Gray(0.44f),
        OnActive = Gray(0.44f),
    };

    /// <summary>
    /// Only the switched-on looks differ from the tab bar. Their background is light, 0.8 to 1, so
    /// the text drops to 0.45 to stay readable.
    /// </summary>
    public static readonly GuiStyle BenchToggle = new(BenchTabbar) { OnNormal = Gray(0.8f, 0.45f), OnHover = Gray(0.9f, 0.45f), OnActive = Gray(1f, 0.45f) };

    public static readonly GuiStyle BenchSlider = new(Gui.Skin.Slider) { Normal = Gray(0.33f) };

    public static readonly GuiStyle BenchSliderThumb = new(Gui.Skin.SliderThumb) { Normal = Gray(0.77f), Hover = Gray(0.87f), Active = Gray(0.97f) };

    /// <summary>
    /// Built from BenchButton, so it must stay below that field.
    /// </summary>
    public static readonly GuiStyle CloseButton = new(BenchButton) { FixedWidth = 22f, FixedHeight = 22f, Padding = new Padding(5, 5, 5, 5) };

    public static readonly GuiStyle AnchorToolbar = new()
    {
        Margin = new Padding(5, 5, 4, 4),
        FixedWidth = 16f,
        FixedHeight = 16f,
        Normal = Gray(0.15f),
        Hover = Gray(0.25f),
        Active = Gray(0.35f),
        OnNormal = Gray(0.4f),
        OnHover = Gray(0.5f),
        OnActive = Gray(0.6f),
    };

    public static readonly GuiStyle ChartPillar = new() { ImageOnly = true, Margin = new Padding(2, 2, 4, 4), Normal = Gray(1f) };

    /// <summary>
    /// Takes its margins from ChartPillar and replaces only the white background.
    /// </summary>
    public static readonly GuiStyle ProgressBackground = new(ChartPillar) { Normal = Gray(0.25f) };

    public static readonly GuiStyle Progress = new() { ImageOnly = true, Normal = Gray(0.5f) };

    public static readonly GuiStyle MemoryTitleLabel = new(Gui.Skin.Label) { FontSize = 16, FontStyle = FontStyle.Bold };

    public static readonly GuiStyle MemoryTotalLabel = new(Gui.Skin.Label) { FontSize = 12, Alignment = Alignment.MiddleRight };

    /// <summary>
    /// Indicator starts this label at the end of the filled bar. At 90 percent, only 20 of the
    /// row's 200 units remain, so wrapping would break the text into several lines.
    /// </summary>
    public static readonly GuiStyle MemoryUsedLabel = new(Gui.Skin.Label) { FontSize = 12, WordWrap = false };

    public static readonly GuiStyle LogIcon =
        new(Gui.Skin.Label) { ImageOnly = true, ContentOffset = new Vector2(2f), FixedWidth = 16f, FixedHeight = 16f };

    /// <summary>
    /// DrawTab of the log alternates this style with the darker one below, to keep neighbouring
    /// entries apart.
    /// </summary>
    public static readonly GuiStyle LogItemEvenLine = new() { Normal = Gray(0.2f) };

    public static readonly GuiStyle LogItemOddLine = new() { Normal = Gray(0.1f) };

    /// <summary>
    /// Puts one value in all three channels, which gives a neutral grey from 0 for black to 1 for
    /// white; text is near white unless a style asks for less.
    /// </summary>
    private static GuiLook Gray(float background, float text = 0.95f) =>
        new() { BackgroundColor = new Color(background, background, background), TextColor = new Color(text, text, text) };
}
