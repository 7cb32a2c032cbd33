/// <summary>A pool of cartoon clouds, of which a few play at a time.</summary>
[Saved]
public struct ToonCloudConfig
{
    /// <summary>Seconds for which one cloud plays.</summary>
    public float animTime;
    public int maxCount;
    public GameObject?[]? gos;
}
