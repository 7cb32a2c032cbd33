namespace Engine.JavaEmulation;

/// <summary>An open file that came with the program.</summary>
[JavaName("java.io.InputStream")]
internal sealed class AssetStream(Stream file)
{
    public int available() => (int)Math.Min(file.Length - file.Position, int.MaxValue);

    /// <summary>Fills as much of the array as there is; -1 at the end.</summary>
    public int read(byte[] target)
    {
        var count = file.Read(target);
        return count == 0 && target.Length > 0 ? -1 : count;
    }

    public void close() => file.Dispose();
}
