using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Brennik;
using SrpEngine;

namespace Game;

/// <summary>A point of a prefab at which the scripts load an effect; they hear when it is enabled, disabled and destroyed.</summary>
[ScriptType("Game.GameObjectAttach")]
public class GameObjectAttach : IGameObjectAttach
{
    public const int NoQualityOverride = -1;

    /// <summary>The real time in seconds between enabling and the report to the scripts.</summary>
    [ScriptMember] public float delayTime;

    // How the scripts are to load the effect.
    [ScriptMember] public bool IsSyncLayer = true;
    [ScriptMember] public int LoadPriority;
    [ScriptMember] public bool IsASyncLoad = true;

    /// <summary>Whether the loaded effect shows in reflections.</summary>
    [ScriptMember] public bool IsShouReflect;

    private readonly OverrideSet reflected = new();
    private bool isDisableEffect;
    private int effectOverrideQualityLevel = NoQualityOverride;

    /// <summary>Numbers the delayed reports, so that only the latest is made.</summary>
    private int latestReport;

    private QZPostEffectHelper? _postEffectHelper;

    [Saved("asset"), ScriptMember]
    public AssetID Asset { get; set; } = AssetID.Empty;

    [ScriptMember, AllowNull]
    public string BundleName
    {
        get => Asset.BundleName;
        set => Asset = new AssetID(value, AssetName);
    }

    [ScriptMember, AllowNull]
    public string AssetName
    {
        get => Asset.AssetName;
        set => Asset = new AssetID(BundleName, value);
    }

    /// <summary>The post effects on whatever is loaded at the point. They may be set before it has arrived.</summary>
    [ScriptMember]
    public QZPostEffectHelper postEffectHelper =>
        _postEffectHelper = _postEffectHelper.OrNull() ?? QZPostEffectHelper.Get(GameObject, isApplyChildren: true);

    /// <summary>Scripts call this with the effect that they have loaded and placed below this object.</summary>
    [ScriptMember]
    public void OnLoadComplete(GameObject? effect)
    {
        // Pins the effect to the level that was asked for, or has it follow the current one.
        if (effect.OrNull()?.GetComponent<QualityControlActive>() is { } quality)
            QualityControlActive.OverrideLevelState.Drive(quality, effectOverrideQualityLevel);
        reflected.Clear();
        if (IsShouReflect)
        {
            const uint layer = (uint)RenderingLayerMask.Reflection;
            foreach (var renderer in GetComponentsInChildren<Renderer>())
                reflected.Set(Renderer.LayersState, renderer, new RenderingLayers(layer, layer));
        }
        _postEffectHelper.OrNull()?.RefreshPostEffect();
    }

    /// <summary>Has the scripts drop the effect, or load it again, while the point itself stays enabled.</summary>
    [ScriptMember]
    public void SetIsDisableEffect(bool isDisableEffect)
    {
        this.isDisableEffect = isDisableEffect;
        if (isDisableEffect)
            OnDisable();
        else
            UpdateAttachObj();
    }

    [ScriptMember]
    public void SetIsSceneOptimize(bool isDisableEffect, int effectOverrideQualityLevel)
    {
        this.effectOverrideQualityLevel = effectOverrideQualityLevel;
        SetIsDisableEffect(isDisableEffect);
    }

    [ScriptMember]
    public bool IsSceneOptimize() => isDisableEffect;

    [ScriptMember]
    public void SetIsHdTexture(bool isHdTexture) => HelperFor(isHdTexture).OrNull()?.SetIsHdTexture(isHdTexture);

    [ScriptMember]
    public void SetIsGrey(bool isGrey) => HelperFor(isGrey).OrNull()?.SetIsGray(isGrey);

    /// <summary>Switches the frozen look, a coloured rim light.</summary>
    [ScriptMember]
    public void SetIsBingDong(bool isBinDongColor, Color color, float rimIntensity, float rimFresnel) =>
        HelperFor(isBinDongColor).OrNull()?.SetIsBingDong(isBinDongColor, color, rimIntensity, rimFresnel);

    [ScriptMember]
    public void SetIsMultiColor(bool isMultiColor, Color color) => HelperFor(isMultiColor).OrNull()?.SetIsMultiColor(isMultiColor, color);

    [ScriptMember]
    public void SetIsSpecialGray(bool isEnable, Vector4 postEffectParam) => HelperFor(isEnable).OrNull()?.SetIsSpecialGray(isEnable, postEffectParam);

    [ScriptMember]
    public void ClearAllPostEffect() => _postEffectHelper.OrNull()?.ClearAllPostEffect();

    protected override void OnEnable() => UpdateAttachObj();

    protected override void OnDisable()
    {
        reflected.Clear();
        EventDispatcher.Instance.OrNull()?.OnGameObjAttachDisable(this);
    }

    protected override void OnDestroy() => EventDispatcher.Instance.OrNull()?.OnGameObjAttachDestroyed(this);

    private void UpdateAttachObj()
    {
        if (isDisableEffect)
            return;
        var report = ++latestReport;
        Scheduler.Delay(() => ReportEnabled(report), delayTime, this);
    }

    private void ReportEnabled(int report)
    {
        if (report == latestReport && IsActiveAndEnabled && !isDisableEffect)
            EventDispatcher.Instance.OrNull()?.OnGameObjAttachEnable(this);
    }

    /// <summary>Switching an effect off is no reason to add the helper.</summary>
    private QZPostEffectHelper? HelperFor(bool isOn) => isOn ? postEffectHelper : _postEffectHelper;
}
