namespace Engine;

/// <summary>The kind of device that the program presents itself as.</summary>
[ScriptType("Engine.Platform")]
public enum Platform { Android, Ios, Windows, Other }
