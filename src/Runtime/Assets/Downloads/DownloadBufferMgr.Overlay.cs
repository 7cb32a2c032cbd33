/*
 * Draws the download statistics with the immediate GUI: six lines of totals and, once the button
 * has switched them on, a block for each buffer. The numbers are those that Statistics.Count
 * gathered last, so passes between two counts repeat them. Drawing itself changes only showDetails
 * and the GUI color.
 */
using System.Globalization;

namespace Brennik;

// The debug overlay with the statistics of all buffers.
public static partial class DownloadBufferMgr
{
    [OutlivesRestart] private static bool showDetails;

    /// <summary>Draws the overlay; called in each pass of the immediate GUI while <see cref="IsDebug"/> is set.</summary>
    public static void OnGUI()
    {
        var totals = Totals.Value;
        Line(0, $"IO: {totals.totalIOSpeed}次/s");
        Line(1, $"下载速度: {Megabytes(totals.totalDownloadSpeed):0.00}MB/s");
        Line(2, $"内存写入速度: {Megabytes(totals.totalWritedMemSpeed):0.00}MB/s");
        Line(3, $"硬盘写入速度: {Megabytes(totals.totalWritedDiskSpeed):0.00}MB/s");
        // Without buffers, or before the first count, the capacity is 0, and dividing by it would
        // print NaN.
        var used = totals.totalBufferSize > 0 ? 100.0 * totals.totalBufferUsedSize / totals.totalBufferSize : 0.0;
        Line(4, $"缓存使用率: {Megabytes(totals.totalBufferUsedSize):0.00}MB/{Megabytes(totals.totalBufferSize):0.0}MB {used:0.0}%");
        Line(5, $"完成次数:{totals.totalFinishedCount} 失败次数:{totals.totalFalidCount} 写入:{Megabytes(totals.totalWritedSize):0.0}MB");
        if (Gui.Button(new Rect(420f, 0f, 120f, 40f), "展开", MessageStyle.ButtonTextStyle))
            showDetails = !showDetails;
        if (!showDetails)
            return;
        // The list is sorted by capacity, so the number in a block's title is its rank in this
        // count, not a lasting identity of the buffer.
        for (var i = 0; i < totals.debugLogs.Count; i++)
            DrawBuffer(i, totals.debugLogs[i]);
    }

    private static void DrawBuffer(int index, in DebugLog log)
    {
        const int blocksInColumn = 8;
        // Blocks start at 180, right below the six lines of 30 each. The integer division gives
        // the column: index 10 is in column 1, row 2, at (400, 320).
        var (x, y) = (index / blocksInColumn * 400f, 180f + index % blocksInColumn * 70f);
        // The first match wins, so a free buffer is white whatever its fill. Exactly 50 percent is
        // already yellow, exactly 80 red.
        Gui.Color = log switch
        {
            { IsFree: true } => Color.White,
            { UsedPercent: < 50f } => new Color(0f, 1f, 0f),
            { UsedPercent: < 80f } => new Color(1f, 0.92f, 0.016f),
            _ => new Color(1f, 0f, 0f),
        };
        Text(x, y, $"缓冲器{index} 容量:{Megabytes(log.Capacity):0.0}MB 已使用:{log.UsedPercent:0}%");
        if (log.IsFree)
        {
            // The $ is needed though nothing is inserted: a plain literal doesn't convert to
            // FormattableString.
            Text(x, y + 22f, $"空闲");
        }
        else
        {
            Text(x, y + 22f, $"文件大小:{Megabytes(log.ReceivedSize):0.00}MB/{Megabytes(log.FileSize):0.00}MB");
            Text(x, y + 44f, $"下载速度:{Megabytes(log.DownloadSpeed):0.0}MB/s 硬盘写入速度{Megabytes(log.DiskWriteSpeed):0.0}MB/s");
        }
        // The color stays set for whatever is drawn next, which would otherwise take this block's
        // tint.
        Gui.Color = Color.White;
    }

    /// <summary>
    /// Taking a FormattableString leaves the formatting to this method, so decimals have a point in
    /// every locale.
    /// </summary>
    private static void Line(int number, FormattableString text) =>
        Gui.Label(new Rect(0f, number * 30f, 1000f, 30f), text.ToString(CultureInfo.InvariantCulture), MessageStyle.ContentStyle);

    private static void Text(float x, float y, FormattableString text) =>
        Gui.Label(new Rect(x, y, 400f, 22f), text.ToString(CultureInfo.InvariantCulture), MessageStyle.LogContentStyle);

    private static double Megabytes(double bytes) => bytes / 1024.0 / 1024.0;

    /// <summary>The overlay's text styles.</summary>
    private static class MessageStyle
    {
        public static readonly GuiStyle ContentStyle = new(Gui.Skin.Label) { FontSize = 20, Alignment = Alignment.UpperLeft, FontStyle = FontStyle.Bold, Padding = default };
        public static readonly GuiStyle LogContentStyle = new(Gui.Skin.Label) { FontSize = 20, Alignment = Alignment.MiddleLeft, FontStyle = FontStyle.Bold, Padding = default };
        public static readonly GuiStyle ButtonTextStyle = new(Gui.Skin.Button) { FontSize = 30, Alignment = Alignment.MiddleCenter, FontStyle = FontStyle.Bold, Padding = default };
    }
}
