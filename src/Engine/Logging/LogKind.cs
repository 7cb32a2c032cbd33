namespace Engine;

/// <summary>The severity of a log line. Scripts rely on the numeric values.</summary>
[ScriptType("Engine.LogKind")]
public enum LogKind { Error = 0, Assert = 1, Warning = 2, Info = 3, Exception = 4 }
