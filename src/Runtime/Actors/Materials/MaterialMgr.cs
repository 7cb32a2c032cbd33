using System.Diagnostics.CodeAnalysis;

[assembly: ScriptForeignType(typeof(Brennik.Singleton<Brennik.MaterialMgr>), "Brennik.Singleton_MaterialMgr")]

namespace Brennik;

/// <summary>Gives renderers material instances of their own, and remembers the shared materials so that they can be put back.</summary>
[ScriptType(HasNew = true)]
public sealed class MaterialMgr : Singleton<MaterialMgr>
{
    private readonly Dictionary<Renderer, RendererMaterials> sharedMaterialsDic = [];

    [OutlivesRestart] private HashSet<string> FilterShaderSet { get; set; } = ["Game/RoleOcclusion"];

    [ScriptMember]
    public static bool IsRoleMaterial(Material? material) => ShaderName(material) is "QZSRP/Standard/QZRole_Phong" or "QZSRP/Standard/QZRole_Pbr";

    [ScriptMember]
    public static bool IsEffectMaterial(Material? material) => ShaderName(material) is "QZSRP/Standard/QZEffect";

    [ScriptMember]
    public static bool IsMapMaterial(Material? material) =>
        ShaderName(material) is "QZSRP/Standard/QZMap_Pbr" or "QZSRP/Standard/QZMap_Phong" or "QZSRP/Standard/QZVelt_Pbr";

    /// <summary>The renderer's own material instances, which the first call creates.</summary>
    [ScriptMember]
    public Material[] GetClonedMaterials(Renderer? renderer) => GetInstances(renderer).ToArray();

    /// <summary>Like <see cref="GetClonedMaterials"/> without allocating. Empty slots are null.</summary>
    public ReadOnlySpan<Material> GetInstances(Renderer? renderer)
    {
        if (renderer == null)
            return [];
        if (!sharedMaterialsDic.TryGetValue(renderer, out var materials))
            sharedMaterialsDic[renderer] = materials = new RendererMaterials(renderer);
        return materials.GetInstances();
    }

    [ScriptMember]
    public Material[] GetSharedMaterials(Renderer? renderer)
    {
        if (renderer == null)
            return [];
        return sharedMaterialsDic.TryGetValue(renderer, out var materials) ? [.. materials.Shared] : [.. Renderer.MaterialsState.OwnValue(renderer)];
    }

    /// <summary>Assigns shared materials and destroys the renderer's instances.</summary>
    [ScriptMember]
    public void SetSharedMaterials(Renderer? renderer, Material[] sharedMaterials)
    {
        if (renderer == null)
            return;
        if (sharedMaterialsDic.Remove(renderer, out var materials))
            materials.DestroyInstances(keep: sharedMaterials);
        renderer.SharedMaterials = sharedMaterials;
    }

    /// <summary>Puts the remembered shared materials back, which discards every change made to the instances.</summary>
    [ScriptMember]
    public void ResumeSharedMaterials(Renderer? renderer)
    {
        if (renderer != null && sharedMaterialsDic.TryGetValue(renderer, out var materials))
            SetSharedMaterials(renderer, materials.Shared);
    }

    /// <summary>Resets the keywords and render queues of the instances, but keeps their other values.</summary>
    [ScriptMember]
    public void ResumeMaterialsKeywordsAndRenderQueue(Renderer? renderer)
    {
        if (renderer != null && sharedMaterialsDic.TryGetValue(renderer, out var materials))
            materials.RestoreKeywordsAndQueues();
    }

    /// <summary>Exempts the materials of a shader from post effects, overlays and other changes to whole models.</summary>
    [ScriptMember]
    public void AddShaderFilter([AllowNull] string name) => FilterShaderSet.Add(name ?? "");

    [ScriptMember]
    public void DelShaderFilter([AllowNull] string name) => FilterShaderSet.Remove(name ?? "");

    [ScriptMember]
    public bool IsFilterShader([AllowNull] string name) => FilterShaderSet.Contains(name ?? "");

    /// <summary>True if the material exists and its shader isn't filtered.</summary>
    public bool MayChange(Material? material) => ShaderName(material) is { } name && !IsFilterShader(name);

    // Synchronising instances with edited assets needs an editor. Scripts still call these members.
    [ScriptMember] public bool IsNeedSyncMaterial() => false;

    [ScriptMember] public bool IsArtEdit() => false;

    [ScriptMember]
    public void RegisterSyncMaterials(Renderer? renderer, string[]? excludeKeywords, string[]? excludeProperties)
    {
    }

    [ScriptMember]
    public void UnRegisterSyncMaterials(Renderer? renderer)
    {
    }

    /// <summary>Has nothing to set up: the tables fill as renderers ask for instances.</summary>
    [ScriptMember]
    public void OnGameStartup()
    {
    }

    /// <summary>Forgets one destroyed renderer a frame, and destroys its instances.</summary>
    [ScriptMember]
    public void Update()
    {
        foreach (var (renderer, materials) in sharedMaterialsDic)
        {
            if (renderer != null)
                continue;
            materials.DestroyInstances(keep: []);
            sharedMaterialsDic.Remove(renderer!);
            return;
        }
    }

    /// <summary>Forgets all renderers; a restart does so by itself.</summary>
    [ScriptMember] public void OnGameStop() => sharedMaterialsDic.Clear();

    private static string? ShaderName(Material? material) =>
        material != null && material.Shader != null ? ObjectNameMgr.Instance.GetObjectName(material.Shader) : null;
}
