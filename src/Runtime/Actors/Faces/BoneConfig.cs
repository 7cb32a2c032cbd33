using System.Numerics;

namespace SrpEngine.PinchFace;

/// <summary>Describes the sliders of a face customisation screen.</summary>
public sealed class BoneConfig : DataAsset
{
    public string configName = "";
    public int boneCount;
    public List<BoneConfigData> boneConfigs = [];

    public static Vector2 DefaultPos() => new(-1f, 1f);

    public static Vector2 DefaultScale() => new(-1f, 1f);

    public static Vector2 DefaultEuler() => new(-10f, 10f);

    public BoneConfigData GetBoneConfigData(int index)
    {
        if (index >= 0 && index < boneConfigs.Count)
            return boneConfigs[index];
        Log.Error("未找到骨骼配置 Bone Index :" + index, this);
        return CreateDefaultConfig();
    }

    /// <summary>Appends or removes entries at the end until there is one for each bone.</summary>
    public void RefreshBoneCount()
    {
        while (boneConfigs.Count < boneCount)
            boneConfigs.Add(CreateDefaultConfig());
        while (boneConfigs.Count > Math.Max(boneCount, 0))
            boneConfigs.RemoveAt(boneConfigs.Count - 1);
    }

    public BoneConfigData CreateDefaultConfig() => new()
    {
        index = boneConfigs.Count,
        rangePosX = DefaultPos(),
        rangePosY = DefaultPos(),
        rangePosZ = DefaultPos(),
        rangeScaleX = DefaultScale(),
        rangeScaleY = DefaultScale(),
        rangeScaleZ = DefaultScale(),
        rangeEulerX = DefaultEuler(),
        rangeEulerY = DefaultEuler(),
        rangeEulerZ = DefaultEuler(),
    };
}
