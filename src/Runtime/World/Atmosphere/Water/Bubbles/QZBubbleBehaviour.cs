using System.Numerics;
using SrpEngine;

/// <summary>A rising bubble that leaves a small one behind in each of its first two frames.</summary>
public sealed class QZBubbleBehaviour : Bubble
{
    private const int SmallBubbles = 2;
    private const float Spread = 0.1f; // metres

    public GameObject? smallBubble;

    private int smallBubbleCount;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (smallBubble == null || smallBubbleCount >= SmallBubbles)
            return;
        smallBubbleCount++;
        var offset = new Vector3(RandomNumbers.Range(-Spread, Spread), -RandomNumbers.Range(0.01f, 1f), RandomNumbers.Range(-Spread, Spread));
        var scale = Transform.LocalScale * RandomNumbers.Range(0.05f, 0.2f);
        Spawn<QZSmallBubbleBehaviour>(smallBubble, Transform.Parent, Transform.Position + offset, scale, averageUpdrift / 2f, waterLevel);
    }
}
