namespace Engine;

/// <summary>The result of blending volumes: one component for each class, which stays the same object from update to update.</summary>
public sealed class VolumeStack
{
    private readonly Dictionary<Type, (VolumeComponent Blended, VolumeComponent Defaults)> components = [];

    /// <summary>The blended settings of a class; its defaults where no volume overrides them.</summary>
    public T Get<T>() where T : VolumeComponent, new() => (T)Get(typeof(T));

    internal void ResetToDefaults()
    {
        foreach (var (blended, defaults) in components.Values)
        {
            for (var i = 0; i < blended.ParameterCount; i++)
                blended.GetParameter(i).CopyFrom(defaults.GetParameter(i));
        }
    }

    internal void Blend(VolumeProfile profile, float weight)
    {
        for (var index = 0; index < profile.Components.Count; index++)
        {
            var component = profile.Components[index];
            if (!component.Active)
                continue;
            var blended = Get(component.GetType());
            for (var i = 0; i < component.ParameterCount; i++)
            {
                if (component.GetParameter(i) is { IsOverridden: true } parameter)
                    blended.GetParameter(i).BlendTowards(parameter, weight);
            }
        }
    }

    private static VolumeComponent Create(Type type) => (VolumeComponent)Activator.CreateInstance(type)!;

    private VolumeComponent Get(Type type)
    {
        if (!components.TryGetValue(type, out var entry))
            components[type] = entry = (Create(type), Create(type));
        return entry.Blended;
    }
}
