namespace Engine;

/// <summary>Replaces the depth part of every pass's render state in a list of draws.</summary>
public readonly record struct DepthOverride(bool Write, int Test)
{
    /// <summary>For colour passes over depth that was drawn before.</summary>
    public static DepthOverride Equal => new(false, 3);
}
