namespace Engine;

/// <summary>A light that reaches what a camera sees.</summary>
/// <param name="Light">The component; may have been destroyed since.</param>
/// <param name="Type">Its kind.</param>
/// <param name="FinalColor">Colour times intensity, as light.</param>
/// <param name="Range">How far it reaches, in metres.</param>
/// <param name="LocalToWorld">Its placement; the third axis is the direction in which it shines.</param>
public readonly record struct VisibleLight(Light? Light, LightType Type, Color FinalColor, float Range, Matrix4 LocalToWorld);
