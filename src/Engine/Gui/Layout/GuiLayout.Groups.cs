using System.Numerics;

namespace Engine;

// Containers. Those that a callback leaves open, for example by throwing, are closed when it ends.
public static partial class GuiLayout
{
    /// <summary>A scroll position that shows the end of the content.</summary>
    public static readonly Vector2 ScrollEnd = new(0f, 9e9f);

    public static void BeginHorizontal(GuiOptions options = default) => BeginGroup(GuiLayoutKind.Horizontal, Gui.Skin.Group, options);

    public static void BeginHorizontal(GuiStyle style, GuiOptions options = default) => BeginGroup(GuiLayoutKind.Horizontal, style, options);

    public static void EndHorizontal() => Context.Pop();

    public static void BeginVertical(GuiOptions options = default) => BeginGroup(GuiLayoutKind.Vertical, Gui.Skin.Group, options);

    public static void BeginVertical(GuiStyle style, GuiOptions options = default) => BeginGroup(GuiLayoutKind.Vertical, style, options);

    public static void EndVertical() => Context.Pop();

    /// <summary>Begins a vertical group that scrolls. Returns the new scroll position.</summary>
    public static Vector2 BeginScrollView(Vector2 position, GuiStyle? style = null, GuiOptions options = default)
    {
        var node = AddGroup(GuiLayoutKind.ScrollView, style ?? Gui.Skin.Group, options);
        node.ScrollView ??= new GuiScrollView();
        return node.ScrollView.Begin(Context, node, position);
    }

    public static void EndScrollView()
    {
        var node = Context.Region.Group;
        node.ScrollView!.End(Context, node);
    }

    /// <summary>Begins a vertical group that fills a rectangle. Coordinates inside it start at its corner.</summary>
    public static void BeginArea(Rect rect, GuiStyle? style = null)
    {
        style ??= GuiStyle.None;
        var root = Context.NextArea();
        root.Begin(GuiLayoutKind.Vertical, style, new GuiOptions(rect.Width, rect.Height));
        Context.Painter.Background(rect, style, style.Normal);
        if (style != GuiStyle.None)
            Context.Occupy(rect);
        Context.Push(Gui.Inside(rect, root));
    }

    public static void EndArea()
    {
        var root = Context.Region.Group;
        GuiLayoutSolver.Solve(Context, root, new Vector2(root.Options.Width ?? 0f, root.Options.Height ?? 0f), fitsContent: false);
        Context.Pop();
    }

    /// <summary>Like <see cref="Gui.Window(int, Rect, Action{int}, string)"/>, but the window takes the size of its content.</summary>
    public static Rect Window(int id, Rect rect, Action<int> content, string title) => Gui.Window(id, rect, content, title, fitsContent: true);

    private static void BeginGroup(GuiLayoutKind kind, GuiStyle style, in GuiOptions options) =>
        Context.Push(Context.Region with { Group = AddGroup(kind, style, options) });

    private static GuiLayoutNode AddGroup(GuiLayoutKind kind, GuiStyle style, in GuiOptions options)
    {
        var node = Context.Region.Group.Add(kind, style, options);
        Context.Painter.Background(node.Rect, style, style.Normal);
        return node;
    }
}
