namespace Engine;

/// <summary>Whether a <see cref="TimelineDirector"/> is running.</summary>
[ScriptType("Engine.Playables.DirectorState")]
public enum DirectorState { Stopped = 0, Playing = 1, Paused = 2 }
