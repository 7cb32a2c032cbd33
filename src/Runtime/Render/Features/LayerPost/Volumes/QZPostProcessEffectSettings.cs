namespace QZPostProcessing;

/// <summary>The settings of one effect of the layer post stack. A derived class declares each as a public parameter field.</summary>
[ScriptType("QZPostProcessing.QZPostProcessEffectSettings", HasNew = true)]
public class QZPostProcessEffectSettings : DataAsset
{
    /// <summary>Inactive settings are left out when their volume is blended.</summary>
    [ScriptMember] public bool active = true;

    [ScriptMember] public QZBoolParameter enabled = new() { overrideState = true };

    /// <summary>Settings of one class have their parameters at the same indices.</summary>
    public IReadOnlyList<QZParameterOverride> parameters => field ??= new QZParameterList(this);

    [ScriptMember]
    public void SetAllOverridesTo(bool state, bool excludeEnabled = true)
    {
        foreach (var parameter in parameters)
        {
            if (!excludeEnabled || parameter != enabled)
                parameter.overrideState = state;
        }
    }

    [ScriptMember] public virtual bool IsEnabledAndSupported(QZPostProcessRenderContext? context) => enabled.value;

    protected override void OnEnable()
    {
        foreach (var parameter in parameters)
            parameter.OnEnable();
    }
}
