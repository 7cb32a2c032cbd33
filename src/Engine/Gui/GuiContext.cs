using System.Numerics;

namespace Engine;

/// <summary>The state of the immediate GUI: the current event, the region stack, and which controls are held and focused.</summary>
internal sealed partial class GuiContext
{
    /// <summary>Keeps the arithmetic on sizes such as <see cref="float.MaxValue"/> finite.</summary>
    public const float MaxSize = 1e7f;

    private readonly Stack<GuiRegion> regions = new();
    private readonly Dictionary<int, GuiWindow> windows = [];
    private readonly List<GuiLayoutNode> areas = [];
    private readonly GuiLayoutNode screenRoot = new();
    private readonly List<GuiWindow> shownWindows = [];

    /// <summary>Where controls and areas with a background were last drawn, in screen pixels from the top left.</summary>
    private readonly List<Rect> solids = [];
    private int areaCount;

    public GuiContext()
    {
        Painter = new GuiPainter(this);
        Editor = new GuiTextEditor(this);
    }

    public GuiPainter Painter { get; }

    public GuiTextEditor Editor { get; }

    public GuiEvent Event { get; private set; }

    public Matrix4 Matrix { get; set; } = Matrix4.Identity;

    public Color Color { get; set; } = Color.White;

    public GuiRegion Region { get; private set; }

    /// <summary>The topmost window of the previous pass under the pointer.</summary>
    public GuiWindow? HoveredWindow { get; private set; }

    /// <summary>The control that the pointer was pressed on and that receives its drags; 0 if there is none.</summary>
    public int HeldId { get; private set; }

    /// <summary>The text field that receives the keyboard; 0 if there is none.</summary>
    public int FocusId { get; set; }

    public TextInput? TextInput { get; private set; }

    /// <summary>Whether the focused field took part in this pass; one that has disappeared loses the focus.</summary>
    public bool IsFocusAlive { get; set; }

    /// <summary>Where inside the held control the pointer grabbed it.</summary>
    public Vector2 GrabOffset { get; set; }

    /// <summary>Whether a scroll view has consumed the wheel event.</summary>
    public bool IsWheelUsed { get; set; }

    /// <summary>Set when the layout or a glyph atlas changed during a repaint, which is then repeated.</summary>
    public bool IsRepaintStale { get; set; }

    /// <summary>Control ids are counted per component and window, so that controls elsewhere don't shift them.</summary>
    public (int Scope, int Count) Ids { get; set; }

    public bool IsRepaint => Event.Kind == GuiEventKind.Repaint;

    public int Depth => regions.Count;

    public Vector2 Scale => Vector2.Max(new Vector2(Matrix.M00, Matrix.M11), new Vector2(1e-4f));

    /// <summary>The pointer in the coordinates of the current region.</summary>
    public Vector2 Pointer => (Event.Pointer - Translation) / Scale - Region.Origin;

    private Vector2 Translation => new(Matrix.M03, Matrix.M13);

    /// <summary>Negative, NaN and infinite sizes count as 0.</summary>
    public static float Sanitize(float size) => float.IsFinite(size) ? Math.Clamp(size, 0f, MaxSize) : 0f;

    public Rect ToScreen(Rect rect)
    {
        var min = (rect.Min + Region.Origin) * Scale + Translation;
        return new Rect(min.X, min.Y, Sanitize(rect.Width) * Scale.X, Sanitize(rect.Height) * Scale.Y);
    }

    public int NextId()
    {
        Ids = (Ids.Scope, Ids.Count + 1);
        return HashCode.Combine(Ids.Scope, Ids.Count) | 1;
    }

    /// <summary>Whether the pointer is over a visible part of a rectangle that no other window covers.</summary>
    public bool IsOver(Rect rect) =>
        HoveredWindow == Region.Window && Region.Clip.Contains(Event.Pointer) && ToScreen(rect).Contains(Event.Pointer);

    /// <summary>Whether something of the GUI lies at a point of the screen, so that a click there isn't for the game beneath.</summary>
    /// <param name="screenPoint">In pixels from the bottom left, like the pointer's position.</param>
    public bool Covers(Vector2 screenPoint)
    {
        var point = new Vector2(screenPoint.X, Screen.Height - screenPoint.Y);
        foreach (var window in shownWindows)
        {
            if (window.ScreenRect.Contains(point))
                return true;
        }
        foreach (var rect in solids)
        {
            if (rect.Contains(point))
                return true;
        }
        return false;
    }

    /// <summary>Notes that a rectangle of the current region is part of the GUI.</summary>
    public void Occupy(Rect rect)
    {
        if (IsRepaint)
            solids.Add(ToScreen(rect));
    }

    /// <summary>Makes a control the held one if this event presses the pointer on it.</summary>
    public bool TryGrab(int id, Rect rect)
    {
        if (Region.Window is null)
            Occupy(rect);
        if (Event.Kind != GuiEventKind.PointerDown || HeldId != 0 || !IsOver(rect))
            return false;
        HeldId = id;
        return true;
    }

    public bool IsDragging(int id) => HeldId == id && Event.Kind is GuiEventKind.PointerDown or GuiEventKind.PointerDrag;

    /// <summary>Handles the pointer for a button; true in the one pass in which it is released over the control it was pressed on.</summary>
    public bool Click(Rect rect, out GuiState state)
    {
        var id = NextId();
        TryGrab(id, rect);
        var isOver = IsOver(rect);
        state = !isOver ? GuiState.Normal : HeldId == id ? GuiState.Active : HeldId == 0 ? GuiState.Hover : GuiState.Normal;
        if (Event.Kind != GuiEventKind.PointerUp || HeldId != id)
            return false;
        HeldId = 0;
        return isOver;
    }

    public void Push(GuiRegion region)
    {
        regions.Push(Region);
        Region = region;
    }

    public void Pop()
    {
        if (regions.TryPop(out var outer))
            Region = outer;
    }

    /// <summary>Closes the regions that a callback has left open.</summary>
    public void PopTo(int depth)
    {
        while (regions.Count > depth)
            Pop();
    }

    /// <summary>The window with this id, which is put above those shown before it in this pass.</summary>
    public GuiWindow ShowWindow(int id, out int layer)
    {
        if (!windows.TryGetValue(id, out var window))
            windows.Add(id, window = new GuiWindow());
        shownWindows.Add(window);
        layer = shownWindows.Count;
        return window;
    }

    public GuiLayoutNode NextArea()
    {
        if (areaCount == areas.Count)
            areas.Add(new GuiLayoutNode());
        return areas[areaCount++];
    }
}
