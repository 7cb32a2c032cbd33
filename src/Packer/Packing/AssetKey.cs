using System.Globalization;

namespace Packer;

/// <summary>The repeating XOR key that obfuscates packaged script files.</summary>
internal sealed class AssetKey
{
    private readonly byte[] key;

    /// <exception cref="PackException">The text is no list of bytes.</exception>
    public AssetKey(string text)
    {
        try
        {
            key = text.Length == 0 ? [] : [.. text.Split(',').Select(part => byte.Parse(part, NumberStyles.Integer, CultureInfo.InvariantCulture))];
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            throw new PackException("The asset key has to be numbers from 0 to 255 with commas between them");
        }
    }

    /// <summary>Tells the client of the key. On a phone the platform's own code does that.</summary>
    public void WriteTo(OutputFolder packaged)
    {
        if (key.Length > 0)
            packaged.Put("asset-key", key);
    }

    /// <summary>The encoded content; unchanged if there is no key.</summary>
    public byte[] Encode(byte[] content) => key.Length == 0 ? content : [.. content.Select((value, i) => (byte)(value ^ key[i % key.Length]))];
}
