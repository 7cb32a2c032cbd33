using QZPostProcessing;

[assembly: ScriptForeignType(typeof(List<QZPostProcessEffectSettings>), "Std.Collections.List_QZPostProcessEffectSettings", "New", "Add", "Remove", "Clear", "Contains")]

namespace QZPostProcessing;

/// <summary>An asset that lists the effect settings which a volume applies.</summary>
[ScriptType("QZPostProcessing.QZPostProcessProfile", HasNew = true)]
public sealed class QZPostProcessProfile : DataAsset
{
    private const int FirstLevelWithoutGrading = 1;
    private const int FirstLevelWithoutBloom = 2;

    [ScriptMember] public List<QZPostProcessEffectSettings> settings = [];

    /// <summary>Kept for scripts.</summary>
    [NotSaved, ScriptMember] public bool isDirty = true;

    /// <summary>True if there are settings of exactly this class.</summary>
    [ScriptMember] public bool HasSettings(Type type) => settings.Exists(entry => entry != null && entry.GetType() == type);

    /// <summary>The first settings of this class or a derived one, or null.</summary>
    public T? GetSetting<T>() where T : QZPostProcessEffectSettings => (T?)settings.Find(static entry => entry is T);

    [ScriptMember] public QZWave? GetWaveSetting() => GetSetting<QZWave>();

    [ScriptMember] public QZDepthOfField? GetDepthOfField() => GetSetting<QZDepthOfField>();

    [ScriptMember] public QZBloom? GetQZBloom() => GetSetting<QZBloom>();

    [ScriptMember] public QZColorGrading? GetClorGrading() => GetSetting<QZColorGrading>();

    /// <summary>Switches grading and bloom by quality level; 0 is the best.</summary>
    [ScriptMember]
    public void SetQualityChange(int quality)
    {
        GetQZBloom().OrNull()?.active = quality < FirstLevelWithoutBloom;
        GetClorGrading().OrNull()?.active = quality < FirstLevelWithoutGrading;
    }

    protected override void OnEnable() => settings.RemoveAll(static entry => entry == null);
}
