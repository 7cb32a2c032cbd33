namespace Scripting.Tests;

/// <summary>No test but one reads its values, so that nothing has built it before.</summary>
[ScriptType("Samples.Mood")]
public enum Mood { Calm, Glad, Merry }
