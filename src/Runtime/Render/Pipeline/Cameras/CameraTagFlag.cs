namespace SrpEngine;

/// <summary>Several kinds of cameras: a bit for each <see cref="CameraTag"/>.</summary>
[Flags]
public enum CameraTagFlag
{
    None = 0,
    Untagged = 1 << CameraTag.Untagged,
    SceneCamera = 1 << CameraTag.SceneCamera,
    PreviewCamera = 1 << CameraTag.PreviewCamera,
    MainCamera = 1 << CameraTag.MainCamera,
    UICamera = 1 << CameraTag.UICamera,
    UISceneCamera = 1 << CameraTag.UISceneCamera,
}
