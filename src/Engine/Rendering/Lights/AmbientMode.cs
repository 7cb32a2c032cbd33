namespace Engine;

/// <summary>The source of ambient light.</summary>
public enum AmbientMode { Skybox = 0, Trilight = 1, Flat = 3, Custom = 4 }
