namespace SrpEngine;

/// <summary>Settings of the terrain and its details.</summary>
public sealed class TerrainSetting : DataAsset, ISetting
{
    public PatchSetting patch = new();
    public DetailSetting detail = new();

    [NotSaved]
    public bool isDirty;

    public void MarkDirty() => isDirty = true;
}
