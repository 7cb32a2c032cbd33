namespace Engine;

/// <summary>
/// The most memory that one stored asset may expand to, or one download may take. Decoders check it before they allocate what a header claims.
/// </summary>
public static class UnpackLimit
{
    public const int DefaultMegabytes = 512;

    private const long BytesPerMegabyte = 1024 * 1024;

    public static int Megabytes { get; set; } = DefaultMegabytes;

    public static bool Allows(long bytes) => bytes >= 0 && bytes <= Math.Min(Megabytes * BytesPerMegabyte, Array.MaxLength);

    /// <exception cref="InvalidDataException">The size exceeds the limit.</exception>
    public static void Check(long bytes)
    {
        if (!Allows(bytes))
            throw new InvalidDataException($"it would unpack to more than the limit of {Megabytes} MB");
    }
}
