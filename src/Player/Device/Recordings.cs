using Brennik;

namespace Player.Device;

/// <summary>Plays one recording at a time. It is decoded aside, as it may come from another player and be long.</summary>
internal sealed class Recordings : PersistentSingleton<Recordings>
{
    private AudioSource source = null!;
    private Task<AudioClip?>? decoding;
    private Action<bool>? atEnd;

    /// <param name="path">The recording.</param>
    /// <param name="atEnd">Hears that it has ended, and whether it could be played at all.</param>
    public static void Play(string path, Action<bool> atEnd)
    {
        // A player whose recording is cut off by that of another player hears that it has ended.
        if (Instance.atEnd is { } other && other != atEnd)
            other(true);
        Instance.source.Stop();
        Instance.decoding = Task.Run(() => SafePath.HasContent(path) ? AudioClip.Decode(Path.GetFileName(path), File.ReadAllBytes(path)) : null);
        Instance.atEnd = atEnd;
    }

    public static void Stop()
    {
        Instance.decoding = null;
        Instance.source.Stop();
    }

    /// <summary>Stops without telling who has played it.</summary>
    public static void Cancel()
    {
        if (!InstanceExisted)
            return;
        Instance.atEnd = null;
        Stop();
    }

    protected override void OnCreate() => source = GameObject.AddComponent<AudioSource>();

    protected override void OnFrame()
    {
        if (decoding is { IsCompleted: false })
            return;
        var isPlayable = true;
        if (decoding is { } decoded)
        {
            decoding = null;
            source.Clip = decoded.IsCompletedSuccessfully ? decoded.Result : null;
            source.Play();
            isPlayable = source.Clip != null;
        }
        if (atEnd is null || source.IsPlaying)
            return;
        var end = atEnd;
        atEnd = null;
        end(isPlayable);
    }
}
