using System.Text;

namespace Brennik;

/// <summary>MD5 digests as hex strings, which servers expect in URLs.</summary>
[ScriptType]
public static class MD52
{
    /// <returns>32 hexadecimal digits in lower case.</returns>
    public static string GetMD5(string data) => GetMD5(Encoding.UTF8.GetBytes(data));

    /// <summary>The digest of a text or of any other bytes.</summary>
    /// <returns>32 hexadecimal digits in lower case.</returns>
    [ScriptMember]
    public static string GetMD5(byte[] data) => Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(data));
}
