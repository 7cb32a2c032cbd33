namespace Game;

/// <summary>Remembers the own bones of an object's skinned meshes, so that it can be taken off a model and pooled.</summary>
[ScriptType]
public sealed class AttachSkinObject : Behaviour
{
    private List<Bone> boneList = [];

    [ScriptMember]
    public void ResetBone() => boneList.ForEach(Reset);

    /// <summary>An outfit that goes into the pool on its wearer stays on.</summary>
    protected override void OnFreed() => boneList.FindAll(bone => bone.Mesh.OrNull()?.Bones.Any(IsFreedWith) == false).ForEach(Reset);

    protected override void OnCreate() =>
        boneList = [.. GetComponentsInChildren<SkinnedMeshRenderer>().Select(static skin => new Bone(skin, skin.Bones, skin.RootBone))];

    private static void Reset(Bone bone)
    {
        if (bone.Mesh != null)
            (bone.Mesh.Bones, bone.Mesh.RootBone) = (bone.Bones, bone.RootBone);
    }

    private readonly record struct Bone(SkinnedMeshRenderer Mesh, Transform?[] Bones, Transform? RootBone);
}
