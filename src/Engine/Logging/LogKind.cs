namespace Engine;

/// <summary>What kind of line a log line is; the numbers are fixed.</summary>
[ScriptType("Engine.LogKind")]
public enum LogKind { Error = 0, Assert = 1, Warning = 2, Info = 3, Exception = 4 }
