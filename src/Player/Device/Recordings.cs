namespace Player.Device;

/// <summary>Plays one recording at a time.</summary>
internal sealed class Recordings : Behaviour
{
    private static Recordings? instance;

    private AudioSource source = null!;
    private Action? atEnd;

    private static Recordings Instance
    {
        get
        {
            if (instance == null)
            {
                var home = new GameObject("Recordings");
                home.KeepAcrossScenes();
                instance = home.AddComponent<Recordings>();
            }
            return instance;
        }
    }

    /// <returns>Whether there is such a recording.</returns>
    public static bool Play(string path, Action atEnd)
    {
        var clip = File.Exists(path) ? AudioClip.Decode(Path.GetFileName(path), File.ReadAllBytes(path)) : null;
        if (clip == null)
            return false;
        // A player whose recording is cut off by that of another player hears that it has ended.
        if (Instance.atEnd is { } other && other != atEnd)
            other();
        Instance.source.Clip = clip;
        Instance.source.Play();
        Instance.atEnd = atEnd;
        return true;
    }

    public static void Stop() => Instance.source.Stop();

    /// <summary>Stops without telling who has played it.</summary>
    public static void Cancel()
    {
        if (instance == null)
            return;
        instance.atEnd = null;
        instance.source.Stop();
    }

    protected override void OnCreate() => source = GameObject.AddComponent<AudioSource>();

    protected override void OnFrame()
    {
        if (atEnd is null || source.IsPlaying)
            return;
        var end = atEnd;
        atEnd = null;
        end();
    }
}
