namespace Engine;

/// <summary>The location, sizes and checksum of one file inside an archive.</summary>
internal readonly record struct ArchiveEntry(long HeaderOffset, int CompressedSize, int Size, uint Checksum, bool IsDeflated);
