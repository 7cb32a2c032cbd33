namespace SrpEngine.PinchFace;

/// <summary>The base of face customisation screens. The one created last is the active one.</summary>
public class PinchFaceUIBase : Behaviour
{
    public BoneConfig? boneConfig;
    public AnimData? animData;
    public BonesInfCount bonesInfCount = BonesInfCount.Four;

    /// <summary>Lets a screen rebuild its sliders after <see cref="boneConfig"/> has changed.</summary>
    public virtual void UpdateBoneConfig()
    {
    }

    // Not in the constructor, which also runs for a prefab that is merely loaded.
    protected override void OnCreate() => PinchFaceManager.Instance.SetCurrentActiveObject(this);
}
