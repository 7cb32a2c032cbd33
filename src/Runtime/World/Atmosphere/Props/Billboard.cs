using System.Numerics;
using SrpEngine;

namespace dov;

/// <summary>Turns its object to face a camera.</summary>
public sealed class Billboard : Behaviour
{
    public Axis axis;

    /// <summary>Null stands for the UI camera, which also takes over just before the object is drawn.</summary>
    public Camera? cam;

    /// <summary>Whether the object stays upright or faces the camera fully.</summary>
    public enum Axis { up = 0, billboard = 1 }

    public static Vector3 GetAxis(Axis refAxis, Camera? camera)
    {
        if (camera == null)
            return Vector3.One;
        var forward = camera.ViewForward;
        return -(refAxis == Axis.up ? forward with { Y = 0f } : forward).Normalized();
    }

    protected override void OnFrame() => Transform.Forward = GetAxis(axis, cam != null ? cam : Cameras.uiCamera);

    protected override void OnWillRender()
    {
        if (Cameras.uiCamera == null)
            Log.Info("nil camera.current");
        else
            Transform.Forward = GetAxis(axis, Cameras.uiCamera);
    }
}
