using SrpEngine;

namespace Brennik;

/// <summary>Clears the game state of every subsystem. A restart and the tests both reset through this class.</summary>
public static class GameReset
{
    /// <summary>
    /// The resets, in the order in which they run. A subsystem adds one line here. Each must be safe to call twice and before its
    /// subsystem was ever used. Render modules need no line: <see cref="SRPEngine.DisposeEngine"/> disposes them.
    /// </summary>
    private static readonly Action[] Steps =
    [
        Tweens.StopAll,
        static () => OverrideOrderGroupMgr.Instance.OnGameStop(),
        static () => MaterialMgr.Instance.OnGameStop(),
        static () => CameraCullObjMgr.Instance.OnGameStop(),
        static () => FontTextureReBuild.Instance.OnGameStop(),
        EffectOrderGroup.OnGameStop,
        GPUInstancingOrderGroup.OnGameStop,
        RichTextGroup.ClearPool,
        RichTextGroup2.ClearPool,
        static () => CameraDepthMgr.Instance.OnGameStop(),
        DownloadBufferMgr.OnGameStop,

        // Further subsystems go here, while the assets that they hold are still loaded.
        MoveableObject.OnGameStop,
        NavMeshFindWay.OnGameStop,
        ActiveMonitor.OnGameStop,
        AudioManager.OnGameStop,
        ChangeSkin.OnGameStop,
        static () => FootprintManager.Instance.OnGameStop(),
        EmojiTextSpace.EmojiTextUtil.OnGameStop,
        FloatTween.OnGameStop,
        static () => IosAuditMgr.BindMsgCallback(null),
        SrpEngine.Analyze.LuaMemProflier.OnGameStop,
        LuaMonitor.OnGameStop,
        SrpEngine.Analyze.RendererProfilerMgr.OnGameStop,
        static () => RuntimeGUIMgr.Instance.OnGameStop(),
        QualityConfig.Reset,
        QualitySettings.Reset,
        QZPostProcessing.QZRuntimeUtilities.OnGameStop,
        static () => RendererMaterialCache.Instance.OnGameStop(),
        SafeAreaAdpater.OnGameStop,
        Game.SceneAdditive.OnGameStop,
        Overridable.ClearAll,
        Shader.ClearGlobals,
        SceneEnvironment.Reset,
        static () => Time.Scale = 1f,
        static () => Time.PhysicsStep = Time.DefaultPhysicsStep,
        SceneRenderers.OnGameStop,
        SceneOptimizeMgr.OnGameStop,
        FeaturesQuality.OnGameStop,
        static () => SrpEngine.VolumLightSys.Instance.Init(null),
        static () => SrpEngine.SrpFeatures.VolumLightSys.Instance.Init(null),
        SrpEngine.WebGL.ShaderWarmup.Clear,
        static () => SimpleShadowManager.Instance.OnGameStop(),
        static () => TextureCombiner.Instance.OnGameStop(),
        SrpEngine.Taa.Utils.Reset,
        Volumes.Reset,

        static () => Scheduler.Instance.StopAllRoutines(),
        AssetManager.OnGameStop,
        ReferenceDict.OnGameStop,
        static () => Bundle.CloseAll(destroyObjects: true),
    ];

    /// <summary>Raised after every reset, for what the program itself does for a game.</summary>
    public static event Action? Finished;

    /// <summary>Runs every step; one that throws is logged and the others still run.</summary>
    /// <param name="stopScripts">Stops the running scripts. If it is null, play never started and the render engine keeps running.</param>
    public static void Run(Action? stopScripts)
    {
        Guard.Run(SRPEngine.UnloadAllAssets);
        if (stopScripts is not null)
        {
            Guard.Run(stopScripts);
            if (SRPEngine.IsEngineRunning)
                Guard.Run(SRPEngine.DisposeEngine);
        }
        foreach (var step in Steps)
            Guard.Run(step);
        Finished.Raise();
    }
}
