namespace Brennik;

/// <summary>A scene object or behaviour, and the quality levels at which it is on.</summary>
[Saved]
public struct ControlItem
{
    public EngineObject? Target;

    /// <summary>One entry for each level; levels beyond the end are off.</summary>
    public bool[]? EnabledLevels;
}
