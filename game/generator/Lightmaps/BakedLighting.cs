namespace Generator;

/// <summary>The light of one time of day. Colours are linear.</summary>
/// <param name="Sky">The light of the open sky.</param>
/// <param name="Bounce">The light from directions in which something hides the sky; it stands in for traced bounces.</param>
/// <param name="TowardsSun">The direction of the main light, which goes into the shadow mask only.</param>
/// <param name="Lights">Point lights, whose direct light is baked.</param>
public sealed record BakedLighting(Vector3 Sky, Vector3 Bounce, Vector3 TowardsSun, IReadOnlyList<BakedPointLight> Lights);
