/// <summary>One cartoon cloud, whose shader animates it from a start time.</summary>
public sealed class ToonCloudGo
{
    private readonly GameObject cloud;
    private readonly MeshRenderer[] meshRenderers;
    private readonly Material?[] materials;
    private float offsetTime;

    public ToonCloudGo(GameObject cloud)
    {
        this.cloud = cloud;
        meshRenderers = [.. cloud.GetComponentsInChildren<MeshRenderer>()];
        materials = [.. meshRenderers.Select(static renderer => renderer.Material)];
    }

    /// <summary>In seconds since the scene was loaded.</summary>
    public float startTime { get; set; }

    public bool IsDestroyed => cloud == null;

    /// <summary>Plays as if it had started so many seconds ago.</summary>
    public void Play(float offsetTime)
    {
        this.offsetTime = offsetTime;
        Play();
    }

    public void Play()
    {
        startTime = Time.SinceSceneLoad - offsetTime;
        Show(true);
        foreach (var material in materials)
            material.OrNull()?.SetFloat(ToonCloudPlayer.playOffsetID, startTime);
    }

    public void Stop()
    {
        Show(false);
        offsetTime = 0f;
    }

    private void Show(bool isShown)
    {
        foreach (var renderer in meshRenderers)
            renderer.OrNull()?.ForceRenderingOff = !isShown;
    }
}
