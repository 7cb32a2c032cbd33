using System.Globalization;

namespace Packer;

/// <summary>The key with which packaged script files are coded: each byte of a file with the next byte of the key, from its start.</summary>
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

    /// <summary>The coded content; the same content if there is no key.</summary>
    public byte[] Code(byte[] content) => key.Length == 0 ? content : [.. content.Select((value, i) => (byte)(value ^ key[i % key.Length]))];
}
