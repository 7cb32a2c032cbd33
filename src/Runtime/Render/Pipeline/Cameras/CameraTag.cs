namespace SrpEngine;

/// <summary>The kinds of cameras, by the tag of their scene object. Almost every step draws each kind in its own way.</summary>
public enum CameraTag
{
    Untagged = 0,

    /// <summary>An editor's scene view.</summary>
    SceneCamera = 1,
    PreviewCamera = 2,
    MainCamera = 3,
    UICamera = 4,

    /// <summary>Shows 3D objects inside the UI.</summary>
    UISceneCamera = 5,
}
