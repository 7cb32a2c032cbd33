/*
 * Gui reads these styles at each call, so a replaced one applies to the controls called after it.
 */
namespace Engine;

/// <summary>The styles of controls that are given none.</summary>
[ScriptType("Engine.GuiSkin")]
public sealed class GuiSkin
{
    [ScriptMember]
    public GuiStyle Label { get; set; } = new() { WordWrap = true, Padding = new Padding(3, 3, 2, 2) };

    /// <summary>
    /// Click chooses the look: Hover under the pointer while nothing is held, Active while this
    /// button is held.
    /// </summary>
    [ScriptMember]
    public GuiStyle Button { get; set; } = new()
    {
        Alignment = Alignment.MiddleCenter,
        Padding = new Padding(6, 6, 3, 3),
        Normal = new GuiLook { BackgroundColor = new Color(0.16f, 0.17f, 0.2f, 0.9f), TextColor = new Color(0.9f, 0.9f, 0.9f) },
        Hover = new GuiLook { BackgroundColor = new Color(0.25f, 0.27f, 0.32f, 0.95f) },
        Active = new GuiLook { BackgroundColor = new Color(0.1f, 0.35f, 0.6f, 0.95f) },
    };
}
