using System.Diagnostics;

namespace Engine;

/// <summary>Measures the CPU time of a named section of a frame.</summary>
[ScriptType("Engine.Profiling.ProfilingSampler")]
[method: ScriptMember]
public sealed class ProfilingSampler(string name)
{
    private long start;

    [ScriptMember] public string Name { get; } = name;

    /// <summary>Duration of the last measurement.</summary>
    [ScriptMember] public double Milliseconds { get; private set; }

    [ScriptMember]
    public void Begin() => start = Stopwatch.GetTimestamp();

    [ScriptMember]
    public void End() => Milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
}
