/*
 * Builds the styles that controls of the immediate GUI use by default, from one small palette of
 * static colours. Property initialisers make the independent styles through the Look helper; the
 * constructor, which runs after them, derives the text area and the toggle's check box from the
 * finished text field. Each skin has its own GuiStyle objects, and its style properties can be
 * replaced. Derived styles are copies, so a later change to TextField reaches neither of them.
 */
namespace Engine;

/// <summary>The default styles of the immediate GUI: a dark theme with a blue accent.</summary>
[ScriptType("Engine.GuiSkin")]
public sealed class GuiSkin
{
    /// <summary>
    /// Look uses this as the text colour of each look it builds; it also fills the slider thumb and
    /// outlines a hovered check box.
    /// </summary>
    private static readonly Color Ink = new(0.9f, 0.91f, 0.93f);
    private static readonly Color Well = new(0.07f, 0.075f, 0.09f);
    private static readonly Color Panel = new(0.125f, 0.135f, 0.16f);
    private static readonly Color Raised = new(0.22f, 0.24f, 0.285f);
    private static readonly Color Lit = new(0.3f, 0.325f, 0.385f);
    private static readonly Color Edge = new(0.33f, 0.355f, 0.42f);
    private static readonly Color Muted = new(0.58f, 0.61f, 0.68f);
    private static readonly Color Accent = new(0.19f, 0.44f, 0.78f);
    private static readonly Color BrightAccent = new(0.29f, 0.55f, 0.9f);
    private static readonly Padding Spacing = new(4, 4, 4, 4);

    public GuiSkin()
    {
        // An initialiser can't read another instance property, so this copy is made here. Border,
        // corner radius, looks and the disabled rich text come from TextField.
        TextArea = new GuiStyle(TextField) { Alignment = Alignment.UpperLeft, WordWrap = true, Padding = new Padding(6, 6, 5, 5) };
        // Active isn't set here, so a pressed, unchecked box keeps TextField's accent look, as
        // well as its border of 1 and corner radius of 3.
        Toggle.CheckBox = new GuiStyle(TextField)
        {
            FixedWidth = 14f,
            FixedHeight = 14f,
            Padding = new Padding(4, 4, 4, 4),
            Normal = Look(Well, Muted),
            Hover = Look(Raised, Ink),
            OnNormal = Look(Accent, BrightAccent),
            OnHover = Look(BrightAccent, BrightAccent),
            OnActive = Look(BrightAccent, BrightAccent),
        };
    }

    /// <summary>
    /// Normal has no visible background but is still set, because an unset look would have white
    /// text instead of Ink.
    /// </summary>
    [ScriptMember]
    public GuiStyle Label { get; set; } = new()
    {
        WordWrap = true,
        Padding = new Padding(3, 3, 2, 2),
        Margin = Spacing,
        Normal = Look(Color.Clear),
    };

    [ScriptMember]
    public GuiStyle Button { get; set; } = new()
    {
        Alignment = Alignment.MiddleCenter,
        Padding = new Padding(8, 8, 3, 3),
        Margin = Spacing,
        Border = 1f,
        CornerRadius = 4f,
        Normal = Look(Raised, Edge),
        Hover = Look(Lit, Muted),
        Active = Look(Accent, BrightAccent),
        OnNormal = Look(Accent, BrightAccent),
        OnHover = Look(BrightAccent, BrightAccent),
        OnActive = Look(Accent, BrightAccent),
    };

    /// <summary>
    /// The left padding makes room for the 14 wide check box and a gap of 6. In a control 100 wide,
    /// ContentRect starts the text at 20 and leaves it 78.
    /// </summary>
    [ScriptMember]
    public GuiStyle Toggle { get; set; } = new() { Alignment = Alignment.MiddleLeft, Padding = new Padding(20, 2, 2, 2), Margin = Spacing };

    /// <summary>
    /// The On looks apply while the field is focused: the background stays dark and only the
    /// outline turns to the accent.
    /// </summary>
    [ScriptMember]
    public GuiStyle TextField { get; set; } = new()
    {
        Alignment = Alignment.MiddleLeft,
        RichText = false,
        Padding = new Padding(6, 6, 3, 3),
        Margin = Spacing,
        Border = 1f,
        CornerRadius = 3f,
        Normal = Look(Well, Edge),
        Hover = Look(Well, Muted),
        Active = Look(Accent, BrightAccent),
        OnNormal = Look(Well, BrightAccent),
        OnHover = Look(Well, BrightAccent),
    };

    [ScriptMember]
    public GuiStyle TextArea { get; set; }

    [ScriptMember]
    public GuiStyle Box { get; set; } = new()
    {
        Alignment = Alignment.UpperCenter,
        Padding = Spacing,
        Margin = Spacing,
        Border = 1f,
        CornerRadius = 4f,
        Normal = Look(Well, Raised),
    };

    /// <summary>The style of layout groups that are given none, which only keeps them apart.</summary>
    [ScriptMember]
    public GuiStyle Group { get; set; } = new() { Margin = Spacing };

    /// <summary>
    /// The top padding of 30 is 7 more than the fixed height of WindowTitle, so raise it along with
    /// that height to keep content clear of the title.
    /// </summary>
    [ScriptMember]
    public GuiStyle Window { get; set; } = new()
    {
        Padding = new Padding(10, 10, 30, 10),
        Border = 1f,
        CornerRadius = 6f,
        Normal = Look(Panel, Edge),
    };

    [ScriptMember]
    public GuiStyle WindowTitle { get; set; } = new()
    {
        Alignment = Alignment.MiddleCenter,
        FontStyle = FontStyle.Bold,
        FixedHeight = 23f,
        CornerRadius = 5f,
        Normal = Look(new Color(0.17f, 0.22f, 0.32f)),
    };

    [ScriptMember]
    public GuiStyle Slider { get; set; } = new() { FixedHeight = 4f, CornerRadius = 2f, Margin = Spacing, Normal = Look(Edge) };

    /// <summary>
    /// The corner radius is half the fixed size, which makes the thumb a circle; change the three
    /// together.
    /// </summary>
    [ScriptMember]
    public GuiStyle SliderThumb { get; set; } = new()
    {
        FixedWidth = 14f,
        FixedHeight = 14f,
        CornerRadius = 7f,
        Normal = Look(Ink),
        Hover = Look(Color.White),
        Active = Look(BrightAccent),
    };

    [ScriptMember]
    public GuiStyle ScrollThumb { get; set; } = new()
    {
        Padding = new Padding(3, 2, 3, 2),
        CornerRadius = 4f,
        Normal = Look(Edge),
        Hover = Look(Muted),
        Active = Look(BrightAccent),
    };

    /// <summary>
    /// Covers one state only. A state that a style leaves unset keeps GuiLook's defaults, a clear
    /// background and white text, since GuiStyle.Look doesn't fall back to Normal.
    /// </summary>
    private static GuiLook Look(Color background, Color border = default) => new() { BackgroundColor = background, BorderColor = border, TextColor = Ink };
}
