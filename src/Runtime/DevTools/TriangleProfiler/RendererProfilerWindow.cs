/*
 * Keeps the latest result as finished text and draws it over the screen. Show formats the numbers
 * once per profiler cycle, while OnGUI runs on each GUI pass and only places the stored strings.
 * Both rely on the tile count that Show stored last.
 */
namespace SrpEngine.Analyze;

/// <summary>Draws the triangle profiler's grid, the count of each tile and the total over the screen.</summary>
internal sealed class RendererProfilerWindow
{
    private static readonly GuiStyle NoticeStyle = new(Gui.Skin.Label) { FontSize = 40, Alignment = Alignment.MiddleCenter, Padding = default };
    private static readonly GuiStyle ContentStyle = new(NoticeStyle) { FontSize = 25 };

    private string[] tileTexts = [];
    private string totalText = "";
    private int tileCount;

    public void Show(int[] sums, int tileCount)
    {
        this.tileCount = tileCount;
        tileTexts = Array.ConvertAll(sums, static count => $"{count:N0}");
        // Summed as long, because LINQ's sum of int values throws on overflow.
        totalText = $"TrianglesCount:{sums.Sum(static count => (long)count):N0}";
    }

    public void OnGUI()
    {
        // Zero until the first result arrives; the divisions below need a positive count.
        if (tileCount <= 0)
            return;
        for (var i = 0; i <= tileCount; i++)
        {
            Gui.Fill(new Rect(i * Screen.Width / tileCount, 0f, 1f, Screen.Height), Color.Black);
            Gui.Fill(new Rect(0f, i * Screen.Height / tileCount, Screen.Width, 1f), Color.Black);
        }
        var (width, height) = (Screen.Width / tileCount, Screen.Height / tileCount);
        for (var i = 0; i < tileTexts.Length && tileTexts.Length == tileCount * tileCount; i++)
        {
            // Counts start at the lower left, but GUI rows at the top. With 4 tiles a side, index
            // 5 is column 1 of row 1 from below, so row 4 - 1 - 1 = 2 from the top.
            var rowFromTop = tileCount - 1 - i / tileCount;
            Gui.Label(new Rect(i % tileCount * width, rowFromTop * height, width, height), tileTexts[i], ContentStyle);
        }
        var total = new Rect(0f, 100f, 500f, 100f);
        Gui.Box(total);
        Gui.Label(total, totalText, NoticeStyle);
    }
}
