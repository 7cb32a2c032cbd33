namespace Generator;

/// <summary>A point light with the engine's falloff; its colour is linear and includes the intensity.</summary>
public readonly record struct BakedPointLight(Vector3 Position, Vector3 Color, float Range);
