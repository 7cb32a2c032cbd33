namespace Brennik;

/// <summary>A file stream with a repeating-key XOR cipher, indexed by file offset. Reading decrypts and writing encrypts.</summary>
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
        Xor(array.AsSpan(offset, read), start);
        return read;
    }

    public override void Write(byte[] array, int offset, int count)
    {
        var encrypted = array.AsSpan(offset, count).ToArray();
        Xor(encrypted, Position);
        base.Write(encrypted, 0, count);
    }

    private void Xor(Span<byte> bytes, long start)
    {
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] ^= encryptKey[(start + i) % encryptKey.Length];
    }
}
