using Brennik;

/// <summary>An effect played by an animation event.</summary>
[Saved]
public sealed class TriggerEffect
{
    public string triggerEventName = "";
    public float triggerDelay;
    public float triggerFreeDelay;
    public string effectGoName = "";
    public AssetID effectAsset = new();
    public bool playerAtTarget;
    public string referenceNodeHierarchyPath = "";
    public bool isAttach;
    public bool isRotation;
    public bool isUseCustomTransform;
    public float offsetPosX;
    public float offsetPosY;
    public float offsetPosZ;
    public string triggerStopEvent = "";
    public string effectBtnName = "";
    public bool playerAtPos;
    public bool ignoreParentScale;
}
