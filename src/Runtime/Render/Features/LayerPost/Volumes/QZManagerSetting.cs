namespace QZPostProcessing;

/// <summary>The registry of enabled volumes, which it blends into a layer's settings.</summary>
public sealed class QZManagerSetting(QZPostProcessManager qZPostProcessManager)
{
    private readonly List<QZPostProcessVolume> m_Volumes = [];
    private readonly List<QZPostProcessVolume> m_SortedVolumes = [];

    /// <summary>An insertion sort by ascending priority, which keeps the order of equal ones.</summary>
    public static void SortByPriority(List<QZPostProcessVolume> volumes)
    {
        for (var i = 1; i < volumes.Count; i++)
        {
            for (var j = i; j > 0 && volumes[j - 1].priority > volumes[j].priority; j--)
                (volumes[j - 1], volumes[j]) = (volumes[j], volumes[j - 1]);
        }
    }

    public void Register(QZPostProcessVolume volume) => m_Volumes.Add(volume);

    public void Unregister(QZPostProcessVolume volume)
    {
        m_Volumes.Remove(volume);
        m_SortedVolumes.Clear();
    }

    /// <summary>
    /// The volumes on the layers of a mask, by ascending priority; the list is valid until the next call. It is built anew each time,
    /// because layers and priorities change without notice and a scene has only a few volumes.
    /// </summary>
    public List<QZPostProcessVolume> GrabVolumes(uint mask)
    {
        m_SortedVolumes.Clear();
        foreach (var volume in m_Volumes)
        {
            if ((mask >> volume.GameObject.Layer & 1) != 0)
                m_SortedVolumes.Add(volume);
        }
        SortByPriority(m_SortedVolumes);
        return m_SortedVolumes;
    }

    /// <summary>Resets all of a layer's settings to their defaults.</summary>
    public void ReplaceData(QZPostProcessLayer layer)
    {
        foreach (var defaults in qZPostProcessManager.GetBaseSettings())
        {
            var targets = layer.GetBundle(defaults.GetType()).settings.parameters;
            for (var i = 0; i < targets.Count; i++)
                targets[i].SetValue(defaults.parameters[i]);
        }
    }

    public void UpdateSettings(QZPostProcessLayer layer)
    {
        ReplaceData(layer);
        foreach (var volume in GrabVolumes(layer.volumeLayer))
        {
            var profile = volume.profileRef;
            if (volume.isGlobal && volume.weight > 0f && profile != null)
                layer.GetQZLayerRenderEffect().OverrideSettings(profile.settings, Maths.Clamp01(volume.weight));
        }
    }
}
