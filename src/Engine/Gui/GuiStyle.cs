namespace Engine;

/// <summary>How a control of the immediate GUI looks in one state.</summary>
[ScriptType("Engine.GuiLook")]
public struct GuiLook
{
    public GuiLook()
    {
    }

    /// <summary>Stretched over the control; none for a plain rectangle in the background colour.</summary>
    [ScriptMember] public Texture? Background;

    [ScriptMember] public Color BackgroundColor = Color.Clear;
    [ScriptMember] public Color TextColor = Color.White;
}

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
        Font = original.Font;
        FontSize = original.FontSize;
        FontStyle = original.FontStyle;
        Alignment = original.Alignment;
        Padding = original.Padding;
        WordWrap = original.WordWrap;
        RichText = original.RichText;
        Normal = original.Normal;
        Hover = original.Hover;
        Active = original.Active;
    }

    /// <summary>None stands for the built-in font.</summary>
    [ScriptMember]
    public Font? Font { get; set; }

    [ScriptMember]
    public int FontSize { get; set; } = 14;

    [ScriptMember]
    public FontStyle FontStyle { get; set; }

    [ScriptMember]
    public Alignment Alignment { get; set; }

    /// <summary>Between the edges and the text.</summary>
    [ScriptMember]
    public Padding Padding { get; set; }

    [ScriptMember]
    public bool WordWrap { get; set; }

    [ScriptMember]
    public bool RichText { get; set; } = true;

    [ScriptMember]
    public GuiLook Normal { get; set; } = new();

    /// <summary>Under the pointer.</summary>
    [ScriptMember]
    public GuiLook Hover { get; set; } = new();

    /// <summary>Held down.</summary>
    [ScriptMember]
    public GuiLook Active { get; set; } = new();
}
