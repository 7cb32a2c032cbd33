using System.Diagnostics;

namespace Testing;

/// <summary>One second at 25 frames a second with a tone: the top half is green, and the red of the bottom half is ten times the frame's index.</summary>
public static class SampleVideos
{
    public static byte[] Mp4 => field ??= Encode(".mp4", "-c:v libx264 -preset ultrafast -g 10 -qp 2 -c:a aac -movflags +faststart");

    public static byte[] Webm => field ??= Encode(".webm", "-c:v libvpx-vp9 -lossless 1 -deadline realtime -c:a libopus");

    private static byte[] Encode(string extension, string codecs)
    {
        const string frames = "color=s=32x32:r=25:d=1,format=gbrp,geq=r='gte(Y,16)*N*10':g='lt(Y,16)*255':b=0";
        var path = Path.Join(Path.GetTempPath(), Path.GetRandomFileName() + extension);
        using var ffmpeg = Process.Start("ffmpeg", $"-v error -nostdin -f lavfi -i {frames} -f lavfi -i sine=d=1 -pix_fmt yuv420p {codecs} {path}");
        ffmpeg.WaitForExit();
        var content = File.ReadAllBytes(path);
        File.Delete(path);
        return content;
    }
}
