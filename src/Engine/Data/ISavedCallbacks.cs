namespace Engine;

/// <summary>Serialization callbacks, for objects that convert between their saved and in-memory fields.</summary>
public interface ISavedCallbacks
{
    /// <summary>Runs before the saved fields are read out, to write or to copy them.</summary>
    void OnBeforeSave();

    /// <summary>Runs when all saved fields of this object are filled.</summary>
    void OnAfterLoad();
}
