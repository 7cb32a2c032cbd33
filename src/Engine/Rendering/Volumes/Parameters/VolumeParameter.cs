namespace Engine;

/// <summary>A setting of a <see cref="VolumeComponent"/>, which takes part in blending only while it is overridden.</summary>
public abstract class VolumeParameter
{
    [Saved("override")]
    public bool IsOverridden { get; set; }

    /// <summary>Takes value and override flag from a parameter of the same class.</summary>
    internal abstract void CopyFrom(VolumeParameter source);

    /// <summary>Moves the value towards that of a parameter of the same class, and marks it as overridden.</summary>
    internal abstract void BlendTowards(VolumeParameter target, float weight);

    internal VolumeParameter Clone() => (VolumeParameter)MemberwiseClone();
}

/// <summary>A volume parameter of any type. It switches instead of blending, which suits enumerations, flags and assets.</summary>
public class VolumeParameter<T> : VolumeParameter
{
    private T value;

    public VolumeParameter(T value, bool isOverridden = false)
    {
        this.value = value;
        IsOverridden = isOverridden;
    }

    [Saved("value")]
    public T Value
    {
        get => value;
        set => this.value = Limit(value);
    }

    /// <summary>Sets the value and the override flag.</summary>
    public void Override(T newValue)
    {
        Value = newValue;
        IsOverridden = true;
    }

    internal sealed override void CopyFrom(VolumeParameter source)
    {
        value = ((VolumeParameter<T>)source).value;
        IsOverridden = source.IsOverridden;
    }

    internal sealed override void BlendTowards(VolumeParameter target, float weight)
    {
        var targetValue = ((VolumeParameter<T>)target).value;
        Override(weight >= 1f ? targetValue : Interpolate(value, targetValue, weight));
    }

    /// <summary>Brings a written value into the parameter's range.</summary>
    protected virtual T Limit(T candidate) => candidate;

    /// <summary>Blends two values for a weight above 0 and below 1.</summary>
    protected virtual T Interpolate(T start, T target, float weight) => target;
}
