namespace QZPostProcessing;

/// <summary>Records the commands of one effect for one layer.</summary>
public abstract class QZPostProcessEffectRenderer
{
    /// <summary>Set while whatever an effect keeps from earlier frames is invalid.</summary>
    protected bool m_ResetHistory = true;

    /// <summary>Runs once, after the settings were set.</summary>
    public virtual void Init()
    {
    }

    /// <summary>What the effect needs of the camera.</summary>
    public virtual DepthTextureMode GetCameraFlags() => DepthTextureMode.None;

    public virtual void ResetHistory() => m_ResetHistory = true;

    /// <summary>Frees the effect's textures.</summary>
    public virtual void Release() => ResetHistory();

    public abstract void Render(QZPostProcessRenderContext context);

    internal abstract void SetSettings(QZPostProcessEffectSettings value);
}

/// <summary>An effect renderer with the settings of its class.</summary>
public abstract class QZPostProcessEffectRenderer<T> : QZPostProcessEffectRenderer where T : QZPostProcessEffectSettings
{
    public T settings { get; private set; } = null!;

    internal override void SetSettings(QZPostProcessEffectSettings value) => settings = (T)value;
}
