namespace Engine;

/// <summary>Tracks the enabled volumes and blends them into the stack from which post-processing reads its settings.</summary>
public static class Volumes
{
    private static readonly List<Volume> Enabled = [];

    public static VolumeStack Stack { get; } = new();

    /// <summary>Rises whenever a volume's profile is replaced, so that what was baked from the stack can be rebuilt.</summary>
    public static int ProfileVersion { get; private set; }

    /// <summary>Resets the stack and blends in the volumes on the layers of the mask, in the order in which they were enabled.</summary>
    /// <param name="viewer">The camera's transform. Its own volumes come last, so they win over those of other cameras on its layer.</param>
    /// <param name="layerMask">One bit for each layer.</param>
    public static void Update(Transform viewer, uint layerMask)
    {
        Stack.ResetToDefaults();
        foreach (var volume in Enabled)
        {
            if (volume.Transform != viewer)
                Blend(volume, layerMask);
        }

        foreach (var volume in Enabled)
        {
            if (volume.Transform == viewer)
                Blend(volume, layerMask);
        }
    }

    /// <summary>Drops the blended values, and with them the stack's references to textures.</summary>
    public static void Reset() => Stack.ResetToDefaults();

    internal static void Register(Volume volume) => Enabled.Add(volume);

    internal static void Unregister(Volume volume) => Enabled.Remove(volume);

    internal static void NotifyProfileReplaced() => ProfileVersion++;

    private static void Blend(Volume volume, uint layerMask)
    {
        var profile = volume.EffectiveProfile;
        if (profile != null && volume.Weight > 0f && (layerMask >> volume.GameObject.Layer & 1) != 0)
            Stack.Blend(profile, volume.Weight);
    }
}
