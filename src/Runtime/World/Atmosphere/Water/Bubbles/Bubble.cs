using System.Numerics;

namespace SrpEngine;

/// <summary>An object that rises until it is above the water, where it is destroyed.</summary>
public abstract class Bubble : Behaviour
{
    /// <summary>Metres a second.</summary>
    public float averageUpdrift;

    public float waterLevel;

    protected virtual float Speed => averageUpdrift;

    /// <summary>The values go to the instance: the template is an asset that others share. One without the component gets it.</summary>
    internal static void Spawn<TBubble>(GameObject template, Transform? parent, Vector3 position, Vector3 scale, float updrift, float level)
        where TBubble : Bubble, new()
    {
        var instance = Instantiate(template, parent);
        instance.Transform.SetPositionAndRotation(position, Quaternion.Identity);
        instance.Transform.LocalScale = scale;
        var bubble = instance.GetOrAddComponent<TBubble>();
        (bubble.averageUpdrift, bubble.waterLevel) = (updrift, level);
        instance.SetActive(true);
    }

    protected override void OnFrame()
    {
        Transform.Position += Vector3.UnitY * (Speed * Time.DeltaTime);
        if (Transform.Position.Y > waterLevel)
            Destroy(GameObject);
    }
}
