using System.Globalization;

namespace Brennik;

// The overlay itself.
public static partial class DownloadBufferMgr
{
    private const float LineHeight = 30f;
    private const float LineWidth = 600f;
    private const float BlockTop = 180f;
    private const float BlockHeight = 70f;
    private const float BlockWidth = 400f;
    private const int BlocksPerColumn = 8;

    private static bool showDetails;

    /// <summary>Draws the overlay; the host calls it in its pass of the immediate GUI while <see cref="IsDebug"/> is on.</summary>
    public static void OnGUI()
    {
        ReadOnlySpan<string> lines =
        [
            $"IO: {totalIOSpeed}次/s",
            $"下载速度: {Megabytes(totalDownloadSpeed, 2)}MB/s",
            $"内存写入速度: {Megabytes(totalWritedMemSpeed, 2)}MB/s",
            $"硬盘写入速度: {Megabytes(totalWritedDiskSpeed, 2)}MB/s",
            $"缓存使用率: {Megabytes(totalBufferUsedSize, 2)}MB/{Megabytes(totalBufferSize, 1)}MB {Number(totalBufferSize > 0 ? 100f * totalBufferUsedSize / totalBufferSize : 0f, 1)}%",
            $"完成次数:{totalFinishedCount} 失败次数:{totalFalidCount} 写入:{Megabytes(totalWritedSize, 1)}MB",
        ];
        for (var i = 0; i < lines.Length; i++)
            Gui.Label(new Rect(0f, i * LineHeight, LineWidth, LineHeight), lines[i], MessageStyle.ContentStyle);
        if (Gui.Button(new Rect(LineWidth, 0f, 100f, 2f * LineHeight), "展开", MessageStyle.ButtonTextStyle))
            showDetails = !showDetails;
        if (!showDetails)
            return;
        for (var i = 0; i < DebugLogs.Count; i++)
            DrawBlock(i, DebugLogs[i]);
        Gui.Color = Color.White;
    }

    private static void DrawBlock(int index, in DebugLog log)
    {
        var x = index / BlocksPerColumn * BlockWidth;
        var y = BlockTop + index % BlocksPerColumn * BlockHeight;
        Gui.Color = log switch
        {
            { IsFree: true } => Color.White,
            { UsedPercent: < 50f } => new Color(0f, 1f, 0f),
            { UsedPercent: < 80f } => new Color(1f, 1f, 0f),
            _ => new Color(1f, 0f, 0f),
        };
        Line(0, $"缓冲器{index} 容量:{Megabytes(log.Capacity, 1)}MB 已使用:{Number(log.UsedPercent, 0)}%");
        if (log.IsFree)
        {
            Line(1, "空闲");
            return;
        }
        Line(1, $"文件大小:{Megabytes(log.ReceivedSize, 2)}MB/{Megabytes(log.FileSize, 2)}MB");
        Line(2, $"下载速度:{Megabytes(log.DownloadSpeed, 1)}MB/s 硬盘写入速度{Megabytes(log.WritedDiskSpeed, 1)}MB/s");

        void Line(int line, string text) =>
            Gui.Label(new Rect(x, y + line * BlockHeight / 3f, BlockWidth, BlockHeight / 3f), text, MessageStyle.LogContentStyle);
    }

    private static string Megabytes(float bytes, int decimals) => Number(bytes / 1024f / 1024f, decimals);

    private static string Number(float value, int decimals) => value.ToString($"F{decimals}", CultureInfo.InvariantCulture);

    private static class MessageStyle
    {
        public static readonly GuiStyle ContentStyle = Text(Gui.Skin.Label, 20, Alignment.UpperLeft);
        public static readonly GuiStyle LogContentStyle = Text(Gui.Skin.Label, 20, Alignment.MiddleLeft);
        public static readonly GuiStyle ButtonTextStyle = Text(Gui.Skin.Button, 30, Alignment.MiddleCenter);

        private static GuiStyle Text(GuiStyle original, int size, Alignment alignment) =>
            new(original) { FontSize = size, FontStyle = FontStyle.Bold, Alignment = alignment, Padding = default };
    }
}
