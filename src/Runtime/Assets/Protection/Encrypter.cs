namespace Brennik;

/// <summary>Scrambles script files so that they can't be read at a glance: a marker, then the content coded with a key.</summary>
public static class Encrypter
{
    /// <summary>The key of scripts that were scrambled without one of their own.</summary>
    public const string DefaultKey = "Qm7&Lp2^Zt9$Rw5";

    private static ReadOnlySpan<byte> EncryptedHeader => [0x4A, 0xDF, 0x92, 0xEC];

    /// <summary>The key with which this game's scripts are scrambled: ASCII characters. The program sets it before scripts are read.</summary>
    public static string Key
    {
        get;
        set => field = value.Length > 0 ? value : throw new ArgumentException("The script key is empty.");
    } = DefaultKey;

    public static void EncryptFile(string path, string targetPath)
    {
        var coded = Encrypt(File.ReadAllBytes(path));
        RuntimeAssetHelper.InsureDirectory(targetPath);
        File.WriteAllBytes(targetPath, coded);
    }

    /// <summary>The plain content; content without the marker comes back as it is. The input isn't changed.</summary>
    public static byte[] Decrypt(byte[] buffer)
    {
        if (buffer.Length <= EncryptedHeader.Length || !buffer.AsSpan().StartsWith(EncryptedHeader))
            return [.. buffer];
        var content = buffer[EncryptedHeader.Length..];
        Code(content);
        return content;
    }

    private static byte[] Encrypt(byte[] buffer)
    {
        Code(buffer);
        return [.. EncryptedHeader, .. buffer];
    }

    private static void Code(byte[] content)
    {
        for (var i = 0; i < content.Length; i++)
            content[i] ^= (byte)Key[i % Key.Length];
    }
}
