using System.Numerics;

namespace SrpEngine.PinchFace;

/// <summary>
/// Customises one face: bone offsets, lips, eyebrows and eyes. The face shader does the skinning and animation; this class only feeds
/// its materials. The owner calls <see cref="Update"/> once per frame.
/// </summary>
[ScriptType("SrpEngine.PinchFace.PinchFace", OnDemand = true)]
public sealed class PinchFace
{
    private const string PinchKeyword = "ENABLE_SKIN_PINCH_STATE";

    private readonly AnimData animData;
    private readonly Material faceMaterial;
    private readonly Material eyeMaterial;
    private readonly Texture2D[] animTexs;

    /// <summary>The offset matrix of each bone.</summary>
    private readonly Matrix4[] pinchFaceDatas;

    private bool updateBuffer = true;

    [ScriptMember]
    public PinchFace(AnimData animData, GameObject skinRoot, Material faceMaterial, Material eyeMaterial, BonesInfCount bonesInfCount, string animClipName)
        : this(animData, skinRoot.GetComponent<SkinnedMeshRenderer>(), faceMaterial, eyeMaterial, bonesInfCount, animClipName)
    {
    }

    /// <exception cref="InvalidDataException">The data has no clips, or arrays that don't fit each other.</exception>
    [ScriptMember]
    public PinchFace(
        AnimData animData, SkinnedMeshRenderer? skinnedRenderer, Material faceMaterial, Material eyeMaterial, BonesInfCount bonesInfCount, string animClipName)
    {
        if (animData.animClipDatas is not { Length: > 0 } || animData.boneCount <= 0)
            throw new InvalidDataException($"The face data {animData.Name} has no clips or no bones.");
        this.animData = animData;
        this.faceMaterial = faceMaterial;
        this.eyeMaterial = eyeMaterial;
        SkinnedRenderer = skinnedRenderer;
        BonesInf = bonesInfCount;
        var clips = Array.ConvertAll(animData.animClipDatas, clip => clip.colors is { Length: > 0 } ? clip : OutputPinchData(animData, clip, null));
        animTexs = PinchFaceUtil.CreateAnimTexture(clips, TextureFormat.RGBAHalf);
        pinchFaceDatas = CreatePinchFaceDatas(animData, clips[0], []);
        faceMaterial.EnableKeyword(SkinnedMeshRenderer.ShaderSkinningKeyword);
        faceMaterial.EnableKeyword(PinchKeyword);
        PlayAnim(animClipName);
    }

    public SkinnedMeshRenderer? SkinnedRenderer { get; }

    public BonesInfCount BonesInf { get; }

    /// <summary>The name that was last asked for, even if no clip has it.</summary>
    public string AnimClipName { get; private set; } = "";

    /// <summary>Bakes bone offsets into copies of all clips, for a face that is no longer edited.</summary>
    public static List<AnimClipData> OutPutAnimInfo(AnimData animData, BoneData[] bones) =>
        [.. animData.animClipDatas.Select(clip => OutputPinchData(animData, clip, CreatePinchFaceDatas(animData, clip, bones)))];

    public static Matrix4[] CreatePinchFaceDatas(AnimData animData, AnimClipData clip, BoneData[] bones)
    {
        var offsets = new Matrix4[Math.Max(clip.bonesTRS.Length, animData.boneCount)];
        Array.Fill(offsets, Matrix4.Identity);
        foreach (var bone in bones)
            TryStore(animData, bone, offsets);
        return offsets;
    }

    /// <summary>A copy of a clip whose texels include the offsets.</summary>
    public static AnimClipData OutputPinchData(AnimData animData, AnimClipData clip, Matrix4[]? offsets) =>
        clip.WithColors(PinchFaceUtil.BakeTexels(clip, animData.bindPoses, offsets, animData.modelInverse, animData.boneCount));

    /// <summary>Plays a clip from its start; an unknown name plays the first. The bone offsets stay.</summary>
    [ScriptMember]
    public void PlayAnim(string animClipName)
    {
        AnimClipName = animClipName;
        var index = Math.Max(Array.FindIndex(animData.animClipDatas, clip => clip.animName == animClipName), 0);
        var clip = animData.animClipDatas[index];
        var size = new Vector4(clip.size.X, clip.size.Y, 0f, 0f);
        PinchFaceUtil.SetFaceAnim(faceMaterial, animTexs[index], clip.frameRate, clip.frameLength, animData.boneCount, size);
    }

    [ScriptMember]
    public void ResetPinchFace()
    {
        Array.Fill(pinchFaceDatas, Matrix4.Identity);
        updateBuffer = true;
    }

    /// <summary>Sends the offsets to the material if they have changed.</summary>
    [ScriptMember]
    public void Update()
    {
        if (!updateBuffer)
            return;
        updateBuffer = false;
        PinchFaceUtil.SetPinchInfo(faceMaterial, pinchFaceDatas);
    }

    /// <summary>Called when the screen closes. Nothing has to be undone: the face keeps its shape.</summary>
    [ScriptMember]
    public void ExitPinchFace()
    {
    }

    /// <summary>Offsets a bone in the space of the mesh. An index that the face doesn't have is ignored.</summary>
    [ScriptMember]
    public void SetBone(int boneIndex, Vector3 offsetPos, Vector3 euler, Vector3 offsetScale) =>
        SetBone(new BoneData(boneIndex, offsetPos, euler, offsetScale));

    public void SetBone(BoneData bone) => updateBuffer |= TryStore(animData, bone, pinchFaceDatas);

    public void SetBone(BoneData[] bones)
    {
        foreach (var bone in bones)
            SetBone(bone);
        updateBuffer = true;
    }

    [ScriptMember] public void SetLipsColor(Color color) => PinchFaceUtil.SetLipsColor(faceMaterial, color);

    [ScriptMember] public void SetLipsTexture(Texture2D? texture) => PinchFaceUtil.SetLipsTexture(faceMaterial, texture);

    [ScriptMember] public void SetEyeBrowTexture(Texture2D? texture) => PinchFaceUtil.SetEyeBrowTexture(faceMaterial, texture);

    [ScriptMember] public void SetEyeTexture(Texture2D? texture) => PinchFaceUtil.SetEyeTexture(eyeMaterial, texture);

    [ScriptMember] public void SetEyeScale(float scale) => PinchFaceUtil.SetEyeScale(eyeMaterial, scale);

    [ScriptMember] public void SetEyeOffset(Vector2 offset) => PinchFaceUtil.SetEyeOffset(eyeMaterial, offset);

    [ScriptMember] public void SetEyePupilScale(float scale) => PinchFaceUtil.SetEyePupilScale(eyeMaterial, scale);

    [ScriptMember] public void SetEyePupilColor(Color color) => PinchFaceUtil.SetEyePupilColor(eyeMaterial, color);

    private static bool TryStore(AnimData animData, in BoneData bone, Matrix4[] offsets)
    {
        var isValid = bone.boneIndex >= 0 && bone.boneIndex < animData.boneCount;
        if (isValid)
            offsets[bone.boneIndex] = bone.ToMatrix();
        return isValid;
    }
}
