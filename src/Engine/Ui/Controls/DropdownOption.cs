using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>One entry of a <see cref="Dropdown"/>.</summary>
[Saved]
[ScriptType("Engine.UI.Dropdown.OptionData")]
public sealed class DropdownOption
{
    [ScriptMember("text"), AllowNull] public string Text = "";
    [ScriptMember("image")] public Sprite? Image;

    [ScriptMember]
    public DropdownOption()
    {
    }

    [ScriptMember]
    public DropdownOption(string text, Sprite? image = null)
    {
        Text = text;
        Image = image;
    }

    /// <summary>Shows an option in a label and an icon, either of which may be missing; a null option clears them.</summary>
    internal static void Show(DropdownOption? option, Text? label, Image? icon)
    {
        label.OrNull()?.Content = option?.Text ?? "";
        if (icon == null)
            return;
        icon.Sprite = option?.Image;
        icon.Enabled = icon.Sprite != null;
    }
}
