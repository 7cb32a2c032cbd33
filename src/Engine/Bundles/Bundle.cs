using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// An open file of assets. It holds what was loaded from it until it is closed or unused assets are swept. Once closed it
/// equals null.
/// </summary>
[ScriptType("Engine.Bundle")]
public sealed partial class Bundle : EngineObject
{
    private readonly Archive archive;
    private readonly List<StoredAsset> assets = [];
    private readonly NameIndex<StoredAsset> index = new();

    /// <summary>The objects by the files that they refer to. A worker collects them, since a large bundle has many.</summary>
    private Task<ILookup<string, StoredObject>>? referrers;

    /// <summary>Thread-safe, since a large bundle takes a while.</summary>
    private Bundle(int instanceId, Archive archive, BundleContents contents)
        : base(instanceId)
    {
        this.archive = archive;
        Name = contents.BundleName;
        Path = archive.Path;
        StoredAsset? asset = null;
        foreach (var line in contents.Lines)
        {
            if (line.Kind is null)
                assets.Add(asset = new StoredAsset(line.Name));
            else if (AssetKinds.Find(line.Kind) is { } kind)
                asset!.Objects.Add(new StoredObject(this, asset, kind, line.Name, line.Entry, line.Links));
            else
                Log.Warning($"The bundle '{Name}' holds '{asset!.Name}' of the unknown kind '{line.Kind}'; it is left out.");
        }
        foreach (var stored in assets)
            index.Add(stored.Name, stored);
        foreach (var entry in Objects.Where(static stored => stored.Kind is TextureAssetKind).GroupBy(static stored => stored.Entry))
        {
            StoredObject[] twins = [.. entry];
            Array.ForEach(twins, stored => stored.Twins = twins);
        }
        AssetNames = [.. assets.Select(stored => stored.Name)];
    }

    /// <summary>The file that the bundle was opened from.</summary>
    [ScriptMember] public string Path { get; }

    /// <summary>The full names of all assets in packing order: lower case, "/" between folders, with extension.</summary>
    [ScriptMember] public IReadOnlyList<string> AssetNames { get; }

    /// <summary>Whether the bundle has an asset of this name; see <see cref="Load(string, Type)"/>.</summary>
    [ScriptMember] public bool Contains(string name) => FindAsset(name) is not null;

    /// <summary>
    /// Closes the file. Objects that were loaded from it are destroyed or stay with whoever uses them; loads that are still
    /// running finish with null.
    /// </summary>
    [ScriptMember]
    public void Close(bool destroyObjects)
    {
        if (IsDestroyed)
            return;
        OpenBundles.Remove(this);
        foreach (var stored in Objects)
            stored.Release(destroyObjects);
        DestroyNow(this);
    }

    /// <summary>Leaves all loaded objects to whoever uses them. The next loads make new ones.</summary>
    public void Forget()
    {
        foreach (var stored in Objects)
            stored.Release(destroy: false);
    }

    protected override void OnRelease()
    {
        OpenBundles.Remove(this);
        archive.Dispose();
    }

    internal StoredAsset? FindAsset(ReadOnlySpan<char> name) => index.Find(name);

    internal StoredAsset? FindFullName(string name) => index.Find(name) is { } asset && asset.Name.Equals(name, StringComparison.OrdinalIgnoreCase) ? asset : null;

    /// <summary>The asset that another one of this bundle means by a name.</summary>
    internal StoredAsset? FindNear(string name, string from) => index.FindNear(name, from, static _ => true, out _);

    internal byte[] ReadEntry(string entry) => archive.Read(entry);

    internal uint ChecksumOf(string entry) => archive.ChecksumOf(entry);

    /// <summary>Whether a loaded object of this bundle references the other one.</summary>
    internal bool RefersTo(StoredObject other)
    {
        PrepareUnloading();
        foreach (var stored in referrers.Result[other.Asset.Name])
        {
            if (stored.RefersTo(other))
                return true;
        }
        return false;
    }

    /// <summary>Called when the first object is loaded, so that the first one to go needn't wait.</summary>
    [MemberNotNull(nameof(referrers))]
    internal void PrepareUnloading() => referrers ??= Task.Run(FindReferrers);

    private ILookup<string, StoredObject> FindReferrers() => Objects
        .SelectMany(static stored => stored.LinkNames.Select(static link => StoredObject.Split(link).Asset).Distinct(), static (stored, file) => (stored, file))
        .ToLookup(static link => link.file, static link => link.stored);

    internal IEnumerable<StoredObject> Objects => assets.SelectMany(asset => asset.Objects);
}
