/*
 * Builds the catalogue of layer effects that the stack works from: which settings classes exist,
 * the attribute of each, and one instance holding its defaults. The single instance is created on
 * the first read of `instance`, and its constructor scans the types. Layers take the keys of
 * `settingsTypes` to make their bundles, and the volume registry copies the defaults into those
 * bundles before it blends.
 */
namespace QZPostProcessing;

/// <summary>Knows the effects of the layer post stack with their default settings, and owns the registry of volumes.</summary>
public sealed class QZPostProcessManager
{
    [OutlivesRestart] private static QZPostProcessManager? s_Instance;

    private readonly List<QZPostProcessEffectSettings> m_BaseSettings = [];
    private readonly QZManagerSetting qZManagerSetting;

    private QZPostProcessManager()
    {
        qZManagerSetting = new QZManagerSetting(this);
        ReloadBaseTypes();
    }

    public static QZPostProcessManager instance => s_Instance ??= new QZPostProcessManager();

    public Dictionary<Type, QZPostProcessAttribute> settingsTypes { get; } = [];

    public QZManagerSetting GetQZManagerSetting() => qZManagerSetting;

    /// <summary>One instance of each effect's settings, with its defaults.</summary>
    public List<QZPostProcessEffectSettings> GetBaseSettings() => m_BaseSettings;

    public void UpdateSettings(QZPostProcessLayer layer, Camera camera) => qZManagerSetting.UpdateSettings(layer);

    /// <summary>
    /// A layer must hold a bundle for each type found here, because ReplaceData looks one up for
    /// every default; bundles made before a new type appeared lack it.
    /// </summary>
    public void ReloadBaseTypes()
    {
        // Without this, a second call would add another set of defaults to the list.
        CleanBaseTypes();
        foreach (var type in QZRuntimeUtilities.GetAllTypesDerivedFrom<QZPostProcessEffectSettings>())
        {
            // With inherit off, a class derived from an effect needs the attribute on itself to
            // count.
            if (type.IsAbstract || !type.IsDefined(typeof(QZPostProcessAttribute), inherit: false))
                continue;
            settingsTypes[type] = type.GetAttribute<QZPostProcessAttribute>();
            var defaults = (QZPostProcessEffectSettings)DataAsset.Create(type);
            defaults.HideFlags = HideFlags.DontUnload;
            defaults.SetAllOverridesTo(true, excludeEnabled: false);
            m_BaseSettings.Add(defaults);
        }
    }

    public void CleanBaseTypes()
    {
        settingsTypes.Clear();
        // The instances are destroyed while the list still refers to them.
        m_BaseSettings.ForEach(QZRuntimeUtilities.Destroy);
        m_BaseSettings.Clear();
    }
}
