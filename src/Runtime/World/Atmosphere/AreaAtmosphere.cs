using Brennik;

/// <summary>Blends the vertical fog to other values while something is inside its object's trigger collider.</summary>
public sealed class AreaAtmosphere : Behaviour, ITriggerListener
{
    /// <summary>Null stands for the main camera's.</summary>
    public VerticalFog? verticalFog;

    private int enterCount;
    private LinkedListNode<AreaAtmosphere>? node;

    [Saved("vfogColor")] public Color VFogColor { get; set; } = new(0.35f, 0.35f, 0.65f);

    [Saved("vfogDensity")] public float VFogDensity { get; set; } = 0.5f;

    [Saved("vfogStartHeight")] public float VFogStartHeight { get; set; }

    [Saved("vfogEndHeight")] public float VFogEndHeight { get; set; } = -5f;

    /// <summary>The seconds that the transition takes.</summary>
    [Saved("transmitTime")] public float TransmitTime { get; set; } = 0.5f;

    public void OnTriggerEnter(Collider other)
    {
        if (enterCount++ > 0)
            return;
        // A main camera may have come, or been replaced, since the scene was loaded.
        if (verticalFog == null)
            verticalFog = Camera.Main.OrNull()?.GetComponent<VerticalFog>();
        if (verticalFog != null)
            node = verticalFog.AddAreaAtmosphere(this);
    }

    public void OnTriggerLeave(Collider other)
    {
        enterCount = Math.Max(enterCount - 1, 0);
        if (enterCount == 0)
            Leave();
    }

    protected override void OnStart() => GameObject.Layer = GameLayers.AreaAtmosphere;

    protected override void OnDestroy() => Leave();

    private void Leave()
    {
        if (verticalFog != null && node is not null)
            verticalFog.RemoveAreaAtmosphere(node);
        node = null;
    }
}
