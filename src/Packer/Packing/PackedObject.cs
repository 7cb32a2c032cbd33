namespace Packer;

/// <summary>One imported object, compressed as its bundle will store it.</summary>
internal sealed record PackedObject(string Kind, string Name, PackedEntry Content, IReadOnlyList<string> Links)
{
    public static PackedObject Of(ImportedObject item) => new(item.Kind, item.Name, new PackedEntry(item.Content, item.IsPacked), item.Links);
}
