/// <summary>Shows the video player on its object in a raw image, which stays hidden until playback starts.</summary>
[ScriptType]
public sealed class VideoMovie : Behaviour
{
    /// <summary>The name of the clip in a bundle that holds one video.</summary>
    private const string ClipAssetName = "0";

    [Saved] internal RawImage? rawImage;
    [Saved] private AudioSource? audioSource;
    [Saved] private VideoClip? m_clip;
    [Saved] private string? m_url;
    [Saved] private bool m_play;

    /// <summary>Null until the first frame.</summary>
    private VideoPlayer? player;

    [OutlivesUse] private Action<VideoPlayer>? videoPlayerPlayCallBack;
    [OutlivesUse] private Action<VideoPlayer>? playEndOrPlayLoopCallBack;
    [OutlivesUse] private Action<VideoPlayer>? videoPlayingCallBack;
    [OutlivesUse] private Action<VideoPlayer, string>? playerErrorCallBack;

    /// <summary>The URL of a file that is packaged with the program.</summary>
    [ScriptMember] public string GetFilePath(string fileName) => $"jar:file://{Application.DataFolder}!/assets/{fileName}";

    /// <summary>The path of a packaged file, in the form for opening bundles.</summary>
    [ScriptMember] public string GetFilePath2(string fileName) => $"{Application.DataFolder}!assets/{fileName}";

    /// <summary>Calls back at once with the clip of a bundle file, or with null. The bundle stays open.</summary>
    [ScriptMember]
    public void LoadVideoClicp(string path, Action<VideoClip?>? callback)
    {
        var file = PackagePath.Resolve(path);
        var bundle = Bundle.All.FirstOrDefault(open => PackagePath.Resolve(open.Path) == file).OrNull() ?? Bundle.Open(path);
        var clip = bundle.OrNull()?.Load<VideoClip>(ClipAssetName);
        callback.Raise(clip);
    }

    [ScriptMember]
    public void SetVideoClip(VideoClip? clip, bool play)
    {
        (m_clip, m_play) = (clip, play);
        if (player == null)
            return;
        player.Clip = clip;
        UseSource(player);
    }

    [ScriptMember]
    public void SetVideoClip(string url, bool play)
    {
        (m_url, m_play) = (url, play);
        if (player == null)
            return;
        player.Url = url;
        UseSource(player);
    }

    /// <param name="replay">Starts from the first frame.</param>
    [ScriptMember]
    public void Play(bool replay)
    {
        if (player == null)
            return;
        if (replay)
            player.FrameIndex = 0;
        ShowFrame(player);
        rawImage.OrNull()?.Enabled = true;
        player.Play();
    }

    [ScriptMember]
    public void PlayOrPause()
    {
        if (player != null && player.IsPlaying)
            player.Pause();
        else
            Play(replay: false);
    }

    [ScriptMember] public void Pause() => player.OrNull()?.Pause();

    [ScriptMember] public void Stop() => player.OrNull()?.Stop();

    /// <summary>The video's length in whole seconds; 0 until it is prepared.</summary>
    [ScriptMember] public int GetTime() => player != null && player.FrameRate > 0f ? Maths.ToInt(player.FrameCount / player.FrameRate) : 0;

    /// <summary>Seeks and plays.</summary>
    [ScriptMember]
    public void SetTime(float seconds)
    {
        if (player == null)
            return;
        player.FrameIndex = Maths.ToInt(player.FrameRate * seconds);
        player.Play();
    }

    /// <summary>Sets the callback for each decoded frame. Like the next three, it ignores null.</summary>
    [ScriptMember] public void SetVideoPlayingCallBack(Action<VideoPlayer>? cb) => videoPlayingCallBack = cb ?? videoPlayingCallBack;

    /// <summary>Sets the callback for the end of preparation.</summary>
    [ScriptMember] public void SetPlayerPlayCallBack(Action<VideoPlayer>? cb) => videoPlayerPlayCallBack = cb ?? videoPlayerPlayCallBack;

    [ScriptMember] public void SetPlayEndOrPlayLoopCallBack(Action<VideoPlayer>? cb) => playEndOrPlayLoopCallBack = cb ?? playEndOrPlayLoopCallBack;

    [ScriptMember] public void SetPlayerErrorCallBack(Action<VideoPlayer, string>? cb) => playerErrorCallBack = cb ?? playerErrorCallBack;

    protected override void OnStart()
    {
        rawImage.OrNull()?.Enabled = false;
        player = GetComponent<VideoPlayer>();
        if (player == null)
            return;
        (player.PlayOnEnable, player.SendFrameReadyEvents, player.TargetTexture) = (false, true, null);
        player.Prepared += OnPrepared;
        player.EndReached += OnEndReached;
        player.FrameReady += OnFrameReady;
        player.ErrorReceived += OnError;
        player.Prepare();
        if (!string.IsNullOrEmpty(m_url))
            SetVideoClip(m_url, m_play);
        else if (m_clip != null)
            SetVideoClip(m_clip, m_play);
    }

    // The player replaces its texture in its frame callback when the size changes, so this comes after it.
    protected override void OnLateFrame()
    {
        if (player != null)
            ShowFrame(player);
    }

    protected override void OnDestroy()
    {
        if (player == null)
            return;
        player.Prepared -= OnPrepared;
        player.EndReached -= OnEndReached;
        player.FrameReady -= OnFrameReady;
        player.ErrorReceived -= OnError;
    }

    private void UseSource(VideoPlayer source)
    {
        if (audioSource != null)
            source.AudioSource = audioSource;
        if (m_play)
            Play(replay: false);
    }

    private void ShowFrame(VideoPlayer source)
    {
        if (rawImage == null)
            return;
        // A raw image without a texture is white, which would flash while the video is being prepared.
        rawImage.Texture = source.Texture.OrNull() ?? rawImage.Texture.OrNull() ?? Texture2D.Black;
        if (source.IsPlaying && source.Texture != null)
            rawImage.Enabled = true;
    }

    private void OnPrepared(VideoPlayer source) => videoPlayerPlayCallBack.Raise(source);

    private void OnEndReached(VideoPlayer source) => playEndOrPlayLoopCallBack.Raise(source);

    private void OnFrameReady(VideoPlayer source, long frame) => videoPlayingCallBack.Raise(source);

    private void OnError(VideoPlayer source, string description) => playerErrorCallBack.Raise(source, description);
}
