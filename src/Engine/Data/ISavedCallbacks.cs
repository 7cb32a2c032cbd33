namespace Engine;

/// <summary>For objects whose fields in memory and in files differ: they can translate between the two.</summary>
public interface ISavedCallbacks
{
    /// <summary>Runs before the saved fields are read out, to write or to copy them.</summary>
    void OnBeforeSave();

    /// <summary>Runs when all saved fields of this object are filled.</summary>
    void OnAfterLoad();
}
