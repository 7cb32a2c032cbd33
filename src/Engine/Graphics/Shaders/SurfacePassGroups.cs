namespace Engine;

/// <summary>The groups of passes that a surface block generates.</summary>
[Flags]
internal enum SurfacePassGroups
{
    None = 0,
    Color = 1,
    Depth = 2,
    Shadow = 4,
    All = Color | Depth | Shadow,
}
