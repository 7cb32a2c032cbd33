namespace Brennik;

/// <summary>
/// Finds the request that an answer of the voice service belongs to. The service answers in order, and its errors don't say
/// what they are about.
/// </summary>
internal sealed class VoiceRequests
{
    private readonly List<VoiceRequest> open = [];
    private readonly VoiceRequest?[] latest = new VoiceRequest?[Enum.GetValues<VoiceTask>().Length];

    /// <summary>A recording that plays, which is open up to its end.</summary>
    private VoiceRequest? playing;

    public void Add(VoiceRequest request)
    {
        // Only transcriptions run concurrently; any other request replaces the previous one of its kind.
        if (request.Task != VoiceTask.Transcribe)
            open.RemoveAll(other => other.Task == request.Task);
        open.Add(request);
        latest[(int)request.Task] = request;
    }

    /// <summary>The oldest open request of this kind, if there are several the one about this subject; else the latest answered one.</summary>
    public VoiceRequest? Answer(VoiceTask task, string? subject = null)
    {
        var request = open.Find(other => other.Task == task && other.Subject == subject) ?? open.Find(other => other.Task == task);
        if (request is null)
            return latest[(int)task];
        open.Remove(request);
        return request;
    }

    /// <summary>The recording that was asked for is there, so no error about something else is meant for its request.</summary>
    public void BeginPlay() => playing = open.Find(static request => request.Task == VoiceTask.Play);

    /// <summary>The oldest request that waits for an answer, or else the one whose recording plays.</summary>
    public VoiceRequest? Fail()
    {
        var request = open.Find(other => !ReferenceEquals(other, playing)) ?? open.FirstOrDefault();
        if (request is not null)
            open.Remove(request);
        return request;
    }
}
