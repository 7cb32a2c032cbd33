namespace Engine;

/// <summary>A snapshot of the bound render targets, restored after a nested camera has drawn.</summary>
internal readonly record struct TargetsSnapshot(
    RenderTexture? Color, RenderTexture? Depth, int Level, Rect Viewport, Rect? Scissor, RenderTexture CameraTarget, Rect CameraViewport);
