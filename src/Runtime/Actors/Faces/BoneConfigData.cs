using System.Numerics;

namespace SrpEngine.PinchFace;

/// <summary>The slider ranges of one face bone, each as minimum and maximum.</summary>
[Saved]
public struct BoneConfigData
{
    public int index;
    public bool show;
    public Vector2 rangePosX;
    public Vector2 rangePosY;
    public Vector2 rangePosZ;
    public Vector2 rangeScaleX;
    public Vector2 rangeScaleY;
    public Vector2 rangeScaleZ;
    public Vector2 rangeEulerX;
    public Vector2 rangeEulerY;
    public Vector2 rangeEulerZ;
    public string? tips;
}
