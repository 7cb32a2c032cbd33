namespace Brennik;

/// <summary>How serious a log entry is.</summary>
public enum LogSeverity { Debug = 0, Info = 1, Warning = 2, Error = 3 }
