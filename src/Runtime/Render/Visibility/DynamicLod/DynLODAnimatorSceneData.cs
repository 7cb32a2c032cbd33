namespace SrpEngine.DynLOD;

/// <summary>A scene's baked list of animated objects. The first three lists have an entry for each.</summary>
public sealed class DynLODAnimatorSceneData : DataAsset
{
    /// <summary>Keys of the <see cref="SRPSceneData"/>.</summary>
    public List<int> keyList = [];

    /// <summary>Indices into <see cref="avatarInfos"/>.</summary>
    public List<int> indexAvatarMap = [];

    /// <summary>The world-space boxes that the objects stay within.</summary>
    public List<Bounds> bounds = [];
    public List<AvatarSceneInfo> avatarInfos = [];

    public AvatarSceneInfo GetAvatarSceneInfo(int index) => avatarInfos[indexAvatarMap[index]];

    /// <summary>Whether the other lists cover an entry of the key list.</summary>
    internal bool IsComplete(int index) => index < bounds.Count && index < indexAvatarMap.Count && (uint)indexAvatarMap[index] < (uint)avatarInfos.Count;
}
