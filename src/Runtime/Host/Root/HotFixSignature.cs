using System.Security.Cryptography;

namespace Brennik;

/// <summary>Checks that script code comes from the operators: ECDSA over the curve P-256 and SHA-256, as base 64 in a file beside the code.</summary>
internal static class HotFixSignature
{
    /// <summary>False without a key in the settings: then no downloaded code ever runs.</summary>
    public static bool IsValid(ReadOnlySpan<byte> code, string signature)
    {
        if (HostSettings.Current.HotFixPublicKey.Length == 0 || signature.Length == 0)
            return false;
        try
        {
            using var key = ECDsa.Create();
            key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(HostSettings.Current.HotFixPublicKey), out _);
            return key.VerifyData(code, Convert.FromBase64String(signature.Trim()), HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            Log.Error($"The hot fix's signature can't be read: {e.Message}");
            return false;
        }
    }
}
