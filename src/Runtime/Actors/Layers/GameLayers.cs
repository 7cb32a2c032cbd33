/// <summary>The indices of the named layers that the game relies on, each looked up once.</summary>
[ScriptType]
public static class GameLayers
{
    /// <summary>
    /// Returns the constant 0 without a lookup, so unlike the properties below it doesn't depend on
    /// what Layers.IndexOf finds.
    /// </summary>
    [ScriptMember] public static int Default => 0;

    /// <summary>
    /// The initialiser runs during the type's static initialisation and the getter then returns the
    /// stored number, so a later change of layer names wouldn't show here. The number is an index;
    /// a mask needs a shift, as in 1 &lt;&lt; Walkable.
    /// </summary>
    [ScriptMember] public static int Walkable { get; } = Layers.IndexOf("Walkable");

    [ScriptMember] public static int Clickable { get; } = Layers.IndexOf("Clickable");

    [ScriptMember] public static int MainRole { get; } = Layers.IndexOf("MainRole");

    [ScriptMember] public static int Role { get; } = Layers.IndexOf("Role");

    [ScriptMember] public static int AreaAtmosphere { get; } = Layers.IndexOf("AreaAtmosphere");

    /// <summary>
    /// A layer index, not to be mixed with GroundType.Water, which is the value 4 of a grid cell.
    /// </summary>
    [ScriptMember] public static int Water { get; } = Layers.IndexOf("Water");

    [ScriptMember] public static int WaterSurface { get; } = Layers.IndexOf("WaterSurface");

    [ScriptMember] public static int BigBuilding { get; } = Layers.IndexOf("BigBuilding");

    [ScriptMember] public static int SmallBuilding { get; } = Layers.IndexOf("SmallBuilding");

    [ScriptMember] public static int UI3D { get; } = Layers.IndexOf("UI3D");

    [ScriptMember] public static int UI3DEffect { get; } = Layers.IndexOf("UI3DEffect");

    [ScriptMember] public static int UIEffect1 { get; } = Layers.IndexOf("UIEffect1");

    [ScriptMember] public static int UI3DTerrain { get; } = Layers.IndexOf("UI3DTerrain");

    [ScriptMember] public static int UIScene { get; } = Layers.IndexOf("UIScene");

    [ScriptMember] public static int ImportantCulling2 { get; } = Layers.IndexOf("ImportantCulling2");

    [ScriptMember] public static int ReceiveShadow { get; } = Layers.IndexOf("ReceiveShadow");

    [ScriptMember] public static int CastShadow { get; } = Layers.IndexOf("CastShadow");

    [ScriptMember] public static int Invisible { get; } = Layers.IndexOf("Invisible");

    [ScriptMember] public static int TerrainEdit { get; } = Layers.IndexOf("TerrainEdit");

    /// <summary>
    /// Separate from GroundType.Road, which is 5, and from NavMeshLayer.road, which looks up the
    /// same name among the navigation areas.
    /// </summary>
    [ScriptMember] public static int Road { get; } = Layers.IndexOf("Road");

    /// <summary>
    /// The index of the layer with this name; it doesn't hold a GroundType or NavMeshAreaType
    /// value.
    /// </summary>
    [ScriptMember] public static int AreaType { get; } = Layers.IndexOf("AreaType");
}
