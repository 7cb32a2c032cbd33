namespace Engine;

/// <summary>The volume that particles start in, and the direction they start with.</summary>
[ScriptType("Engine.EmitterShapeType")]
public enum EmitterShapeType
{
    /// <summary>From a disc, upwards, fanning out by the angle.</summary>
    Cone = 0,

    /// <summary>From a ball, outwards.</summary>
    Sphere = 1,

    /// <summary>From the upper half of a ball, outwards.</summary>
    Hemisphere = 2,

    /// <summary>From a horizontal disc, outwards.</summary>
    Circle = 3,

    /// <summary>From a box, upwards.</summary>
    Box = 4,
}
