namespace SrpEngine.PinchFace;

/// <summary>The bone matrices of one frame of an <see cref="EAnimData"/>.</summary>
[Saved]
public sealed class EFrameData
{
    public float time;
    public bool isLooping;
    public Matrix4[] matrix4X4s = [];
}
