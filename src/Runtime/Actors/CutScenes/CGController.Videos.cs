using System.Numerics;

// A video that is missing or fails ends the cut-scene, so that the player isn't left waiting.
public sealed partial class CGController
{
    private const float StartVideo = 1f;
    private const float PauseVideo = 2f;
    private const float ResumeVideo = 3f;
    private const int DefaultVideoWidth = 1334;
    private const int DefaultVideoHeight = 768;

    private readonly HashSet<VideoPlayer> listenedPlayers = [];
    private bool isVideoError;

    [ScriptMember] public VideoPlayer[] GetCGVideoPlayers() => GetComponentsInChildren<VideoPlayer>();

    /// <summary>Stops and rewinds the videos on active objects, and releases their targets.</summary>
    [ScriptMember]
    public void ResetCGVideoState()
    {
        foreach (var player in GetCGVideoPlayers())
        {
            player.Stop();
            player.TargetTexture.OrNull()?.Release();
            player.FrameIndex = 0;
        }
    }

    [ScriptMember]
    public void VideoPlayerError(VideoPlayer? source, string? message)
    {
        if (isVideoError)
            return;
        isVideoError = true;
        Abort();
    }

    private static int SizeOrDefault(float size, int fallback) => Maths.ToInt(size) < 0 ? fallback : Maths.ToInt(size);

    private void CommandVideo(VideoPlayer player, in FrameOpera operation)
    {
        if (player.Clip == null && string.IsNullOrEmpty(player.Url))
        {
            Abort();
            return;
        }
        if (listenedPlayers.Add(player))
            player.ErrorReceived += VideoPlayerError;
        switch (operation.value)
        {
            case StartVideo:
                player.GameObject.SetActive(true);
                player.TargetTexture.OrNull()?.Release();
                if (player.TargetTexture != null && player.Transform is RectTransform rect)
                    rect.SizeDelta = new Vector2(SizeOrDefault(operation.param3, DefaultVideoWidth), SizeOrDefault(operation.param4, DefaultVideoHeight));
                player.FrameIndex = 0;
                player.Play();
                break;
            case PauseVideo:
                player.Pause();
                break;
            case ResumeVideo:
                player.GameObject.SetActive(true);
                player.Play();
                break;
            default:
                player.Stop();
                player.TargetTexture.OrNull()?.Release();
                player.GameObject.SetActive(false);
                break;
        }
    }

    private void StopListeningToVideos()
    {
        isVideoError = false;
        foreach (var player in listenedPlayers)
            player.ErrorReceived -= VideoPlayerError;
        listenedPlayers.Clear();
    }
}
