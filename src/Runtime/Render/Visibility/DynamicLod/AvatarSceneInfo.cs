namespace SrpEngine.DynLOD;

/// <summary>What the animated objects of one kind share.</summary>
[Saved]
public struct AvatarSceneInfo
{
    public int key;

    /// <summary>The source asset, for authoring tools.</summary>
    public string orginalGuid;

    /// <inheritdoc cref="orginalGuid"/>
    public long orginalFileID;

    /// <summary>The screen size below which the object is parked.</summary>
    public float cullScreenSize;
}
