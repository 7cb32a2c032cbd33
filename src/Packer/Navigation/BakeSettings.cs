namespace Packer;

/// <summary>The content of a ".navmesh" or ".groundgrid" file: which scene is baked, and for whom.</summary>
internal class BakeSettings
{
    /// <summary>The name of the scene file.</summary>
    public required string Scene { get; init; }

    /// <summary>Metres that paths keep from edges, obstacles and water.</summary>
    public float AgentRadius { get; init; } = 0.35f;

    /// <summary>The steepest surface that is walked on, in degrees.</summary>
    public float MaxSlope { get; init; } = 45f;

    /// <exception cref="PackException">The file can't be read.</exception>
    public static T Load<T>(SourceFile file) where T : BakeSettings
    {
        var settings = PackSettings.Read<T>(file.FullPath);
        return settings is { Scene: not null, AgentRadius: >= 0f, MaxSlope: >= 0f and < 90f }
            ? settings
            : throw new PackException($"{file.FullPath}: it needs a scene, an agent radius of 0 or more and a slope below 90 degrees");
    }
}
