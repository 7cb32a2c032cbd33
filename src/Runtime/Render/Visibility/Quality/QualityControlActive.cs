namespace Brennik;

/// <summary>Switches scene objects and behaviours on or off by the quality level, or by a level that it is pinned to.</summary>
[ScriptType]
public sealed class QualityControlActive : Behaviour
{
    /// <summary>The level that the objects are pinned to; a negative one follows the current level.</summary>
    internal static readonly Overridable<QualityControlActive, int> OverrideLevelState =
        new(static control => control.overrideLevel, static (control, level) => control.Pin(level));

    private const int NoOverride = -1;

    public ControlItem[] controls = [];

    /// <summary>An artist's note to the scripts; nothing else reads it.</summary>
    [ScriptMember] public bool isBestFlagByArt;

    private int overrideLevel = NoOverride;

    /// <summary>Pins the objects to a level; a negative one follows the current level again.</summary>
    [ScriptMember]
    public void SetOverrideLevel(int level) => OverrideLevelState.Write(this, level);

    [ScriptMember] public void ResetOverrideLevel() => SetOverrideLevel(NoOverride);

    protected override void OnCreate()
    {
        QualityConfig.ListenQualityChanged(OnQualityChanged, this);
        OnQualityChanged();
    }

    /// <summary>The next use follows the current level again.</summary>
    protected override void OnFreed()
    {
        if (overrideLevel >= 0 && !IsTearingDown)
            ResetOverrideLevel();
    }

    private void Pin(int level)
    {
        overrideLevel = level;
        Apply(level < 0 ? QualityConfig.QualityLevel : level);
    }

    private void OnQualityChanged()
    {
        if (overrideLevel < 0)
            Apply(QualityConfig.QualityLevel);
    }

    private void Apply(int level)
    {
        foreach (var control in controls)
        {
            var isOn = QualityConfig.IsOnAt(control.EnabledLevels, level);
            switch (control.Target.OrNull())
            {
                case Behaviour behaviour:
                    behaviour.Enabled = isOn;
                    break;
                case GameObject gameObject:
                    gameObject.SetActive(isOn);
                    break;
            }
        }
    }
}
