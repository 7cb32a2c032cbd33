namespace SrpEngine.Culling;

/// <summary>Screen-size culling in compute shaders.</summary>
[ScriptOpen]
[Saved]
public sealed class SizeSetting
{
    public bool useSize;

    /// <summary>Nothing nearer than this is culled by size, in metres.</summary>
    public float cullingNear;

    /// <summary>The fraction of the viewport below which objects are culled.</summary>
    public float screenSizeCulling = 0.01f;
}
