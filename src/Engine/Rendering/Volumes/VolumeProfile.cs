namespace Engine;

/// <summary>An asset with the effect settings that a <see cref="Volume"/> applies.</summary>
public sealed class VolumeProfile : DataAsset
{
    [Saved("components")]
    private List<VolumeComponent> components = [];

    public IReadOnlyList<VolumeComponent> Components => components;

    /// <summary>The first component that is of this class or derives from it, or null.</summary>
    public T? Get<T>() where T : VolumeComponent => components.Find(static component => component is T) as T;

    /// <summary>Adds a component with nothing overridden, or returns the one of this class that the profile already has.</summary>
    public T Add<T>() where T : VolumeComponent, new()
    {
        if (Get<T>() is { } present)
            return present;
        var added = new T();
        components.Add(added);
        return added;
    }

    // Entries whose class is unknown have been reported and loaded as null.
    protected override void OnEnable() => components = components?.FindAll(static component => component is not null) ?? [];
}
