namespace Packer;

/// <summary>Turns one kind of file into the objects that bundles store. Runs on many threads at once.</summary>
public abstract class Importer
{
    /// <summary>The asset kinds of the objects that it makes.</summary>
    public abstract IReadOnlyList<string> Kinds { get; }

    /// <exception cref="PackException">The file can't be used.</exception>
    public abstract IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs);
}
