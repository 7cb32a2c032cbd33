namespace Engine;

/// <summary>What <see cref="Targets"/> held at one moment.</summary>
internal readonly record struct TargetsSnapshot(
    RenderTexture? Color, RenderTexture? Depth, int Level, Rect Viewport, Rect? Scissor, RenderTexture CameraTarget, Rect CameraViewport);
