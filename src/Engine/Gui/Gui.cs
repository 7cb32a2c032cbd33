using System.Numerics;

namespace Engine;

/// <summary>
/// The immediate GUI: controls that exist only while they are called, from the GUI callback of a component. Its origin is the
/// upper left of the screen, y grows downwards, a unit is a pixel. It lies over everything else.
/// </summary>
[ScriptType("Engine.Gui")]
public static partial class Gui
{
    private static int lastId;
    private static int heldId;

    /// <summary>The styles of controls that are given none.</summary>
    [ScriptMember]
    public static GuiSkin Skin { get; set; } = new();

    /// <summary>Moves, scales and turns what is drawn and where the pointer hits it.</summary>
    [ScriptMember]
    public static Matrix4 Matrix { get; set; } = Matrix4.Identity;

    /// <summary>Multiplied with everything drawn.</summary>
    [ScriptMember]
    public static Color Color { get; set; } = Color.White;

    /// <summary>The pointer in the units of the present matrix.</summary>
    private static Vector2 Pointer
    {
        get
        {
            var place = Matrix.Inverse().TransformPoint(new Vector3(Event.Pointer, 0f));
            return new Vector2(place.X, place.Y);
        }
    }

    [ScriptMember]
    public static void Label(Rect place, string text, GuiStyle? style = null)
    {
        style ??= Skin.Label;
        Draw(place, text, style, style.Normal);
    }

    /// <summary>True in the one pass in which the button was pressed and let go.</summary>
    [ScriptMember]
    public static bool Button(Rect place, string text, GuiStyle? style = null)
    {
        style ??= Skin.Button;
        var isClicked = Press(place, out var isHeld, out var isOver);
        Draw(place, text, style, isHeld && isOver ? style.Active : isOver ? style.Hover : style.Normal);
        return isClicked;
    }

    /// <summary>A button that shows only a picture.</summary>
    [ScriptMember]
    public static bool Button(Rect place, Texture? picture)
    {
        var isClicked = Press(place, out _, out _);
        DrawTexture(place, picture);
        return isClicked;
    }

    /// <summary>Stretches a picture over a rectangle; none draws nothing.</summary>
    [ScriptMember]
    public static void DrawTexture(Rect place, Texture? picture)
    {
        if (Event.Kind == GuiEventKind.Repaint && picture != null)
            GuiDrawing.AddRect(place, picture, Color);
    }

    private static bool Press(Rect place, out bool isHeld, out bool isOver)
    {
        // Every pass asks for the same controls in the same order, so counting tells them apart.
        var id = ++lastId;
        isOver = place.Contains(Pointer);
        if (Event.Kind == GuiEventKind.PointerDown && isOver && heldId == 0)
            heldId = id;
        isHeld = heldId == id;
        if (Event.Kind != GuiEventKind.PointerUp || !isHeld)
            return false;
        heldId = 0;
        return isOver;
    }

    private static void Draw(Rect place, string text, GuiStyle style, in GuiLook look)
    {
        if (Event.Kind != GuiEventKind.Repaint)
            return;
        if (look.Background != null)
            GuiDrawing.AddRect(place, look.Background, look.BackgroundColor.A > 0f ? look.BackgroundColor * Color : Color);
        else if (look.BackgroundColor.A > 0f)
            GuiDrawing.AddRect(place, Texture2D.White, look.BackgroundColor * Color);
        var padding = style.Padding;
        var inner = new Rect(place.X + padding.Left, place.Y + padding.Top, place.Width - padding.Horizontal, place.Height - padding.Vertical);
        GuiDrawing.AddText(inner, text, style, look.TextColor * Color);
    }
}
