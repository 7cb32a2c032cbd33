using System.Collections;
using Brennik;

namespace SrpEngine;

/// <summary>
/// The render engine's own main-thread scheduler: frame listeners, delayed tasks, and tasks posted from other threads, such as
/// the network's. Works only while the render engine runs. A listener that throws is called again.
/// </summary>
[OutlivesRestart]
public sealed class SRPScheduler() : TaskQueue(nameof(SRPScheduler), dropsFailing: false), IRenderModule
{
    private bool isInitialized = true;

    public static SRPScheduler Instance { get; } = new();

    public void Initialize() => isInitialized = true;

    /// <summary>Drops all listeners and all work that waits, and stops all routines; usable again afterwards.</summary>
    public void Dispose()
    {
        if (!isInitialized)
            return;
        isInitialized = false;
        SRPEngine.ExecuteStopAllCoroutines();
        Clear();
    }

    /// <returns>The running routine; null while the render engine has no host.</returns>
    public Routine? RunCoroutine(IEnumerator routine) => SRPEngine.ExecuteStartCoroutine(routine);

    public void StopShcCoroutine(Routine routine) => SRPEngine.ExecuteStopCoroutine(routine);
}
