namespace Engine;

/// <summary>The samples around a voice's position. Of a song that is one section; the next one is decoded meanwhile.</summary>
internal sealed class VoiceSamples(AudioClip clip)
{
    private Task<short[]>? next;
    private int nextStart = -1;

    /// <summary>Whole frames; behind a section comes the first frame of the next one.</summary>
    public short[] Samples { get; private set; } = [];

    /// <summary>The clip's frame at which they begin.</summary>
    public int Start { get; private set; }

    /// <summary>The clip's frame at which they end.</summary>
    public int End { get; private set; }

    /// <summary>Completed once the samples that come next are there.</summary>
    public Task Decoding => next ?? Task.CompletedTask;

    /// <summary>Moves on to the section of a frame; false while that is still being decoded.</summary>
    public bool Reach(int frame)
    {
        if (clip.Song is null)
        {
            (Samples, End) = (clip.Samples, clip.FrameCount);
            return true;
        }
        var start = SectionOf(frame);
        if (start == 0)
        {
            Samples = clip.Samples;
        }
        else
        {
            DecodeNext(start);
            if (!next!.IsCompleted)
                return false;
            Samples = next.Result;
        }
        (Start, End) = (start, Math.Min(start + Song.SectionFrames, clip.FrameCount));
        if (End < clip.FrameCount)
            DecodeNext(End);
        return true;
    }

    /// <summary>Begins to decode the section of a frame, if it isn't there.</summary>
    public void Prepare(int frame)
    {
        var start = SectionOf(frame);
        if (clip.Song is not null && start > 0 && frame < clip.FrameCount && (start != Start || End == 0))
            DecodeNext(start);
    }

    private static int SectionOf(int frame) => frame / Song.SectionFrames * Song.SectionFrames;

    private void DecodeNext(int start)
    {
        if (nextStart == start)
            return;
        nextStart = start;
        next = Task.Run(() => Decode(start));
    }

    private short[] Decode(int start)
    {
        try
        {
            return clip.Song!.Decode(start);
        }
        catch (Exception e)
        {
            Log.Error($"The sound {clip.Name} can't be decoded from {start / AudioClip.SampleRate} s on: {e.Message}");
            return new short[(Song.SectionFrames + 1) * clip.Channels];
        }
    }
}
