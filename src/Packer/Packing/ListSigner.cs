using System.Security.Cryptography;
using System.Text.Json;
using Brennik;

namespace Packer;

/// <summary>Signs the list of scripts that a server offers, for games that run no others.</summary>
internal sealed class ListSigner
{
    private readonly string pem;

    /// <exception cref="PackException">The file has no such key, or the game trusts another one.</exception>
    public ListSigner(string file, GameFiles game)
    {
        if (file.Length == 0)
        {
            pem = "";
            return;
        }
        try
        {
            pem = File.ReadAllText(file);
            using var key = ReadKey();
            var settings = game.FilesOf(GameFiles.ProgramBundle).FirstOrDefault(static file => Path.GetFileName(file.Name) == "host.asset");
            var trusted = settings is null ? default : PackSettings.Read<Dictionary<string, JsonElement>>(settings.FullPath)!
                .FirstOrDefault(static field => field.Key.Equals(nameof(HostSettings.HotFixPublicKey), StringComparison.OrdinalIgnoreCase)).Value;
            if (trusted.ToString() != Convert.ToBase64String(key.ExportSubjectPublicKeyInfo()))
                throw new PackException($"{file} isn't the key whose public part is hotFixPublicKey in the game's host.asset, so players would refuse its scripts");
        }
        catch (Exception e) when (e is ArgumentException or CryptographicException)
        {
            throw new PackException($"{file} has no private key to sign with: {e.Message}");
        }
    }

    public byte[] Sign(byte[] list)
    {
        if (pem.Length == 0)
            return list;
        using var key = ReadKey();
        return OperatorSignature.SignList(list, key);
    }

    private ECDsa ReadKey()
    {
        var key = ECDsa.Create();
        key.ImportFromPem(pem);
        return key;
    }
}
