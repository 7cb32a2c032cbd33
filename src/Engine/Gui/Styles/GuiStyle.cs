using System.Numerics;

namespace Engine;

/// <summary>How a kind of control of the immediate GUI looks. Copy one to change it.</summary>
[ScriptType("Engine.GuiStyle")]
public sealed class GuiStyle
{
    [ScriptMember]
    public GuiStyle()
    {
    }

    [ScriptMember]
    public GuiStyle(GuiStyle original)
    {
        (Font, FontSize, FontStyle, Alignment) = (original.Font, original.FontSize, original.FontStyle, original.Alignment);
        (WordWrap, RichText, ImageOnly, CheckBox) = (original.WordWrap, original.RichText, original.ImageOnly, original.CheckBox);
        (Padding, Margin, Border, CornerRadius) = (original.Padding, original.Margin, original.Border, original.CornerRadius);
        (FixedWidth, FixedHeight, ContentOffset) = (original.FixedWidth, original.FixedHeight, original.ContentOffset);
        (Normal, Hover, Active) = (original.Normal, original.Hover, original.Active);
        (OnNormal, OnHover, OnActive) = (original.OnNormal, original.OnHover, original.OnActive);
    }

    /// <summary>Null selects the built-in font.</summary>
    [ScriptMember] public Font? Font { get; set; }

    [ScriptMember] public int FontSize { get; set; } = 13;

    [ScriptMember] public FontStyle FontStyle { get; set; }

    [ScriptMember] public Alignment Alignment { get; set; }

    [ScriptMember] public bool WordWrap { get; set; }

    [ScriptMember] public bool RichText { get; set; } = true;

    /// <summary>Hides the control's text.</summary>
    [ScriptMember] public bool ImageOnly { get; set; }

    /// <summary>The space between the edges and the content.</summary>
    [ScriptMember] public Padding Padding { get; set; }

    /// <summary>The space between laid-out neighbours.</summary>
    [ScriptMember] public Padding Margin { get; set; }

    /// <summary>The width of the outline.</summary>
    [ScriptMember] public float Border { get; set; }

    [ScriptMember] public float CornerRadius { get; set; }

    /// <summary>The width in a layout; 0 lets the content decide.</summary>
    [ScriptMember] public float FixedWidth { get; set; }

    /// <summary>The height in a layout; 0 lets the content decide.</summary>
    [ScriptMember] public float FixedHeight { get; set; }

    [ScriptMember] public Vector2 ContentOffset { get; set; }

    /// <summary>The style of the box that a toggle draws in its left padding; null draws none.</summary>
    [ScriptMember] public GuiStyle? CheckBox { get; set; }

    [ScriptMember] public GuiLook Normal { get; set; } = new();

    /// <summary>The look under the pointer.</summary>
    [ScriptMember] public GuiLook Hover { get; set; } = new();

    /// <summary>The look while pressed.</summary>
    [ScriptMember] public GuiLook Active { get; set; } = new();

    /// <summary>The look of a checked toggle, a selected toolbar button or a focused text field.</summary>
    [ScriptMember] public GuiLook OnNormal { get; set; } = new();

    [ScriptMember] public GuiLook OnHover { get; set; } = new();

    [ScriptMember] public GuiLook OnActive { get; set; } = new();

    /// <summary>The style of spaces and plain areas, without background, padding or margin.</summary>
    internal static GuiStyle None { get; } = new();

    internal Font ResolvedFont => Font != null ? Font : Font.BuiltIn;

    internal GuiLook Look(GuiState state, bool isOn) => state switch
    {
        GuiState.Hover => isOn ? OnHover : Hover,
        GuiState.Active => isOn ? OnActive : Active,
        _ => isOn ? OnNormal : Normal,
    };

    internal Rect ContentRect(Rect rect) => new(
        rect.X + Padding.Left + ContentOffset.X,
        rect.Y + Padding.Top + ContentOffset.Y,
        MathF.Max(rect.Width - Padding.Horizontal, 0f),
        MathF.Max(rect.Height - Padding.Vertical, 0f));
}
