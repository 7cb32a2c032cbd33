using System.Numerics;

namespace Engine;

/// <summary>What graphics must have in common to be drawn in one go.</summary>
internal readonly record struct BatchKey(Material Material, Texture? Texture, Rect? Clip, Vector2 Softness);
