namespace Engine;

/// <summary>Some of the layers of <see cref="Renderer.RenderingLayerMask"/>.</summary>
/// <param name="Which">The layers that it says something about.</param>
/// <param name="On">Those of them that the renderer is on.</param>
public readonly record struct RenderingLayers(uint Which, uint On = 0);
