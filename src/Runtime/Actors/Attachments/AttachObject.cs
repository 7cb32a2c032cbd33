using System.Numerics;
using Brennik;

/// <summary>Makes a loose object, such as a weapon, follow a bone without being its child.</summary>
[ScriptType]
public sealed class AttachObject : Behaviour
{
    public PhysiqueConfig[] physiqueConfig = [];

    private PooledReference<Transform> attached;
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;

    [ScriptMember]
    public void SetAttached(Transform? transform) => attached = new PooledReference<Transform>(transform);

    [ScriptMember]
    public void CleanAttached() => attached = default;

    [ScriptMember]
    public bool CheckHasProf(int prof) => physiqueConfig.Any(config => config.Prof == prof);

    /// <summary>Takes the offsets of a profession, if it has any.</summary>
    [ScriptMember]
    public void SetTransform(int prof)
    {
        var index = Array.FindIndex(physiqueConfig, config => config.Prof == prof);
        if (index < 0)
            return;
        var chosen = physiqueConfig[index];
        Transform.LocalPosition = localPosition = chosen.Position;
        Transform.LocalRotation = localRotation = Rotations.Euler(chosen.Rotation);
        Transform.LocalScale = chosen.Scale;
    }

    protected override void OnCreate()
    {
        localPosition = Transform.LocalPosition;
        localRotation = Transform.LocalRotation;
        if (GetComponentInChildren<TrailRenderer>(includeInactive: true) != null)
            this.GetOrAddComponent<TrailRendererController>();
        EffectOrderGroup.RefreshRenderOrder(GameObject);
    }

    protected override void OnLateFrame()
    {
        if (attached.Target is not { } bone)
            return;
        var offset = bone.DirectionToWorld(bone.LossyScale * localPosition);
        Transform.SetPositionAndRotation(bone.Position + offset, bone.Rotation * localRotation);
    }

    /// <summary>The object's offsets from the bone for one profession.</summary>
    [Saved]
    public sealed class PhysiqueConfig
    {
        public int Prof;
        public Vector3 Position;

        /// <summary>Euler angles in degrees.</summary>
        public Vector3 Rotation;
        public Vector3 Scale = Vector3.One;
    }
}
