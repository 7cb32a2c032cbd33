namespace Engine;

/// <summary>Where light without a source comes from.</summary>
public enum AmbientMode { Skybox = 0, Trilight = 1, Flat = 3, Custom = 4 }
