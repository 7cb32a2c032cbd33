/*
 * Draws small labelled controls on top of GuiLayout. The controls keep no value of their own: the
 * caller passes the current one in and stores the one that is returned. BeginSection leaves a
 * group open for the caller to end, while the other public widgets close what they open. The
 * images are made on first use and kept in static state.
 */
namespace Brennik;

/// <summary>The widgets that the tabs of the diagnostics bench share.</summary>
[OutlivesRestart]
public static class DiagnosticsGUI
{
    private const int AnchorSize = 16;

    private static readonly string[] ToggleTab = ["ON", "OFF"];
    /// <summary>
    /// Filled by AnchorTab, which checks only the first image, so the set is kept or remade as a
    /// whole.
    /// </summary>
    private static Texture2D[] anchorTab = [];

    private static Texture2D CloseTexture => field != null ? field : field = TextureMaker.Cross(22, 4, Color.White, Color.Clear);

    /// <summary>An image for each <see cref="DiagnosticsDockAnchor"/>.</summary>
    private static Texture2D[] AnchorTab => anchorTab.Length > 0 && anchorTab[0] != null ? anchorTab : anchorTab =
    [
        TextureMaker.Monochromatic(AnchorSize, Color.Clear),
        TextureMaker.CornerTopLeft(AnchorSize, Color.White, Color.Clear),
        TextureMaker.CornerTopRight(AnchorSize, Color.White, Color.Clear),
        TextureMaker.CornerBottomLeft(AnchorSize, Color.White, Color.Clear),
        TextureMaker.CornerBottomRight(AnchorSize, Color.White, Color.Clear),
    ];

    /// <summary>Begins a titled box, which <see cref="GuiLayout.EndVertical"/> ends.</summary>
    public static void BeginSection(string title)
    {
        GuiLayout.Label(title);
        GuiLayout.BeginVertical(Gui.Skin.TextArea);
    }

    public static float SliderLabel(float value, string label, float min, float max)
    {
        GuiLayout.BeginHorizontal();
        GuiLayout.Label(label, new GuiOptions(Width: 200f));
        value = GuiLayout.HorizontalSlider(value, min, max, DiagnosticsSkin.BenchSlider, DiagnosticsSkin.BenchSliderThumb);
        GuiLayout.Space(10f);
        // Shows the slider's new value, before a caller that keeps whole numbers cuts it: 12.7 is
        // shown, 12 is kept.
        GuiLayout.Label($"{value:F2}", new GuiOptions(Width: 50f));
        GuiLayout.EndHorizontal();
        return value;
    }

    public static int Anchor(int anchor, string label)
    {
        BeginRow(label);
        // The images stand in the order of the enum, so the toolbar's index is the anchor's
        // number: 0 is None, 4 is BottomRight.
        anchor = GuiLayout.Toolbar(anchor, AnchorTab, DiagnosticsSkin.AnchorToolbar);
        GuiLayout.EndHorizontal();
        return anchor;
    }

    public static bool Toggle(bool value, string label)
    {
        BeginRow(label);
        // ON is at index 0, so true maps to 0 and back.
        value = GuiLayout.Toolbar(value ? 0 : 1, ToggleTab, DiagnosticsSkin.BenchToggle, new GuiOptions(Width: 200f)) == 0;
        GuiLayout.EndHorizontal();
        return value;
    }

    public static int Selection(int index, string label, string[] options)
    {
        BeginRow(label);
        index = GuiLayout.Toolbar(index, options, DiagnosticsSkin.BenchTabbar);
        GuiLayout.EndHorizontal();
        return index;
    }

    public static bool CloseButton() => GuiLayout.Button(CloseTexture, DiagnosticsSkin.CloseButton);

    /// <summary>One bar of a bar chart.</summary>
    public static void ChartPillar(float length, float maxLength)
    {
        GuiLayout.BeginVertical(new GuiOptions(Height: maxLength));
        // The space goes above the bar, so that bars of different lengths share a base line: 30 of
        // 100 leaves 70. A length beyond the maximum would make it negative.
        GuiLayout.Space(maxLength - length);
        GuiLayout.Label("", DiagnosticsSkin.ChartPillar, new GuiOptions(Height: length));
        GuiLayout.EndVertical();
    }

    public static void Progress(float length, float maxLength, float height)
    {
        GuiLayout.BeginHorizontal(DiagnosticsSkin.ProgressBackground, new GuiOptions(maxLength, height));
        GuiLayout.Label("", DiagnosticsSkin.Progress, new GuiOptions(length, height));
        // Fills the rest of the row: 150 of 200 leaves 50 behind the bar.
        GuiLayout.Space(maxLength - length);
        GuiLayout.EndHorizontal();
    }

    /// <summary>
    /// Leaves the row open; the caller adds its control and calls EndHorizontal.
    /// </summary>
    private static void BeginRow(string label)
    {
        GuiLayout.BeginHorizontal();
        GuiLayout.Label(label);
    }
}
