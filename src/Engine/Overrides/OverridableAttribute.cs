namespace Engine;

/// <summary>
/// Lets features override a partial property, whose body the build writes: for "Color" they override "ColorState", an
/// <see cref="Overridable{TTarget,TValue}"/>. A property that isn't partial has both written by hand, and only tells scripts to note what they read.
/// </summary>
/// <param name="onChanged">The name of a method without parameters that is called when the property shows another value.</param>
[AttributeUsage(AttributeTargets.Property)]
public sealed class OverridableAttribute(string? onChanged = null) : Attribute
{
    /// <inheritdoc cref="OverridableAttribute(string)"/>
    public string? OnChanged => onChanged;

    /// <summary>The name of the state that is overridden, if it isn't the property's own with "State".</summary>
    public string? State { get; init; }
}
