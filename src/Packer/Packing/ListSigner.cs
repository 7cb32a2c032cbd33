using System.Security.Cryptography;
using System.Text.Json;
using Brennik;

namespace Packer;

/// <summary>Signs the lists of scripts, that of the package and that of the server, so that players run no others.</summary>
internal sealed class ListSigner : IDisposable
{
    private readonly ECDsa? key;

    /// <exception cref="PackException">The file has no such key, or the game trusts another one.</exception>
    public ListSigner(string file, GameFiles game)
    {
        var trusted = TrustedKeyOf(game);
        if (file.Length == 0)
        {
            if (trusted.Length > 0)
                Warnings = ["the scripts aren't signed, though host.asset has a hotFixPublicKey: add --sign KEY.pem. Who has had signed ones refuses these, and who gets this package runs any"];
            return;
        }
        try
        {
            key = ECDsa.Create();
            key.ImportFromPem(File.ReadAllText(file));
            if (trusted != Convert.ToBase64String(key.ExportSubjectPublicKeyInfo()))
                throw new PackException($"{file} isn't the key whose public part is hotFixPublicKey in the game's host.asset, so players would refuse its scripts");
        }
        catch (Exception e) when (e is ArgumentException or CryptographicException)
        {
            throw new PackException($"{file} has no private key to sign with: {e.Message}");
        }
    }

    /// <summary>What the team should know.</summary>
    public string[] Warnings { get; } = [];

    public byte[] Sign(byte[] list) => key is null ? list : OperatorSignature.SignList(list, key);

    public void Dispose() => key?.Dispose();

    /// <summary>The public key in the game's settings; empty if there is none.</summary>
    private static string TrustedKeyOf(GameFiles game)
    {
        var settings = game.FilesOf(GameFiles.ProgramBundle).FirstOrDefault(static file => Path.GetFileName(file.Name) == "host.asset");
        return settings is null ? "" : PackSettings.Read<Dictionary<string, JsonElement>>(settings.FullPath)!
            .FirstOrDefault(static field => field.Key.Equals(nameof(HostSettings.HotFixPublicKey), StringComparison.OrdinalIgnoreCase)).Value.ToString();
    }
}
