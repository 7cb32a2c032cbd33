namespace SrpEngine;

/// <summary>The kinds of cameras, by the tag of their scene object. Almost every step draws each kind in its own way.</summary>
public enum CameraTag
{
    Untagged = 0,

    /// <summary>A view for editing.</summary>
    SceneCamera = 1,
    PreviewCamera = 2,
    MainCamera = 3,
    UICamera = 4,

    /// <summary>Shows things of the scene inside the UI.</summary>
    UISceneCamera = 5,
}
