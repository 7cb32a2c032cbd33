namespace Brennik;

using QualityListener = CallbackChain<Action>.Link;

// The process-wide current level, its listeners, and the switches that scripts reach without holding the asset.
public sealed partial class QualityConfig
{
    private const int LevelAfterGameStop = 2;

    private static readonly PerGame<QualityConfig?> instance = new(static () => null, DestroyNow);
    private static readonly PerGame<CallbackChain<Action>> onQualityChanged = new(static () => new CallbackChain<Action>());

    /// <summary>The player's choice holds for the next game too.</summary>
    [OutlivesRestart] private static int qualityLevel;

    /// <summary>The asset in use.</summary>
    [ScriptMember] public static QualityConfig? Instance { get => instance.Value; private set => instance.Value = value; }

    /// <summary>The current level; 0 is the highest. Changing it applies the level and calls the listeners.</summary>
    [ScriptMember]
    public static int QualityLevel
    {
        get => qualityLevel;
        set
        {
            if (qualityLevel == value)
                return;
            qualityLevel = value;
            Instance.OrNull()?.ApplyLevel();
            NotifyListeners();
        }
    }

    [ScriptMember] public static int GetMaxQualityLevel() => 0;

    /// <summary>Falls back to a modest level without applying it, and removes every listener.</summary>
    [ScriptMember]
    public static void OnGameStop()
    {
        qualityLevel = LevelAfterGameStop;
        onQualityChanged.Value.Clear();
    }

    /// <summary>Unloads the asset in use.</summary>
    [ScriptMember] public static void ClearInstance() => DestroyNow(Instance);

    [ScriptMember]
    public static QualityListener ListenQualityChanged(Action callback, Lifetime? lifetime = null) => onQualityChanged.Value.Add(callback, lifetime ?? Lifetime.Game);

    [ScriptMember]
    public static void UnlistenQualtiy(QualityListener? listener)
    {
        if (listener is not null)
            onQualityChanged.Value.Remove(listener);
    }

    [ScriptMember] public static void SetEnableShadow(bool enable) => Instance.OrNull()?.EnableShadow(enable);

    [ScriptMember] public static void SetEnableScreenShadow(bool enable) => Instance.OrNull()?.EnableScreenShadow(enable);

    /// <summary>Has no effect: shadow quality belongs to each level's pipeline asset. Existing scripts still call it.</summary>
    [ScriptMember]
    public static void SetOverrideShadowQuality(int level, int shadowQuality)
    {
    }

    [ScriptMember]
    public static void SetIsUseGPUTerrain(bool useGpu)
    {
        Log.Error("SetIsUseGPUTerrain  " + useGpu);
        Instance.OrNull()?.SetGPUTerrain(useGpu);
    }

    /// <summary>Whether a per-level table is on at a level; levels that it doesn't list are off.</summary>
    internal static bool IsOnAt(bool[]? enabledLevels, int level) => enabledLevels is not null && (uint)level < enabledLevels.Length && enabledLevels[level];

    private static void NotifyListeners()
    {
        List<Action> snapshot = [];
        foreach (var listener in onQualityChanged.Value)
            snapshot.Add(listener.Callback);
        foreach (var callback in snapshot)
            callback.Raise();
    }
}
