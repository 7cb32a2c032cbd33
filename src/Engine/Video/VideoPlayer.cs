using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// Plays an MP4 or WebM video with its sound into a texture, in real time whatever the time scale is. Its events are raised in
/// its frame callback.
/// </summary>
[ScriptType("Engine.Video.VideoPlayer")]
public sealed partial class VideoPlayer : Behaviour
{
    private VideoClip? clip;
    private string url = "";
    private VideoSession? session;
    private bool wantsPrepared;
    private long frame;

    /// <summary>Raised when the size and length are known and playback can begin without delay.</summary>
    [ScriptMember] public event Action<VideoPlayer>? Prepared;

    /// <summary>Raised with the index of each decoded frame, if <see cref="SendFrameReadyEvents"/> is on.</summary>
    [ScriptMember] public event Action<VideoPlayer, long>? FrameReady;

    /// <summary>Raised after the last frame, also when the video loops.</summary>
    [ScriptMember] public event Action<VideoPlayer>? EndReached;

    /// <summary>Raised with a description when the video can't be played; the player has stopped.</summary>
    [ScriptMember] public event Action<VideoPlayer, string>? ErrorReceived;

    /// <summary>Setting a clip replaces the URL and ends playback.</summary>
    [Saved, ScriptMember]
    public VideoClip? Clip
    {
        get => clip;
        set => SetSource(value, value == null ? url : "");
    }

    /// <summary>An HTTP URL or the path of a file. Setting one replaces the clip and ends playback.</summary>
    [Saved, ScriptMember, AllowNull]
    public string Url
    {
        get => url;
        set => SetSource(string.IsNullOrEmpty(value) ? clip : null, value ?? "");
    }

    [Saved, ScriptMember] public bool PlayOnEnable { get; set; }

    [Saved, ScriptMember] public bool Loop { get; set; }

    [Saved, ScriptMember] public bool SendFrameReadyEvents { get; set; }

    /// <summary>If set, each frame is also drawn into this texture, stretched to fill it.</summary>
    [Saved, ScriptMember] public RenderTexture? TargetTexture { get; set; }

    /// <summary>Plays the first audio track. Without one, the player adds a source to its object when it needs it.</summary>
    [Saved, ScriptMember] public AudioSource? AudioSource { get; set; }

    /// <summary>The frame that was shown last; null before the first one.</summary>
    [ScriptMember] public Texture? Texture => texture;

    [ScriptMember] public bool IsPrepared { get; private set; }

    /// <summary>True from <see cref="Play"/> on, also while the video is still being prepared.</summary>
    [ScriptMember] public bool IsPlaying { get; private set; }

    /// <summary>
    /// The index of the current frame; setting it seeks. Of several in quick succession, those are shown for which there is time, and
    /// always the last.
    /// </summary>
    [ScriptMember]
    public long FrameIndex
    {
        get => seekTarget ?? frame;
        set
        {
            seekTarget = Math.Max(value, 0);
            hasEnded = false;
        }
    }

    /// <summary>0 until the video is prepared.</summary>
    [ScriptMember] public long FrameCount => session?.Info?.FrameCount ?? 0;

    /// <summary>Frames a second; 0 until the video is prepared.</summary>
    [ScriptMember] public float FrameRate => (float)(session?.Info?.FrameRate ?? 0.0);

    /// <summary>Opens the video and shows its first frame; without a source, as soon as one is set.</summary>
    [ScriptMember] public void Prepare() => wantsPrepared = true;

    /// <summary>Starts or resumes playback; after the end, from the beginning.</summary>
    [ScriptMember]
    public void Play()
    {
        if (hasEnded)
            FrameIndex = 0;
        wantsPrepared = IsPlaying = true;
    }

    [ScriptMember]
    public void Pause()
    {
        IsPlaying = false;
        session?.Sound?.Stop();
    }

    /// <summary>Ends playback, rewinds and frees the decoders.</summary>
    [ScriptMember]
    public void Stop()
    {
        wantsPrepared = false;
        Close();
    }

    protected override void OnEnable()
    {
        if (PlayOnEnable)
            Play();
    }

    protected override void OnDisable() => Stop();

    protected override void OnDestroy() => DestroyNow(texture);

    private void SetSource(VideoClip? newClip, string newUrl)
    {
        if (ReferenceEquals(clip, newClip) && url == newUrl)
            return;
        (clip, url) = (newClip, newUrl);
        Close();
    }

    private void Close()
    {
        session?.Dispose();
        session = null;
        IsPrepared = IsPlaying = isBuffering = false;
        FrameIndex = 0;
    }
}
