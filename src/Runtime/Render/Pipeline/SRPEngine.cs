using System.Collections;
using Brennik;

namespace SrpEngine;

/// <summary>The host of the render engine: starts and ends its modules and drives them frame by frame.</summary>
[CallbackOrder(FrameOrder.RenderHost)]
public sealed class SRPEngine : Behaviour
{
    private static SRPEngine? impl;

    /// <summary>Whether the modules are started.</summary>
    public static bool IsEngineRunning { get; private set; }

    /// <summary>Starts the modules, unless they run already.</summary>
    public static void StartUpEngine()
    {
        if (IsEngineRunning)
            return;
        IsEngineRunning = true;
        SRPScheduler.Instance.Initialize();
    }

    /// <summary>Ends the modules in the reverse order of their start.</summary>
    public static void DisposeEngine()
    {
        IsEngineRunning = false;
        SRPScheduler.Instance.Dispose();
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

    /// <returns>The running routine; none while there is no host.</returns>
    public static Routine? ExecuteStartCoroutine(IEnumerator routine) => impl != null ? impl.StartRoutine(routine) : null;

    public static void ExecuteStopCoroutine(Routine routine)
    {
        if (impl != null)
            impl.StopRoutine(routine);
    }

    public static void ExecuteStopAllCoroutines()
    {
        if (impl != null)
            impl.StopAllRoutines();
    }

    protected override void OnFrame()
    {
        if (IsEngineRunning)
            SRPScheduler.Instance.Update();
    }
}
