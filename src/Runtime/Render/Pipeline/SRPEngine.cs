using System.Collections;
using Brennik;

namespace SrpEngine;

/// <summary>The host of the render engine: starts and ends its modules and drives them frame by frame.</summary>
[ScriptOpen]
[CallbackOrder(FrameOrder.RenderHost)]
public sealed partial class SRPEngine : Behaviour
{
    private static SRPEngine? impl;
    private static QelRenderPipelineAsset? defaultRenderPipleineAsset;

    /// <summary>Whether the modules are started. Until then every frame is black.</summary>
    public static bool IsEngineRunning { get; private set; }

    /// <summary>The start of the program: called once, after its first scene was loaded.</summary>
    public static void OnRuntimeInitializeOnLoadMethod()
    {
        StartUpEngine();
        CheckRuntimeInstance();
    }

    /// <summary>Starts the modules, unless they run already.</summary>
    public static void StartUpEngine()
    {
        if (IsEngineRunning)
            return;
        IsEngineRunning = true;
        QZPostProcessing.QZRuntimeUtilities.FindTypesAhead();
        foreach (var module in Modules)
            Events.Try(() => module().Initialize());
    }

    /// <summary>Ends the pipeline and then the modules, in the reverse order of their start. What is drawn from now on is black.</summary>
    public static void DisposeEngine()
    {
        IsEngineRunning = false;
        Events.Try(EnsureDisposePipeline);
        Events.Try(ClearColor);
        foreach (var module in Enumerable.Reverse(Modules))
            Events.Try(() => module().Dispose());
        if (defaultRenderPipleineAsset != null)
            GraphicsSettings.PipelineAsset = defaultRenderPipleineAsset;
    }

    /// <summary>Makes the scene object that carries the host, if there is none.</summary>
    public static void CheckRuntimeInstance()
    {
        if (impl != null)
            return;
        var found = GameObject.Find("SRPEngine");
        var home = found != null ? found : new GameObject("SRPEngine");
        home.KeepAcrossScenes();
        impl = home.GetOrAddComponent<SRPEngine>();
    }

    /// <summary>The active pipeline asset; null if another kind of pipeline draws.</summary>
    public static QelRenderPipelineAsset? GetPipelineAsset() => GraphicsSettings.PipelineAsset as QelRenderPipelineAsset;

    /// <summary>Makes the current camera target black, at once.</summary>
    public static void ClearColor()
    {
        if (!Display.IsOpen)
            return;
        var commands = CommandBuffer.Get("ClearColor");
        commands.SetTarget(TargetId.Camera);
        commands.Clear(depth: true, color: true, Color.Black);
        commands.Execute();
        CommandBuffer.Release(commands);
    }

    /// <summary>Ends this kind of pipeline, if it is in use.</summary>
    public static void EnsureDisposePipeline()
    {
        if (GraphicsSettings.CurrentPipeline is QelRenderPipeline { IsDisposed: false })
            GraphicsSettings.PipelineAsset = null;
    }

    /// <returns>The running routine; null while there is no host.</returns>
    public static Routine? ExecuteStartCoroutine(IEnumerator routine) => impl != null ? impl.StartRoutine(routine) : null;

    public static void ExecuteStopCoroutine(Routine routine) => impl.OrNull()?.StopRoutine(routine);

    public static void ExecuteStopAllCoroutines() => impl.OrNull()?.StopAllRoutines();

    protected override void OnCreate()
    {
        if (defaultRenderPipleineAsset == null)
            defaultRenderPipleineAsset = GetPipelineAsset();
    }

    protected override void OnFrame()
    {
        if (IsEngineRunning)
            SRPScheduler.Instance.Update();
    }
}
