namespace SrpEngine.PVS;

/// <summary>A potentially visible set (PVS).</summary>
[Saved]
public sealed class PVSInfo(byte[] visibleObjs)
{
    /// <summary>A byte for each scene object index; 0 hides the object.</summary>
    public byte[] visibleObjs = visibleObjs;

    public PVSInfo() : this([])
    {
    }
}
