namespace Engine;

/// <summary>A data asset whose fields refer to each other by name, which the packer checks before the game runs.</summary>
internal interface IValidatedAsset
{
    /// <summary>Reports each inconsistency as a sentence without its full stop.</summary>
    void Validate(Action<string> report);
}
