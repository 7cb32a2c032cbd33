namespace Brennik;

/// <summary>Carries the camera that follows the player.</summary>
[ScriptType]
public sealed class CameraFollow : Behaviour
{
    /// <summary>The camera's vertical angle in degrees; writing the same value again changes nothing.</summary>
    [ScriptMember]
    public float FieldOfView
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (GetComponentInChildren<Camera>() is { } camera)
                camera.FieldOfView = value;
        }
    }
}
