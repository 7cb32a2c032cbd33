namespace QZPostProcessing;

/// <summary>An entry of a layer's saved effect order.</summary>
[Saved]
public sealed class SerializedBundleRef
{
    /// <summary>The full name of the effect's settings class.</summary>
    public string? assemblyQualifiedName;

    [NotSaved]
    public QZPostProcessBundle? bundle;
}
