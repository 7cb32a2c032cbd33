namespace Brennik;

/// <summary>The speed class that a developer chooses at login; the numbers are stored and read by scripts.</summary>
public enum GameSpeed { HIGH = 0, MIN = 1, LOW = 2 }
