/// <summary>Keeps a changing set of cartoon clouds growing and fading in the sky.</summary>
public sealed class ToonCloudSetting : Behaviour
{
    public ToonCloudConfig[] toonCloudConfigs = [];

    private ToonCloudPlayer[] toonCloudPlayers = [];

    protected override void OnEnable() => toonCloudPlayers = Array.ConvertAll(toonCloudConfigs, static config => new ToonCloudPlayer(config));

    protected override void OnFrame()
    {
        foreach (var player in toonCloudPlayers)
            player.Update();
    }

    // Deferred, so that the sweep sees the clouds' objects gone too.
    protected override void OnDestroy() => MainThread.Post(Bundle.SweepUnused);
}
