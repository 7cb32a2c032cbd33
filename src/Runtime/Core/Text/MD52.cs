using System.Text;

namespace Brennik;

/// <summary>MD5 digests as hex strings, which servers expect in URLs.</summary>
[ScriptType]
public static class MD52
{
    /// <returns>32 hexadecimal digits in lower case.</returns>
    [ScriptMember]
    public static string GetMD5(string data) =>
        Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(Encoding.UTF8.GetBytes(data)));
}
