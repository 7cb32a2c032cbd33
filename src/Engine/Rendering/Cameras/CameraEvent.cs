namespace Engine;

/// <summary>The points at which the built-in path runs a camera's command buffers.</summary>
public enum CameraEvent
{
    /// <summary>The scene is complete; the camera target is an off-screen image that the buffer can read and overwrite.</summary>
    BeforeImageEffects,
}
