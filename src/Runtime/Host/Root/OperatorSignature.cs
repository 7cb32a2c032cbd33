using System.Security.Cryptography;
using System.Text;

namespace Brennik;

/// <summary>Checks that script code comes from the operators: ECDSA over the curve P-256 and SHA-256, as base 64.</summary>
public static class OperatorSignature
{
    /// <summary>The last line of a signed list of scripts, which is a comment, begins so. One file holds both, so that they can't get out of step.</summary>
    private static ReadOnlySpan<byte> LastLine => "-- signature "u8;

    /// <summary>Whether the game has a key. One without runs what its own scripts fetch, and no hot fix.</summary>
    internal static bool IsRequired => HostSettings.Current.HotFixPublicKey.Length > 0;

    public static byte[] SignList(byte[] list, ECDsa key)
    {
        var signature = key.SignData(list, HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
        return [.. list, .. LastLine, .. Encoding.ASCII.GetBytes(Convert.ToBase64String(signature)), (byte)'\n'];
    }

    /// <summary>Whether the list claims to be signed.</summary>
    internal static bool HasSignature(byte[] list) => list.AsSpan().LastIndexOf(LastLine) >= 0;

    internal static bool IsValidList(ReadOnlySpan<byte> list)
    {
        var end = list.LastIndexOf(LastLine);
        return end >= 0 && IsValid(list[..end], Encoding.ASCII.GetString(list[(end + LastLine.Length)..]));
    }

    /// <summary>False without a key in the settings.</summary>
    internal static bool IsValid(ReadOnlySpan<byte> code, string signature)
    {
        if (!IsRequired || signature.Length == 0)
            return false;
        try
        {
            using var key = ECDsa.Create();
            key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(HostSettings.Current.HotFixPublicKey), out _);
            return key.VerifyData(code, Convert.FromBase64String(signature.Trim()), HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            Log.Error($"The operators' signature can't be read: {e.Message}");
            return false;
        }
    }
}
