/// <summary>Keeps a number of clouds of one pool playing, and replaces each that ends by a random idle one.</summary>
public sealed class ToonCloudPlayer
{
    public static readonly int playOffsetID = Shader.Id("_PlayOffset");

    private readonly List<ToonCloudGo> playList = [];
    private readonly List<ToonCloudGo> toonCloudGos = [];
    private ToonCloudConfig toonCloudConfig;

    public ToonCloudPlayer(ToonCloudConfig config) => Init(config);

    public void Init(ToonCloudConfig config)
    {
        toonCloudConfig = config;
        playList.Clear();
        toonCloudGos.Clear();
        foreach (var cloud in config.gos ?? [])
        {
            if (cloud == null)
                continue;
            toonCloudGos.Add(new ToonCloudGo(cloud));
            toonCloudGos[^1].Stop();
        }
        RandomPlay(offset: true);
    }

    /// <summary>Fills the playing set; with an offset, the new clouds are staggered over the animation's length.</summary>
    public void RandomPlay(bool offset)
    {
        var count = toonCloudConfig.maxCount - playList.Count;
        for (var i = 0; i < count && toonCloudGos.Count > 0; i++)
        {
            var index = RandomNumbers.Range(0, toonCloudGos.Count);
            var cloud = toonCloudGos[index];
            toonCloudGos.RemoveAt(index);
            cloud.Play(offset ? toonCloudConfig.animTime * i / count : 0f);
            playList.Add(cloud);
        }
    }

    public void Update()
    {
        toonCloudGos.RemoveAll(static cloud => cloud.IsDestroyed);
        playList.RemoveAll(static cloud => cloud.IsDestroyed);
        for (var i = playList.Count - 1; i >= 0; i--)
        {
            var cloud = playList[i];
            // Another scene begins its own time.
            if (Time.SinceSceneLoad - cloud.startTime is var age && age >= 0f && age < toonCloudConfig.animTime)
                continue;
            cloud.Stop();
            toonCloudGos.Add(cloud);
            playList.RemoveAt(i);
        }
        RandomPlay(offset: false);
    }
}
