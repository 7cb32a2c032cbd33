using NVorbis;

namespace Engine;

/// <summary>
/// A long Ogg Vorbis file, which stays compressed in memory. Any section can be decoded by itself, since an Ogg file can be entered
/// at each of its pages: the decoder gets the headers and the pages around the section.
/// </summary>
internal sealed class Song
{
    /// <summary>The frames of a section; a section is whole seconds long, so that both sample rates meet at its edges.</summary>
    public const int SectionFrames = 4 * AudioClip.SampleRate;

    /// <summary>Shorter sounds are decoded as a whole.</summary>
    private const int MinSections = 4;

    /// <summary>Decoding has to begin this many frames early, as a packet overlaps with the one before it.</summary>
    private const int LongestPacket = 8192;

    /// <summary>What lies behind it can only be a mistake.</summary>
    private const long LastFrame = 1L << 40;

    private readonly byte[] file;
    private readonly List<Page> pages;
    private readonly int headerLength;
    private readonly int rate;
    private readonly long length;
    private readonly bool isLoop;

    private Song(byte[] file, List<Page> pages, StreamDecoder decoder)
    {
        (this.file, this.pages) = (file, pages);
        headerLength = pages[0].Offset;
        (rate, Channels, length) = (decoder.SampleRate, decoder.Channels, pages[^1].End);
        FrameCount = (int)((length * AudioClip.SampleRate + rate / 2) / rate);
        isLoop = Resampler.IsLoop(Read(0, LongestPacket), Read(length - LongestPacket, LongestPacket), Channels);
        Beginning = Decode(0);
    }

    public int Channels { get; }

    /// <summary>The length at the rate of the mix.</summary>
    public int FrameCount { get; }

    /// <summary>The first section, which is kept so that the song starts at once.</summary>
    public short[] Beginning { get; }

    /// <summary>Null for a short sound, and for a file of an unusual structure, which has to be read from its beginning.</summary>
    public static Song? Open(byte[] file)
    {
        if (FindPages(file) is not { } pages)
            return null;
        SoundFile.CheckHeaders(file);
        using var decoder = new StreamDecoder(new OggPackets(file));
        var frames = pages[^1].End * AudioClip.SampleRate / Math.Max(decoder.SampleRate, 1);
        var canSplit = decoder.Channels <= 2 && Resampler.ContextOf(decoder.SampleRate) > 0;
        if (!canSplit || frames is < MinSections * SectionFrames or > int.MaxValue)
            return null;
        try
        {
            return new Song(file, pages, decoder);
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }

    /// <summary>Decodes the section that begins at a frame, and one frame more to interpolate with.</summary>
    public short[] Decode(int start)
    {
        var context = Resampler.ContextOf(rate);
        var first = (long)start * rate / AudioClip.SampleRate;
        var count = (int)Math.Min((long)SectionFrames * rate / AudioClip.SampleRate, length - first);
        var samples = new float[(count + 2 * context) * Channels];
        for (var done = 0; done < samples.Length / Channels;)
        {
            // What lies before the beginning is the end, and the other way round.
            var at = (first - context + done + length) % length;
            var part = (int)Math.Min(samples.Length / Channels - done, length - at);
            var isInside = first - context + done == at;
            if (isInside || isLoop)
                Read(at, part).CopyTo(samples, done * Channels);
            done += part;
        }
        return Resampler.Convert(samples, Channels, rate, context, Math.Min(SectionFrames, FrameCount - start), extraFrames: 1);
    }

    private float[] Read(long from, int count)
    {
        var samples = new float[count * Channels];
        // The last page tells where the sound ends, which may be inside its last packet, so it never comes alone.
        var first = Math.Clamp(pages.FindLastIndex(page => page.Start <= from - LongestPacket), 0, pages.Count - 2);
        var last = pages.FindIndex(page => page.End >= from + count);
        var (begin, end) = (pages[first].Offset, last + 1 < pages.Count ? pages[last + 1].Offset : file.Length);
        using var decoder = new StreamDecoder(new OggPackets([.. file.AsSpan(0, headerLength), .. file.AsSpan(begin, end - begin)]));
        var decoded = new List<float>();
        var block = new float[4096 * Channels];
        for (int read; (read = decoder.Read(block, 0, block.Length)) > 0;)
            decoded.AddRange(block.AsSpan(0, read));
        var skipped = (int)(from - (decoder.SamplePosition - decoded.Count / Channels)) * Channels;
        if (skipped < 0 || skipped >= decoded.Count)
            throw new InvalidDataException("its pages don't say where they belong");
        decoded.CopyTo(skipped, samples, 0, Math.Min(samples.Length, decoded.Count - skipped));
        return samples;
    }

    /// <summary>The pages behind the headers; null unless the file holds one stream without gaps.</summary>
    private static List<Page>? FindPages(byte[] file)
    {
        var pages = new List<Page>();
        var (offset, position, stream, number) = (0, 0L, 0u, 0u);
        foreach (var page in OggPage.Read(file))
        {
            stream = number == 0 ? page.Stream : stream;
            var end = page.Position == -1 ? position : page.Position;
            if (page.Stream != stream || page.Number != number++ || end < position || end > LastFrame)
                return null;
            if (end > 0)
                pages.Add(new Page(page.Offset, position, end));
            (offset, position) = (page.End, end);
        }
        return offset == file.Length && pages.Count > 2 ? pages : null;
    }

    /// <param name="Offset">Where it begins in the file.</param>
    /// <param name="Start">The frame at which the page before it ends.</param>
    /// <param name="End">The frame at which its last packet ends.</param>
    private readonly record struct Page(int Offset, long Start, long End);
}
