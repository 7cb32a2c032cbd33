using System.Buffers.Binary;
using System.Text;

namespace Brennik;

using Digest = System.Security.Cryptography.MD5;

/// <summary>The first four bytes of MD5 digests as a number. For telling contents apart, not for safety.</summary>
[ScriptType]
public static class MD5
{
    [ScriptMember]
    public static uint GetMD5FromString(string data) => First(Digest.HashData(Encoding.UTF8.GetBytes(data)));

    [ScriptMember]
    public static uint GetMD5FromFile(string filePath)
    {
        try
        {
            using var file = File.OpenRead(filePath);
            return First(Digest.HashData(file));
        }
        catch (Exception e)
        {
            throw new IOException($"GetMD5FromFile fail:{e.Message}", e);
        }
    }

    private static uint First(byte[] digest) => BinaryPrimitives.ReadUInt32LittleEndian(digest);
}
