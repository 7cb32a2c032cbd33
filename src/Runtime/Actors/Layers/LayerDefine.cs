namespace EditorSupport;

/// <summary>Layer indices for authoring tools.</summary>
public static class LayerDefine
{
    public static readonly int Walkable = Layers.IndexOf("Walkable");
}
