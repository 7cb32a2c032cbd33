/// <summary>The quality level of a node of the prefab.</summary>
[Saved]
public sealed class QualityCtrlData
{
    public string GameObjectName = "";
    public int QualityLevel;
}
