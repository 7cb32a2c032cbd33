using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>Names one asset: the bundle that holds it and its name in there.</summary>
[Saved, ScriptType(HasNew = true)]
public struct AssetID : IEquatable<AssetID>
{
    /// <summary>Both names are empty strings. This differs from the default value, whose names are null.</summary>
    [ScriptMember] public static readonly AssetID Empty = new("", "");

    [Saved] private string? bundleName;
    [Saved] private string? assetName;

    [ScriptMember]
    public AssetID([AllowNull] string bundleName, [AllowNull] string assetName)
    {
        this.bundleName = bundleName;
        this.assetName = assetName;
        AssetGUID = "";
    }

    /// <summary>Written by editors; nothing in the game reads it.</summary>
    [Saved("assetGUID")] private string? AssetGUID { get; set; }

    [ScriptMember, AllowNull]
    public string BundleName
    {
        readonly get => bundleName!;
        set => bundleName = value;
    }

    [ScriptMember, AllowNull]
    public string AssetName
    {
        readonly get => assetName!;
        set => assetName = value;
    }

    [ScriptMember] public readonly bool IsEmpty => string.IsNullOrEmpty(bundleName) || string.IsNullOrEmpty(assetName);

    /// <summary>Reads "bundle:asset"; further colons belong to the asset's name.</summary>
    [ScriptMember]
    public static AssetID Parse(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return default;
        var colon = text.IndexOf(':');
        return colon >= 0 ? new AssetID(text[..colon], text[(colon + 1)..]) : throw new FormatException("Can not parse AssetID.");
    }

    /// <summary>Always the empty string: the program has no loose asset files.</summary>
    [ScriptMember] public readonly string GetAssetPath() => "";

    [ScriptMember] public override readonly string ToString() => $"{bundleName}: {assetName}";

    [ScriptMember] public readonly bool Equals(AssetID other) => bundleName == other.bundleName && assetName == other.assetName;

    public override readonly bool Equals(object? obj) => obj is AssetID other && Equals(other);

    [ScriptMember] public override readonly int GetHashCode() => unchecked((bundleName ?? "").GetHashCode() * 397) ^ (assetName ?? "").GetHashCode();

    public static bool operator ==(AssetID a, AssetID b) => a.Equals(b);

    public static bool operator !=(AssetID a, AssetID b) => !a.Equals(b);
}
