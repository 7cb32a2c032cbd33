namespace Brennik;

/// <summary>Pairs a folder of UI prefabs with the folder of the atlases that they may use.</summary>
[Saved]
public sealed class UIDependItem
{
    public string prefabFloder = "";
    public string atlasFloder = "";
}
