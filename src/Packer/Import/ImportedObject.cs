namespace Packer;

/// <summary>One object made from a file, as a bundle stores it.</summary>
/// <param name="Kind">The name of its asset kind.</param>
/// <param name="Name">The name that the loaded object gets.</param>
/// <param name="Content">The serialized bytes.</param>
/// <param name="Links">Full names of the assets that it refers to.</param>
/// <param name="IsPacked">True if the content is compressed already.</param>
public sealed record ImportedObject(string Kind, string Name, byte[] Content, IReadOnlyList<string> Links, bool IsPacked = false);
