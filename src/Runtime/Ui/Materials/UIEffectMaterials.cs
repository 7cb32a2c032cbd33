namespace Brennik;

/// <summary>A reference-counted cache with one effect material for each distinct key.</summary>
internal static class UIEffectMaterials
{
    private static readonly Dictionary<UIEffectMaterialKey, MaterialRef> Materials = [];
    private static readonly Dictionary<Material, UIEffectMaterialKey> Lookup = [];

    /// <summary>Takes a reference to the key's material; null if the key has no effect.</summary>
    public static Material? Get(in UIEffectMaterialKey key)
    {
        if (Materials.TryGetValue(key, out var shared))
        {
            shared.RefCount++;
            return shared.Material;
        }
        var material = key.CreateMaterial();
        if (material == null)
            return null;
        Materials.Add(key, new MaterialRef(material));
        Lookup.Add(material, key);
        return material;
    }

    /// <summary>Releases a reference; the last one destroys the material.</summary>
    public static void Free(Material material)
    {
        if (!Lookup.TryGetValue(material, out var key))
        {
            Log.Error("Can not find the material key.");
        }
        else if (!Materials.TryGetValue(key, out var shared))
        {
            Log.Error("Can not find the material reference.");
        }
        else if (--shared.RefCount <= 0)
        {
            EngineObject.Destroy(material);
            Materials.Remove(key);
            Lookup.Remove(material);
        }
    }

    private sealed class MaterialRef(Material material)
    {
        public Material Material { get; } = material;

        public int RefCount { get; set; } = 1;
    }
}
