namespace Brennik;

/// <summary>Obfuscates script files: a magic number, then the content XORed with a repeating key.</summary>
public static class Encrypter
{
    /// <summary>The key of scripts that were obfuscated without a key of their own.</summary>
    public const string DefaultKey = "Qm7&Lp2^Zt9$Rw5";

    private static ReadOnlySpan<byte> EncryptedHeader => [0x4A, 0xDF, 0x92, 0xEC];

    private static string Key => HostSettings.Current.ScriptKey is { Length: > 0 } key ? key : DefaultKey;

    public static void EncryptFile(string path, string targetPath)
    {
        var encrypted = Encrypt(File.ReadAllBytes(path));
        RuntimeAssetHelper.InsureDirectory(targetPath);
        File.WriteAllBytes(targetPath, encrypted);
    }

    /// <summary>The plain content; content without the magic number is returned as it is. The input isn't changed.</summary>
    public static byte[] Decrypt(byte[] buffer)
    {
        if (buffer.Length <= EncryptedHeader.Length || !buffer.AsSpan().StartsWith(EncryptedHeader))
            return [.. buffer];
        var content = buffer[EncryptedHeader.Length..];
        Xor(content);
        return content;
    }

    private static byte[] Encrypt(byte[] buffer)
    {
        Xor(buffer);
        return [.. EncryptedHeader, .. buffer];
    }

    private static void Xor(byte[] content)
    {
        var key = Key;
        for (var i = 0; i < content.Length; i++)
            content[i] ^= (byte)key[i % key.Length];
    }
}
