namespace Game;

/// <summary>Remembers the own bones of an object's skinned meshes, so that it can be taken off a model and pooled.</summary>
[ScriptType]
public sealed class AttachSkinObject : Behaviour
{
    private List<Bone> boneList = [];

    [ScriptMember]
    public void ResetBone()
    {
        foreach (var (mesh, bones, rootBone) in boneList)
        {
            if (mesh == null)
                continue;
            mesh.Bones = bones;
            mesh.RootBone = rootBone;
        }
    }

    protected override void OnFreed() => ResetBone();

    protected override void OnCreate() =>
        boneList = [.. GetComponentsInChildren<SkinnedMeshRenderer>().Select(static skin => new Bone(skin, skin.Bones, skin.RootBone))];

    private readonly record struct Bone(SkinnedMeshRenderer Mesh, Transform?[] Bones, Transform? RootBone);
}
