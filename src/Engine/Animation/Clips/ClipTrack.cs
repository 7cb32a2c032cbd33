namespace Engine;

/// <summary>The keys of one property of one transform, as files store them.</summary>
[Saved]
public sealed class ClipTrack
{
    /// <summary>The path from the animated object to the transform, such as "Hips/Spine"; empty for the object itself.</summary>
    public string Path = "";
    public TransformProperty Property;
    public KeyInterpolation Interpolation;

    /// <summary>The key times in seconds, ascending.</summary>
    public float[] Times = [];

    /// <summary>Three numbers for each value. Rotations are Euler angles in degrees, or quaternions of four numbers.</summary>
    public float[] Values = [];

    internal int ValueCount => Times.Length * (Interpolation == KeyInterpolation.Cubic ? 3 : 1);

    /// <summary>What makes the track unusable, or null.</summary>
    internal string? FindProblem()
    {
        if (Path is null || Times is null || Values is null || Times.Length == 0)
            return "has no keys";
        if (!Enum.IsDefined(Property) || !Enum.IsDefined(Interpolation))
            return "has an unknown property or interpolation";
        var allowsEuler = Interpolation != KeyInterpolation.Cubic;
        var isRotation = Property == TransformProperty.Rotation;
        if (!(isRotation && Values.Length == ValueCount * 4) && !((!isRotation || allowsEuler) && Values.Length == ValueCount * 3))
            return $"has {Values.Length} numbers for {Times.Length} keys";
        if (!Array.TrueForAll(Times, float.IsFinite) || !Array.TrueForAll(Values, float.IsFinite))
            return "has numbers that aren't finite";
        return Times.Zip(Times.Skip(1)).Any(static pair => pair.Second < pair.First) ? "has times that aren't ascending" : null;
    }
}
