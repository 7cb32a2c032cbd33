namespace Engine;

/// <summary>A reference-counted cache of material variants that differ only in stencil state. They follow changes of their base.</summary>
public static class StencilMaterials
{
    private static readonly int ReferenceId = Shader.Id("_Stencil");
    private static readonly int ComparisonId = Shader.Id("_StencilComp");
    private static readonly int OperationId = Shader.Id("_StencilOp");
    private static readonly int ReadMaskId = Shader.Id("_StencilReadMask");
    private static readonly int WriteMaskId = Shader.Id("_StencilWriteMask");
    private static readonly int ColorMaskId = Shader.Id("_ColorMask");

    private static readonly Dictionary<Key, Entry> Shared = [];
    private static readonly Dictionary<Material, Entry> ByMaterial = [];

    private readonly record struct Key(
        Material Base, int Reference, StencilOperation Operation, Comparison Comparison, int ColorMask, int ReadMask, int WriteMask);

    private sealed class Entry(Key key, Material material)
    {
        public Key Key { get; } = key;

        public Material Material { get; } = material;

        public int Users { get; set; }
    }

    /// <summary>Acquires a stencil variant of a material; release it with <see cref="Release"/>.</summary>
    /// <param name="material">The base material. A cached variant with the same stencil state is returned as it is.</param>
    /// <param name="reference">Compared with the stencil and, when replacing, written.</param>
    /// <param name="operation">What happens to the stencil.</param>
    /// <param name="comparison">When the draw passes.</param>
    /// <param name="colorMask">15 draws all channels, 0 none.</param>
    /// <param name="readMask">The bits that are compared.</param>
    /// <param name="writeMask">The bits that are written.</param>
    public static Material Take(
        Material material, int reference, StencilOperation operation, Comparison comparison, int colorMask = 15, int readMask = 255, int writeMask = 255)
    {
        var key = new Key(material, reference, operation, comparison, colorMask, readMask, writeMask);
        if (!ByMaterial.TryGetValue(material, out var entry) || entry.Key != key with { Base = entry.Key.Base })
        {
            if (!Shared.TryGetValue(key, out entry))
                entry = Create(key);
        }
        entry.Users++;
        return entry.Material;
    }

    public static void Release(Material? material)
    {
        if (ReferenceEquals(material, null) || !ByMaterial.TryGetValue(material, out var entry) || --entry.Users > 0)
            return;
        Shared.Remove(entry.Key);
        ByMaterial.Remove(material);
        EngineObject.DestroyNow(material);
    }

    private static Entry Create(Key key)
    {
        var material = Material.DerivedFrom(key.Base);
        material.HideFlags = HideFlags.DontUnload;
        material.SetInt(ReferenceId, key.Reference);
        material.SetInt(OperationId, (int)key.Operation);
        material.SetInt(ComparisonId, (int)key.Comparison);
        material.SetInt(ColorMaskId, key.ColorMask);
        material.SetInt(ReadMaskId, key.ReadMask);
        material.SetInt(WriteMaskId, key.WriteMask);
        var entry = new Entry(key, material);
        Shared[key] = entry;
        ByMaterial[material] = entry;
        return entry;
    }
}
