namespace SrpEngine;

/// <summary>How the ground and what grows on it are drawn.</summary>
public sealed class TerrainSetting : DataAsset, ISetting
{
    public PatchSetting patch = new();
    public DetailSetting detail = new();

    [NotSaved]
    public bool isDirty;

    public void MarkDirty() => isDirty = true;
}
