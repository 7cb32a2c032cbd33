using System.Numerics;

namespace Engine;

/// <summary>
/// The immediate-mode GUI (IMGUI): controls exist only while they are called, from a component's GUI callback or from
/// <see cref="Pass"/>. The origin is the upper left of the screen, y grows downwards, and it is drawn over everything else.
/// </summary>
[ScriptType("Engine.Gui")]
public static partial class Gui
{
    /// <summary>Raised for each GUI event after the components' callbacks, for scripts and other code that isn't a component.</summary>
    [ScriptMember]
    public static event Action? Pass;

    /// <summary>
    /// Draws above all else, and while it is set it alone gets the input, as a system dialog does: neither the game nor any other
    /// GUI sees a key, a click or a touch.
    /// </summary>
    public static Action? Modal { get; set; }

    /// <summary>The event of the current pass.</summary>
    [ScriptMember]
    public static GuiEvent Event => Context.Event;

    /// <summary>The styles of controls that are given none.</summary>
    [ScriptMember]
    public static GuiSkin Skin { get; set; } = new();

    /// <summary>Translates and scales both drawing and hit tests, until the callback ends. Rotation is ignored.</summary>
    [ScriptMember]
    public static Matrix4 Matrix { get => Context.Matrix; set => Context.Matrix = value; }

    /// <summary>Tints everything that is drawn, until the callback ends.</summary>
    [ScriptMember]
    public static Color Color { get => Context.Color; set => Context.Color = value; }

    /// <summary>The id of the text field with the keyboard focus; 0 if there is none.</summary>
    [ScriptMember]
    public static int KeyboardFocus { get => Context.FocusId; set => Context.FocusId = value; }

    internal static GuiContext Context { get; } = new();

    internal static Action? PassListeners => Pass;

    [ScriptMember]
    public static void Label(Rect rect, string? text, GuiStyle? style = null)
    {
        style ??= Skin.Label;
        Context.Painter.Control(rect, text, null, style, style.Normal);
    }

    [ScriptMember]
    public static void Box(Rect rect, string? text = null, GuiStyle? style = null) => Label(rect, text, style ?? Skin.Box);

    /// <summary>Stretches a texture over a rectangle; null draws nothing.</summary>
    [ScriptMember]
    public static void DrawTexture(Rect rect, Texture? texture)
    {
        if (texture != null)
            Context.Painter.Image(rect, texture, Color.White);
    }

    /// <summary>Fills a rectangle with a colour.</summary>
    [ScriptMember]
    public static void Fill(Rect rect, Color color) => Context.Painter.Rectangle(rect, color);

    /// <summary>True in the one pass in which the button is clicked.</summary>
    [ScriptMember]
    public static bool Button(Rect rect, string text, GuiStyle? style = null) => Button(rect, text, null, style ?? Skin.Button, isOn: false);

    /// <summary>A button that shows only a texture.</summary>
    [ScriptMember]
    public static bool Button(Rect rect, Texture? texture)
    {
        DrawTexture(rect, texture);
        return Context.Click(rect, out _);
    }

    /// <summary>A check box, or with a button style a button that stays pressed. Returns the new value.</summary>
    [ScriptMember]
    public static bool Toggle(Rect rect, bool value, string text, GuiStyle? style = null)
    {
        style ??= Skin.Toggle;
        var isClicked = Context.Click(rect, out var state);
        Context.Painter.Control(rect, text, null, style, style.Look(state, value));
        if (style.CheckBox is { } box)
        {
            var bounds = new Rect(rect.X + 1f, rect.Center.Y - box.FixedHeight * 0.5f, box.FixedWidth, box.FixedHeight);
            var look = box.Look(state, value);
            Context.Painter.Background(bounds, box, look);
            if (value)
                Context.Painter.Rectangle(box.ContentRect(bounds), look.TextColor, box.CornerRadius * 0.5f);
        }
        return value != isClicked;
    }

    /// <summary>A slider between two limits. Returns the new value.</summary>
    [ScriptMember]
    public static float HorizontalSlider(Rect rect, float value, float min, float max, GuiStyle? style = null, GuiStyle? thumbStyle = null)
    {
        style ??= Skin.Slider;
        thumbStyle ??= Skin.SliderThumb;
        var id = Context.NextId();
        var grip = rect with { Height = thumbStyle.FixedHeight };
        var travel = MathF.Max(rect.Width - thumbStyle.FixedWidth, 1f);
        Context.TryGrab(id, grip);
        if (Context.IsDragging(id))
            value = min + (max - min) * Maths.Clamp01((Context.Pointer.X - rect.X - thumbStyle.FixedWidth * 0.5f) / travel);

        var track = grip with { Y = grip.Center.Y - style.FixedHeight * 0.5f, Height = style.FixedHeight };
        var thumb = grip with { X = rect.X + travel * Maths.InverseLerp(min, max, value), Width = thumbStyle.FixedWidth };
        var state = Context.HeldId == id ? GuiState.Active : Context.IsOver(grip) ? GuiState.Hover : GuiState.Normal;
        Context.Painter.Background(track, style, style.Normal);
        Context.Painter.Background(thumb, thumbStyle, thumbStyle.Look(state, isOn: false));
        return value;
    }

    /// <summary>An editable line of text. Returns the new text.</summary>
    [ScriptMember]
    public static string TextField(Rect rect, string? text, GuiStyle? style = null) =>
        Context.Editor.Edit(rect, text ?? "", style ?? Skin.TextField, isMultiline: false);

    /// <summary>Editable text with line breaks. Returns the new text.</summary>
    [ScriptMember]
    public static string TextArea(Rect rect, string? text, GuiStyle? style = null) =>
        Context.Editor.Edit(rect, text ?? "", style ?? Skin.TextArea, isMultiline: true);

    internal static bool Button(Rect rect, string? text, Texture? image, GuiStyle style, bool isOn)
    {
        var isClicked = Context.Click(rect, out var state);
        Context.Painter.Control(rect, text, image, style, style.Look(state, isOn));
        return isClicked;
    }

    /// <summary>Runs a pass for each input event of the frame, repaints, and draws over the screen.</summary>
    internal static void Run() => Run(Display.IsOpen ? Display.Screen : null);

    internal static void Run(RenderTexture? target) => Context.Run(target);

    /// <summary>A region whose origin is the corner of a rectangle and that is clipped to it.</summary>
    internal static GuiRegion Inside(Rect rect, GuiLayoutNode root) => Context.Region with
    {
        Origin = Context.Region.Origin + rect.Min,
        Clip = Rect.Intersect(Context.Region.Clip, Context.ToScreen(rect)),
        Group = root,
    };

    private static Rect AtOrigin(Vector2 size) => new(0f, 0f, size.X, size.Y);
}
