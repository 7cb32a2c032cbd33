/*
 * Builds label styles from the GUI skin in Init, which must run before any of the properties is
 * read, since they are null until then.
 */
namespace Brennik;

/// <summary>The coloured label styles of the developer tools.</summary>
[OutlivesRestart]
public static class RuntimeGUIStyle
{
    public static GuiStyle DefaultLabel { get; private set; } = null!;

    public static GuiStyle RedLabel { get; private set; } = null!;

    public static GuiStyle GreenLabel { get; private set; } = null!;

    public static GuiStyle YellowLabel { get; private set; } = null!;

    public static void Init()
    {
        DefaultLabel = Label(Color.White);
        RedLabel = Label(new Color(1f, 0f, 0f));
        GreenLabel = Label(new Color(0f, 1f, 0f));
        YellowLabel = Label(new Color(1f, 1f, 0f));
    }

    /// <summary>
    /// Each call makes a separate style, so the four differ in text colour but share the size of
    /// 16.
    /// </summary>
    private static GuiStyle Label(Color color) => new(Gui.Skin.Label) { FontSize = 16, Normal = new GuiLook { TextColor = color } };
}
