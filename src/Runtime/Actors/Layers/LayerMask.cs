namespace EditorSupport;

/// <summary>Layer masks for authoring tools.</summary>
public static class LayerMask
{
    public static readonly int Walkable = 1 << LayerDefine.Walkable;
}
