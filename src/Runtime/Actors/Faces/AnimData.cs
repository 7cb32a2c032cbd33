namespace SrpEngine.PinchFace;

/// <summary>The skeleton of a face and its clips, in the form in which the face shader animates it.</summary>
[ScriptType("SrpEngine.PinchFace.AnimData", OnDemand = true)]
public sealed class AnimData : DataAsset
{
    /// <summary>The bones per vertex of the mesh that the data was made from.</summary>
    public int skinWeights;

    [ScriptMember] public int boneCount;
    public AnimClipData[] animClipDatas = [];
    public Matrix4[] bindPoses = [];

    /// <summary>Takes the bone matrices into the space of the face's renderer.</summary>
    public Matrix4 modelInverse = Matrix4.Identity;
}
