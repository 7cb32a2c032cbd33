using System.Numerics;

namespace SrpEngine.Modules;

// The debug window.
public sealed partial class AssetRecycleBin
{
    private const float ButtonWidth = 100f, ButtonHeight = 50f, DetailsWidth = 1000f;

    /// <summary>The slider position of rate 1: the left half moves in tenths, the right half in whole steps.</summary>
    private const float SliderMiddle = 10f;

    private static readonly string[] TabCaptions = ["最近", "升序", "降序"];

    /// <summary>Fills the window's two sorted tabs.</summary>
    public bool isDebugMode;

    private WindowGUIStyle? styles;
    private Tab curTag;
    private Vector2 scroller;
    private bool showDetails;

    private enum Tab { Recent, Ascending, Descending }

    /// <summary>Draws the debug window; call it from a GUI pass.</summary>
    public void DrawWindow()
    {
        styles ??= new WindowGUIStyle();
        if (Gui.Button(new Rect(0f, 0f, ButtonWidth, ButtonHeight), "展开", styles.ButtonTextStyle))
            showDetails = !showDetails;
        if (!showDetails)
            return;
        GuiLayout.BeginArea(new Rect(0f, ButtonHeight, DetailsWidth, Screen.Height - ButtonHeight), Gui.Skin.Box);
        GuiLayout.BeginHorizontal();
        GuiLayout.Label($"资源数量：{waitReleaseList.Count}", styles.ContentStyle);
        GuiLayout.Label($"AverageCount：{AverageCount:F1}", styles.ContentStyle);
        GuiLayout.EndHorizontal();
        curTag = (Tab)GuiLayout.Toolbar((int)curTag, TabCaptions, styles.ButtonTextStyle);
        GuiLayout.Label($"Rate：{Rate}", styles.ContentStyle);
        DrawRateSlider();
        scroller = GuiLayout.BeginScrollView(scroller);
        foreach (var item in ListedItems())
            ShowDetails(item, styles);
        GuiLayout.EndScrollView();
        GuiLayout.EndArea();
    }

    private static void ShowDetails(AssetItem item, WindowGUIStyle styles) =>
        GuiLayout.Button($"{item.bundleItem.bundleName}/{item.assetName}  次数：{item.useCount}  Timer:{item.timer:F0}s", styles.ButtonTextStyle);

    private void DrawRateSlider()
    {
        var position = Rate <= 1f ? Rate * SliderMiddle : Rate + SliderMiddle;
        var dragged = GuiLayout.HorizontalSlider(position, 0f, 2f * SliderMiddle);
        if (dragged == position)
            return;
        var step = MathF.Truncate(dragged);
        Rate = step <= SliderMiddle ? step / SliderMiddle : step - SliderMiddle;
    }

    private IEnumerable<AssetItem> ListedItems() => curTag switch
    {
        Tab.Recent => waitReleaseList.Reverse(),
        Tab.Ascending when isDebugMode => waitReleaseList.OrderBy(static item => item.timer),
        Tab.Descending when isDebugMode => waitReleaseList.OrderByDescending(static item => item.timer),
        _ => [],
    };

    private sealed class WindowGUIStyle
    {
        public GuiStyle ContentStyle { get; } = Bold(Gui.Skin.Label, fontSize: 20, Alignment.UpperLeft);

        public GuiStyle ButtonTextStyle { get; } = Bold(Gui.Skin.Button, fontSize: 25, Alignment.MiddleCenter);

        private static GuiStyle Bold(GuiStyle original, int fontSize, Alignment alignment) =>
            new(original) { FontSize = fontSize, Alignment = alignment, Padding = default, FontStyle = FontStyle.Bold };
    }
}
