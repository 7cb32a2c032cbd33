using System.Numerics;
using Brennik;

/// <summary>A footstep: its sound, dust at the foot, and a footprint on walkable ground. Each of the three is optional.</summary>
[Saved]
public sealed class ActorTriggerFootstep : ActorTriggerBase
{
    [Saved("footNode")] public Transform? FootNode { get; init; }

    [Saved("footprint")] public Footprint? FootPrint { get; init; }

    [Saved("footsetpDust")] public EffectControl? FootStepDust { get; init; }

    [Saved("audioAsset")] public AssetID AudioAsset { get; set; } = AssetID.Empty;

    protected override void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state)
    {
        if (!AudioAsset.IsEmpty)
            AudioManager.PlayAndForget(AudioAsset, FootNode != null ? FootNode : source);
        if (FootNode == null)
            return;
        if (FootStepDust != null)
            PooledInstances.PlayEffect(FootStepDust, FootNode.Position, FootNode.Rotation, FootNode.LossyScale, source.GameObject.Layer);
        if (FootPrint != null && Physics.Raycast(FootNode.Position, -Vector3.UnitY, out var hit, layerMask: 1 << GameLayers.Walkable))
            FootprintManager.Instance.AddFootprint(hit.Point, source.Forward, source.Right, FootPrint);
    }
}
