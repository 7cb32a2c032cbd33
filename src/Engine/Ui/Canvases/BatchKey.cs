using System.Numerics;

namespace Engine;

/// <summary>The render state that graphics must share to be batched together.</summary>
internal readonly record struct BatchKey(Material Material, Texture? Texture, Rect? Clip, Vector2 Softness);
