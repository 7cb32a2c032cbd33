namespace Brennik;

/// <summary>A file in which every byte is coded with a key, counted from the start of the file. Reading decodes and writing codes.</summary>
public sealed class EncryptStream : FileStream
{
    private byte[] encryptKey = [];

    public EncryptStream(string path, FileMode mode, FileAccess access, FileShare share, int bufferSize, bool useAsync)
        : base(path, mode, access, share, bufferSize, useAsync)
    {
    }

    public EncryptStream(string path, FileMode mode) : base(path, mode)
    {
    }

    /// <summary>Must be called before anything is read or written.</summary>
    public void SetEncryptKey(byte[] key) => encryptKey = key;

    public override int Read(byte[] array, int offset, int count)
    {
        var start = Position;
        var read = base.Read(array, offset, count);
        Code(array.AsSpan(offset, read), start);
        return read;
    }

    public override void Write(byte[] array, int offset, int count)
    {
        var coded = array.AsSpan(offset, count).ToArray();
        Code(coded, Position);
        base.Write(coded, 0, count);
    }

    private void Code(Span<byte> bytes, long start)
    {
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] ^= encryptKey[(start + i) % encryptKey.Length];
    }
}
