using System.Numerics;

namespace Engine;

// Windows lie above all other controls and take the pointer from what they cover; later ones lie above earlier ones.
public static partial class Gui
{
    /// <summary>The screen rectangle of the topmost window under the pointer; null if there is none.</summary>
    public static Rect? HoveredWindow => Context.HoveredWindow?.ScreenRect;

    /// <summary>A window of fixed size. Coordinates inside it start at its corner.</summary>
    /// <param name="id">Identifies the window between passes.</param>
    /// <param name="rect">Its position and size.</param>
    /// <param name="content">Draws its controls; receives the id.</param>
    /// <param name="title">The text of its title bar.</param>
    /// <returns>The rectangle, moved if the window was dragged.</returns>
    public static Rect Window(int id, Rect rect, Action<int> content, string title) => Window(id, rect, content, title, fitsContent: false);

    /// <summary>Lets the enclosing window be dragged by a rectangle. Controls called earlier take the pointer first.</summary>
    public static void DragWindow(Rect handle)
    {
        var id = Context.NextId();
        if (Context.TryGrab(id, handle))
            Context.GrabOffset = Context.Pointer;
        if (Context.IsDragging(id) && Context.Region.Window is { } window)
            window.Drag = Context.Pointer - Context.GrabOffset;
    }

    internal static Rect Window(int id, Rect rect, Action<int> content, string title, bool fitsContent)
    {
        var window = Context.ShowWindow(id, out var layer);
        var outerIds = Context.Ids;
        window.ScreenRect = Context.ToScreen(rect);
        window.Drag = Vector2.Zero;
        window.Root.Begin(GuiLayoutKind.Vertical, Skin.Window, default);
        Context.Ids = (~id, 0);
        Context.Push(Inside(rect, window.Root) with { Window = window, Layer = layer });

        DrawFrame(AtOrigin(rect.Size), title);
        Context.Guarded(content, id);
        var size = GuiLayoutSolver.Solve(Context, window.Root, rect.Size, fitsContent);

        Context.IsRepaintStale |= !size.IsNear(rect.Size);
        Context.Pop();
        Context.Ids = outerIds;
        return new Rect(rect.X + window.Drag.X, rect.Y + window.Drag.Y, size.X, size.Y);
    }

    private static void DrawFrame(Rect rect, string title)
    {
        Context.Painter.Background(rect, Skin.Window, Skin.Window.Normal);
        var border = Skin.Window.Border;
        Label(new Rect(border, border, rect.Width - 2f * border, Skin.WindowTitle.FixedHeight), title, Skin.WindowTitle);
    }
}
