/*
 * Holds two ends whose difference is Length: 1 and 2 give 1, and Move shifts both, which leaves
 * Length as it was.
 */
namespace Scripting.Tests;

/// <summary>A struct: scripts get a copy.</summary>
[ScriptType("Samples.Span")]
[method: ScriptMember]
public struct Span(int start, int end)
{
    [ScriptMember] public int Start = start;
    [ScriptMember] public int End = end;

    [ScriptMember] public readonly int Length => End - Start;

    [ScriptMember]
    public void Move(int by)
    {
        Start += by;
        End += by;
    }
}
