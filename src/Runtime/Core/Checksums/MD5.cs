using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;

namespace Brennik;

using Digest = System.Security.Cryptography.MD5;

/// <summary>The first four bytes of MD5 digests as a number. For checksums, not for security.</summary>
[ScriptType]
public static class MD5
{
    public static uint GetMD5FromString(string data) => GetMD5FromByte(Encoding.UTF8.GetBytes(data));

    /// <summary>The digest of a text or of any other bytes.</summary>
    [ScriptMember("GetMD5FromString")]
    public static uint GetMD5FromByte(byte[] data) => First(Digest.HashData(data));

    [ScriptMember]
    public static uint GetMD5FromFile(string filePath) => First(HashFile(filePath));

    /// <summary>The whole digest as 32 hexadecimal digits in upper case.</summary>
    public static string GetMD5XFromFile(string filePath) => Convert.ToHexString(HashFile(filePath));

    private static byte[] HashFile(string filePath, [CallerMemberName] string operation = "")
    {
        try
        {
            using var file = File.OpenRead(filePath);
            return Digest.HashData(file);
        }
        catch (Exception e)
        {
            throw new IOException($"{operation} fail:{e.Message}", e);
        }
    }

    private static uint First(byte[] digest) => BinaryPrimitives.ReadUInt32LittleEndian(digest);
}
