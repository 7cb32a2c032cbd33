namespace Packer;

/// <summary>The content of a ".visibility" file: which scene is baked, and how. Screen sizes are fractions of the viewport's height.</summary>
internal sealed class VisibilitySettings
{
    /// <summary>The name of the scene file.</summary>
    public required string Scene { get; init; }

    /// <summary>The reduced meshes, from fine to coarse.</summary>
    public Level[] Levels { get; init; } = [new(0.25f, 0.3f), new(0.1f, 0.1f)];

    /// <summary>The screen size below which models are hidden and animated objects parked.</summary>
    public float CullScreenSize { get; init; } = 0.01f;

    /// <summary>Metres by which animated objects and effects reach beyond where they stand.</summary>
    public float Reach { get; init; } = 3f;

    /// <summary>The side of a visibility cell in metres.</summary>
    public float CellSize { get; init; } = 4f;

    /// <summary>The spaces that are filled with cells.</summary>
    public Area[] Areas { get; init; } = [];

    /// <exception cref="PackException">The file can't be read.</exception>
    public static VisibilitySettings Load(SourceFile file)
    {
        var settings = PackSettings.Read<VisibilitySettings>(file.FullPath);
        if (settings is not { Scene: not null, Levels: not null, Areas: not null, CellSize: > 0f, Reach: >= 0f })
            throw new PackException($"{file.FullPath}: it needs a scene, a cell size above 0 and a reach of 0 or more");
        if (!settings.Levels.All(level => level is { ScreenSize: > 0f, Triangles: > 0f and <= 1f, Error: >= 0f })
            || settings.Levels.Zip(settings.Levels.Skip(1)).Any(pair => pair.Second.ScreenSize >= pair.First.ScreenSize))
            throw new PackException($"{file.FullPath}: each level needs a screen size below that of the level before, and a fraction of the triangles above 0 and up to 1");
        if (!settings.Areas.All(area => area is { Min.Length: 3, Max.Length: 3 } && area.Min.Zip(area.Max).All(pair => pair.First < pair.Second)))
            throw new PackException($"{file.FullPath}: each area needs a \"min\" and a larger \"max\" of three numbers");
        return settings;
    }

    /// <param name="ScreenSize">The level is used below this.</param>
    /// <param name="Triangles">The fraction of the triangles to aim for.</param>
    /// <param name="Error">How far the surface may move for that, as a fraction of the mesh's size.</param>
    internal sealed record Level(float ScreenSize, float Triangles, float Error = 0.03f);

    internal sealed record Area(float[] Min, float[] Max, bool PlanarHighQuality = true);
}
