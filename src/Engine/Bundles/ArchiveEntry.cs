namespace Engine;

/// <summary>Where one file lies inside an archive.</summary>
internal readonly record struct ArchiveEntry(long HeaderOffset, int PackedSize, int Size, uint Checksum, bool IsDeflated);
