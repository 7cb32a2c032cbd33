using Brennik;

/// <summary>Swaps a renderer's materials for one of several sets.</summary>
[ScriptType]
public sealed class MaterialSwitcher : Behaviour
{
    public Renderer? renderer;
    public MaterialRecord[] materials = [];

    /// <summary>Does nothing if there is no such set.</summary>
    [ScriptMember]
    public void Switch(int index)
    {
        if (renderer == null || index < 0 || index >= materials.Length)
            return;
        var set = materials[index].materials ?? [];
        var owner = renderer.GetComponent<BrennikRenderer>();
        if (owner != null)
            owner.Materials = set;
        else
            renderer.SharedMaterials = set;
    }

    [ScriptMember]
    public void Switch(string name) => Switch(Array.FindIndex(materials, record => record.Name == name));

    /// <summary>A named set of materials.</summary>
    [Saved]
    public struct MaterialRecord
    {
        public Material[]? materials;

        [Saved("name")] public string? Name { get; set; }
    }
}
