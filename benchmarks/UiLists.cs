/*
 * Times steady scrolling through a grid view and a recycling list, each with 100 and with 10,000
 * rows, and counts the draw calls of a full bag. Run makes the canvas and the icons first, because
 * the list builders and their cell prefabs need them. ReportScrolling gets a builder as a function
 * and passes each new view to Scroll, which measures it and destroys it, so that no list is left
 * to disturb the next. Both kinds of list fill their cells through Fill.
 */
using System.Numerics;
using Brennik;

namespace Benchmarks;

/// <summary>What it costs to scroll virtualised lists, and how many draw calls an inventory grid takes.</summary>
internal sealed class UiLists : Benchmark
{
    private const float RowHeight = 48f;
    private const float ScrollPerFrame = 17f;
    private const int IconsPerSide = 8;
    private const int IconSize = 32;

    // The labels are made in advance: formatting them is the script's cost, not the list's.
    private static readonly string[] Labels = [.. Enumerable.Range(0, 10_000).Select(static row => $"Item {row:D5}")];

    private Canvas canvas = null!;
    private Sprite[] icons = [];

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        canvas = new GameObject("canvas", typeof(GraphicRaycaster)).GetComponent<Canvas>()!;
        var atlas = new Texture2D(IconsPerSide * IconSize, IconsPerSide * IconSize);
        // Cuts the atlas row by row into 64 icons. Icon 10, for example, is in column 2 of row 1,
        // at x = 64 and y = 32.
        icons = [.. Enumerable.Range(0, IconsPerSide * IconsPerSide).Select(i =>
            new Sprite(atlas, new Rect(i % IconsPerSide * IconSize, i / IconsPerSide * IconSize, IconSize, IconSize)))];

        ReportScrolling("grid view", rows => NewGrid(rows, 1, new Vector2(400, RowHeight)));
        ReportScrolling("recycling list", NewRecyclingList);

        // 200 cells in 20 columns make 10 rows of 60 units. These 600 units fit into the view's
        // 700, so all the cells are visible at once.
        NewGrid(200, 20, new Vector2(60));
        // The batch count is read after this frame, which has the new grid in it.
        Frame.Run();
        Report.AtMost("a bag of 200 visible cells with atlas icons and labels", canvas.BatchCount, "draws", 19);
    }

    private static void ReportScrolling(string name, Func<int, ScrollRect> create)
    {
        // The first measurement of a process also pays for tiered compilation.
        Scroll(create(100));
        var shortList = Scroll(create(100));
        var longList = Scroll(create(10_000));
        Report.AtMost($"a frame that scrolls a {name} of 10,000 rows", longList.Milliseconds, "ms", 0.5);
        // A virtualised list should cost nearly the same at any length, so the long one may take
        // at most a tenth more.
        Report.AtMost("relative to 100 rows", longList.Milliseconds / shortList.Milliseconds, "times", 1.1);
        Report.AtMost("allocated by such a frame", longList.Bytes, "bytes", 0);
    }

    /// <summary>Scrolls steadily and turns around at the ends.</summary>
    private static (double Milliseconds, long Bytes) Scroll(ScrollRect view)
    {
        // The content starts at 1 × 1, so its height is read only after a frame has run.
        Frame.Run();
        // The normalized position goes from 0 to 1 over the part of the content that doesn't fit
        // in the view. With 4,800 units of content in a view of 700, a step is 17 / 4,100, or
        // about 0.0041.
        var step = ScrollPerFrame / (view.Content!.Rect.Height - view.View.Rect.Height);
        var result = Timing.Median(() =>
        {
            // Turns before the move and not after it, so the position stays between 0 and 1.
            if (view.VerticalNormalizedPosition + step is < 0f or > 1f)
                step = -step;
            view.VerticalNormalizedPosition += step;
            Frame.Run();
        }, warmUpRuns: 2000, runs: 2000);
        EngineObject.DestroyNow(view.GameObject);
        return result;
    }

    /// <summary>
    /// Without a parent the object stays outside the canvas, as the cell prefabs do.
    /// </summary>
    private static T Add<T>(Component? parent, Vector2 size) where T : Component
    {
        var rect = (RectTransform)new GameObject(typeof(T).Name, typeof(RectTransform)).Transform;
        rect.SetParent(parent.OrNull()?.Transform, keepWorldTransform: false);
        rect.SizeDelta = size;
        return rect.GameObject.GetOrAddComponent<T>();
    }

    private ScrollRect NewScrollView(float width)
    {
        var view = Add<RectMask>(canvas, new Vector2(width, 700)).GameObject.AddComponent<ScrollRect>();
        view.Content = Add<RectTransform>(view, Vector2.One);
        return view;
    }

    /// <summary>A background, an icon and a label.</summary>
    private GameObject NewCellPrefab(Vector2 size)
    {
        // Fill finds the icon as child 0 and the label as child 1, so the order in which they are
        // added matters.
        var background = Add<Image>(null, size);
        background.Sprite = icons[0];
        Add<Image>(background, new Vector2(IconSize));
        Add<Text>(background, size).Alignment = Alignment.LowerRight;
        return background.GameObject;
    }

    /// <summary>
    /// Icons repeat after 64 rows, so row 70 shows icon 6. Labels don't repeat: the index must be
    /// below 10,000.
    /// </summary>
    private void Fill(GameObject cell, int index)
    {
        cell.Transform.GetChild(0).GetComponent<Image>()!.Sprite = icons[index % icons.Length];
        cell.Transform.GetChild(1).GetComponent<Text>()!.Content = Labels[index];
    }

    private ScrollRect NewGrid(int count, int columns, Vector2 cellSize)
    {
        var view = NewScrollView(columns * cellSize.X);
        var grid = view.GameObject.AddComponent<GridView>();
        (grid.scrollDirection, grid.arrangeCount, grid.cellSize) = (ScrollDirectionEnum.Vertical, columns, cellSize);
        var source = view.GameObject.AddComponent<PageViewSimpleDelegate>();
        source.cellPrefab = NewCellPrefab(cellSize);
        source.NumberOfCellsDel = () => count;
        source.CellRefreshDel = (index, cell) => Fill(cell, index);
        // Comes last, when the source already has its prefab, count and callback.
        grid.Reload();
        return view;
    }

    private ScrollRect NewRecyclingList(int count)
    {
        var view = NewScrollView(400);
        view.GameObject.AddComponent<RecyclingList>();
        var source = view.GameObject.AddComponent<ListViewSimpleDelegate>();
        source.CellPrefab = NewCellPrefab(new Vector2(400, RowHeight)).AddComponent<ListViewCell>();
        source.NumberOfCellsDel = () => count;
        // This source passes the cell before the index, the other way round from the grid's.
        source.CellRefreshDel = (cell, index, _) => Fill(cell.GameObject, index);
        return view;
    }
}
