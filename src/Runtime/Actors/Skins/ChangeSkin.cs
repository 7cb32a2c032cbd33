using Brennik;

/// <summary>Swaps the body, face or hair of a character for that of another model, whose bones are matched by name.</summary>
[ScriptType]
public sealed partial class ChangeSkin : Behaviour
{
    public const int MATERIAL_QUALITY_PBR = 0;
    public const int MATERIAL_QUALITY_UI = 1;
    public const int MATERIAL_QUALITY_HIGH = 2;
    public const int MATERIAL_QUALITY_LOW = 3;

    private const int MinBoneCount = 100;
    private const int SwappedPartQueue = 2100;
    private const int ArtMode = 2;

    // For authoring tools.
    public GameObject? bodyObj;
    public GameObject? faceObj;
    public GameObject? hairObj;
    public SkinnedMeshRenderer? bodyLODMesh;
    public SkinnedMeshRenderer? hairLODMesh;
    public SkinnedMeshRenderer? faceLODMesh;

    private Dictionary<string, string>? boneDic;
    private Dictionary<SkinType, SkinnedMeshRenderer>? skinDic;

    /// <summary>The parts of a character.</summary>
    [ScriptType("ChangeSkin.SkinType")]
    public enum SkinType
    {
        Body,
        Face,
        Hair,
    }

    private Dictionary<SkinType, SkinnedMeshRenderer> Skins => skinDic ??= FindSkins();

    [ScriptMember]
    public void ChangeBody(ActorRender? part) => Change(SkinOf(SkinType.Body), part, SkinType.Body);

    [ScriptMember]
    public void ChangeFace(ActorRender? part) => Change(SkinOf(SkinType.Face), part, SkinType.Face);

    [ScriptMember]
    public void ChangeHair(ActorRender? part) => Change(SkinOf(SkinType.Hair), part, SkinType.Hair);

    /// <summary>Gives a renderer the mesh and the material of a part, which may be a prefab or an instance and is left unchanged.</summary>
    [ScriptMember]
    public void Change(SkinnedMeshRenderer? oldRenderer, ActorRender? part, SkinType skinType)
    {
        if (oldRenderer == null || part == null)
            return;
        var actor = GetComponent<ActorRender>();
        var source = Skeletons.FindSkin(part.Transform);
        if (actor == null || source == null || part.GetRenderList() is not [var item, ..])
        {
            Log.Error($"'{Name}' can't wear '{part.Name}': both need an ActorRender, the part also a render item and a skinned mesh.", this);
            return;
        }

        BindBones(oldRenderer, source.Bones);
        oldRenderer.SharedMesh = SkinnedMeshRenderer.MeshState.OwnValue(source);
        var original = actor.GetMaterialQuality() == MATERIAL_QUALITY_UI ? item.uiMatrial : item.normalMatrial;

        // Other models share the part's material, so the queue is set on a variant, which the actor keeps for later material updates.
        var material = original;
        if (original != null && original.RenderQueue != SwappedPartQueue)
            material = RendererMaterialCache.Instance.GetMaterial(original, SwappedPartQueue, default);
        var normalMaterial = item.normalMatrial == original ? material : item.normalMatrial;
        var uiMaterial = item.uiMatrial == original ? material : item.uiMatrial;
        actor.UpdateRender(oldRenderer, normalMaterial, uiMaterial);
        MaterialMgr.Instance.SetSharedMaterials(oldRenderer, [material!]);
    }

    /// <summary>Makes the renderer of a lower level of detail draw what another one draws.</summary>
    public void ChangeLOD(SkinnedMeshRenderer lodRenderer, SkinnedMeshRenderer targetRenderer, Transform?[] bones)
    {
        MaterialMgr.Instance.SetSharedMaterials(lodRenderer, MaterialMgr.Instance.GetSharedMaterials(targetRenderer));
        lodRenderer.SharedMesh = SkinnedMeshRenderer.MeshState.OwnValue(targetRenderer);
        lodRenderer.Bones = bones;
    }

    /// <summary>Puts all parts back on their shared materials.</summary>
    public void Destroy()
    {
        foreach (var skin in Skins.Values)
            MaterialMgr.Instance.ResumeSharedMaterials(skin);
    }

    [ScriptMember]
    public bool IsArtMode() => Preferences.GetInt("develop_mode") == ArtMode;

    /// <summary>Puts on the preview parts. Authoring tools call this after an edit; the game doesn't.</summary>
    public void OnValidate()
    {
        ChangeBody(bodyObj.OrNull()?.GetComponentInChildren<ActorRender>(includeInactive: true));
        ChangeFace(faceObj.OrNull()?.GetComponentInChildren<ActorRender>(includeInactive: true));
        ChangeHair(hairObj.OrNull()?.GetComponentInChildren<ActorRender>(includeInactive: true));
    }

    private static SkinType TypeOf(string rendererName)
    {
        if (rendererName.EndsWith("Hair", StringComparison.Ordinal))
            return SkinType.Hair;
        return rendererName.EndsWith("Face", StringComparison.Ordinal) ? SkinType.Face : SkinType.Body;
    }

    private SkinnedMeshRenderer? SkinOf(SkinType type) => Skins.GetValueOrDefault(type);

    private Dictionary<SkinType, SkinnedMeshRenderer> FindSkins()
    {
        var skins = new Dictionary<SkinType, SkinnedMeshRenderer>();
        foreach (var skin in GetComponentsInChildren<SkinnedMeshRenderer>(includeInactive: true))
            skins.TryAdd(TypeOf(skin.Name), skin);
        return skins;
    }

    /// <summary>Has a renderer follow this model's bones of the same names.</summary>
    private void BindBones(SkinnedMeshRenderer renderer, Transform?[] originals)
    {
        var bones = new Transform?[Math.Max(originals.Length, MinBoneCount)];
        for (var i = 0; i < originals.Length; i++)
            bones[i] = originals[i] != null ? FindBone(originals[i]!.Name) : null;
        renderer.Bones = bones;
    }

    private Transform? FindBone(string name)
    {
        // Another model of this name may have had the bone elsewhere.
        boneDic ??= TryGetInitialBoneDic(Skeletons.ModelName(this), Transform);
        return (boneDic.TryGetValue(name, out var path) ? Transform.Find(path) : null).OrNull() ?? Transform.FindByName(name);
    }
}
