namespace SrpEngine.DynLOD;

/// <summary>A scene's baked list of placed effects.</summary>
public sealed class DynLODEffectSceneData : DataAsset
{
    /// <summary>Keys of the <see cref="SRPSceneData"/>.</summary>
    public List<int> keyList = [];
}
