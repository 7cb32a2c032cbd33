using System.Text;

namespace Packer;

/// <summary>Tells videos from other files that are called like one, such as a web page that was saved in its place.</summary>
internal static class VideoFile
{
    /// <summary>The parts that an MP4 file can begin with; their names come after their lengths.</summary>
    private static readonly string[] Mp4Parts = ["ftyp", "moov", "mdat", "free", "skip", "wide"];

    private static ReadOnlySpan<byte> WebMSignature => [0x1a, 0x45, 0xdf, 0xa3];

    /// <exception cref="InvalidDataException">The file is no video of a format that the game plays.</exception>
    public static void Check(byte[] file)
    {
        var isMp4 = file.Length >= 8 && Mp4Parts.Contains(Encoding.Latin1.GetString(file, 4, 4));
        if (!isMp4 && !file.AsSpan().StartsWith(WebMSignature))
            throw new InvalidDataException("it is neither MP4 nor WebM");
    }
}
