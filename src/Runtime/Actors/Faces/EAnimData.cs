namespace SrpEngine.PinchFace;

/// <summary>A face clip as sampled frames, the form in which export tools exchange it.</summary>
[Saved]
public sealed class EAnimData
{
    public string animName = "";
    public float animLen;
    public int frameLength;
    public float frameRate;
    public int frame;
    public EFrameData[] frameDatas = [];
}
