namespace Fennix;

/// <summary>How the quads of particles in the UI are oriented.</summary>
[ScriptType("Fennix.FennixRenderMode")]
public enum FennixRenderMode
{
    Billboard = 0,
    StreachedBillboard = 1,
}
