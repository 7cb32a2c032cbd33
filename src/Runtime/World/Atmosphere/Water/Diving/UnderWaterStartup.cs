using System.Numerics;
using SrpEngine;

/// <summary>Puts the main camera under water for as long as it is enabled, and lets bubbles rise around its object.</summary>
public sealed class UnderWaterStartup : Behaviour
{
    private const float BubbleSize = 0.06f; // metres
    private const float SpawnDepth = 0.4f;
    private const float UpdriftDeviation = 0.3f;
    private const float ShortestPause = 0.02f; // seconds

    private static readonly (float Spread, float LongestPause) Burst = (3f, 0.1f);
    private static readonly (float Spread, float LongestPause) Stream = (0.5f, 0.2f);

    public Material? material;
    public bool spawnBubbles;

    /// <summary>The template of a bubble, with a <see cref="QZBubbleBehaviour"/>.</summary>
    public GameObject? bubble;

    /// <summary>Bounds the first burst, which spreads wide; a thin stream follows it.</summary>
    public int maximumBubbleCount = 10;

    /// <summary>The height at which bubbles vanish.</summary>
    public float waterLevel;

    private UnderWater underWater = null!;
    private GameObject? bubbleContainer;
    private int maxBubbleCount;
    private int bubbleCount;
    private float untilNextBubble; // seconds

    protected override void OnCreate()
    {
        underWater = new UnderWater(material);
        maxBubbleCount = RandomNumbers.Range(maximumBubbleCount / 2, maximumBubbleCount);
    }

    protected override void OnEnable() =>
        Features.Instance.AddFeature(underWater, CameraTagFlag.MainCamera, PassEvent.AfterRenderingTransparents, isExecuteInEditMode: true);

    protected override void OnDisable() => Features.Instance.RemoveFeature(underWater);

    protected override void OnDestroy() => Destroy(bubbleContainer);

    protected override void OnFrame()
    {
        if (!spawnBubbles || bubble == null)
            return;
        if (bubbleContainer == null)
            bubbleContainer = new GameObject("Bubble Container");
        untilNextBubble -= Time.DeltaTime;
        if (untilNextBubble >= 0f)
            return;
        var isBurst = bubbleCount < maxBubbleCount;
        if (isBurst)
            bubbleCount++;
        var (spread, longestPause) = isBurst ? Burst : Stream;
        untilNextBubble += RandomNumbers.Range(ShortestPause, longestPause);

        var offset = new Vector3(RandomNumbers.Range(-spread, spread), -SpawnDepth, RandomNumbers.Range(-spread, spread));
        var size = new Vector3(BubbleSize + RandomNumbers.Range(0f, BubbleSize));
        var updrift = 1f + RandomNumbers.Range(-UpdriftDeviation, UpdriftDeviation);
        Bubble.Spawn<QZBubbleBehaviour>(bubble, bubbleContainer.Transform, Transform.Position + offset, size, updrift, waterLevel);
    }
}
