namespace Engine;

/// <summary>The part of a local transform that a track animates.</summary>
public enum TransformProperty { Position = 0, Rotation = 1, Scale = 2 }
