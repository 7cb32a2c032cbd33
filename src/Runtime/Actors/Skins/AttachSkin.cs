using Brennik;

namespace Game;

/// <summary>Binds the skinned meshes and attach points of an outfit piece or a weapon to this model's bones of the same names.</summary>
[ScriptType]
public sealed class AttachSkin : Behaviour
{
    /// <summary>The root of the skeleton; null stands for this object.</summary>
    public Transform? rootBone;

    /// <summary>If set, attached meshes get it as their root bone.</summary>
    public Transform? headBone;

    /// <summary>For cut-scenes: <see cref="AttachPrefab"/> is instantiated and attached while this component is enabled.</summary>
    public bool isCG;

    private Dictionary<string, Transform>? boneDict;
    private GameObject? weapon;
    private GameObject? attachObj;

    [Saved("attachPrefab"), ScriptMember]
    public GameObject? AttachPrefab { get; set; }

    /// <summary>The root bone of meshes attached in a cut-scene.</summary>
    [Saved("attachRootBone"), ScriptMember]
    public Transform? AttachRootBone { get; set; }

    private Transform Root => rootBone.OrNull() ?? Transform;

    private Dictionary<string, Transform> Bones => boneDict ?? ResetBoneDict();

    /// <summary>Attaches an object, which stays the caller's.</summary>
    [ScriptMember]
    public void AttachMesh(GameObject? attachObj)
    {
        this.attachObj = attachObj;
        if (attachObj != null)
            AttachObj(attachObj);
    }

    /// <summary>Puts an object's attach points back in their places, and gives it its own bones back if it has an <see cref="AttachSkinObject"/>.</summary>
    [ScriptMember]
    public void ClearMeshes(GameObject? attachObj)
    {
        if (attachObj == null)
            return;
        attachObj.GetComponent<AttachSkinObject>().OrNull()?.ResetBone();
        foreach (var point in attachObj.GetComponentsInChildren<GameObjectAttach>(includeInactive: true))
            point.GetComponent<AttachTransform>().OrNull()?.Release();
    }

    /// <summary>Sets the root bone of the meshes that were attached last.</summary>
    [ScriptMember]
    public void SetRootBone(Transform? rootBone)
    {
        if (attachObj == null)
            return;
        foreach (var skin in attachObj.GetComponentsInChildren<SkinnedMeshRenderer>())
            skin.RootBone = rootBone;
    }

    [ScriptMember]
    public void ResetRootBone() => SetRootBone(Root);

    protected override void OnCreate() => ResetBoneDict();

    protected override void OnEnable()
    {
        if (isCG && AttachPrefab != null)
            AttachMesh(weapon = Instantiate(AttachPrefab));
    }

    protected override void OnDisable() => Destroy(weapon);

    /// <summary>A repeated name is skipped with everything below it: that is the skeleton of something already attached.</summary>
    private static void AddBones(Transform bone, Dictionary<string, Transform> bones)
    {
        if (!bones.TryAdd(bone.Name, bone))
            return;
        for (var i = 0; i < bone.ChildCount; i++)
            AddBones(bone.GetChild(i), bones);
    }

    private Dictionary<string, Transform> ResetBoneDict()
    {
        boneDict = [];
        AddBones(Root, boneDict);
        return boneDict;
    }

    private void AttachObj(GameObject target)
    {
        foreach (var skin in target.GetComponentsInChildren<SkinnedMeshRenderer>())
            Attach(skin);
        foreach (var point in target.GetComponentsInChildren<GameObjectAttach>())
        {
            var boneName = point.Transform.Parent.OrNull()?.Name ?? "";
            if (!Bones.TryGetValue(boneName, out var bone))
            {
                Log.Error("Error bone name: " + boneName, this);
                return;
            }

            point.GetOrAddComponent<AttachTransform>().target = bone;
        }
    }

    private void Attach(SkinnedMeshRenderer skin)
    {
        var bones = skin.Bones;
        for (var i = 0; i < bones.Length; i++)
        {
            var original = bones[i];
            bones[i] = null;
            if (original == null)
                Log.Warning($"The skinned mesh missing a bone at index: {i}", this);
            else if (!Bones.TryGetValue(original.Name, out bones[i]))
                Log.Error("Can not find the bone: " + original.Name, this);
        }

        skin.Bones = bones;
        skin.RootBone = isCG && AttachRootBone != null ? AttachRootBone : headBone.OrNull() ?? Root;
    }
}
