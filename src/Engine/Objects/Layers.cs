namespace Engine;

/// <summary>The names of the 32 layers that objects lie on. A layer's bit in a mask is 1 shifted left by its index.</summary>
[ScriptType("Engine.Layers")]
public static class Layers
{
    // Scenes and culling masks store the indices: new names go at the end.
    private static readonly string[] Names =
    [
        "Default", "TransparentFX", "IgnoreRaycast", "", "Water", "UI", "", "",
        "Walkable", "Clickable", "MainRole", "Role", "AreaAtmosphere", "WaterSurface", "BigBuilding", "SmallBuilding",
        "UI3D", "UI3DEffect", "UIEffect1", "UI3DTerrain", "UIScene", "ImportantCulling2", "ReceiveShadow", "CastShadow",
        "Invisible", "TerrainEdit", "Road", "AreaType",
    ];

    /// <summary>The index of a layer, or -1 if there is no layer of that name.</summary>
    [ScriptMember]
    public static int IndexOf(string? name) => string.IsNullOrEmpty(name) ? -1 : Array.IndexOf(Names, name);

    /// <summary>The name of a layer, or an empty string if it has no name.</summary>
    [ScriptMember]
    public static string NameOf(int layer) => (uint)layer < Names.Length ? Names[layer] : "";
}
