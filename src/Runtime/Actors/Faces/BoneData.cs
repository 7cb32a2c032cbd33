using System.Numerics;

namespace SrpEngine.PinchFace;

/// <summary>A player's change to one face bone, in the space of the mesh.</summary>
[Saved]
public struct BoneData(int boneIndex, Vector3 offsetPos, Vector3 rotationEuler, Vector3 offsetScale)
{
    public int boneIndex = boneIndex;
    public Vector3 offsetPos = offsetPos;

    /// <summary>Degrees.</summary>
    public Vector3 rotationEuler = rotationEuler;

    /// <summary>Is added to a scale of 1.</summary>
    public Vector3 offsetScale = offsetScale;

    /// <summary>An unchanged bone.</summary>
    public BoneData(int boneIndex) : this(boneIndex, Vector3.Zero, Vector3.Zero, Vector3.Zero)
    {
    }

    internal readonly Matrix4 ToMatrix() => Matrix4.FromTrs(offsetPos, Rotations.Euler(rotationEuler), Vector3.One + offsetScale);
}
