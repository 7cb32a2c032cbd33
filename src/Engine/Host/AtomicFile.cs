namespace Engine;

/// <summary>
/// Replaces a file atomically: the content goes to a temporary file that is renamed on commit, so neither an error nor a crash
/// leaves a partial file or loses the old one. May be used on any thread.
/// </summary>
public sealed class AtomicFile : IDisposable
{
    private static int lastNumber;

    private readonly string path;
    private FileStream? stream;

    /// <param name="path">The file to create or replace.</param>
    /// <param name="stagingFolder">The folder of the temporary file, whose name is then "process ID-number"; null puts it beside the target.</param>
    /// <exception cref="IOException">The path can't be a file's, a folder can't be created, or the temporary file can't be written.</exception>
    public AtomicFile(string path, string? stagingFolder = null)
    {
        // The rename would refuse it, too, but only when the content is complete, and with another kind of exception.
        if (path.Length == 0 || path.Contains('\0'))
            throw new IOException($"'{path}' can't be the path of a file.");
        this.path = path;
        var uniqueName = $"{Environment.ProcessId}-{Interlocked.Increment(ref lastNumber)}";
        TemporaryPath = stagingFolder is null ? $"{path}.{uniqueName}.new" : $"{stagingFolder}/{uniqueName}";
        CreateParentFolder(path);
        CreateParentFolder(TemporaryPath);
        stream = new FileStream(TemporaryPath, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);
    }

    /// <summary>The path of the content until it is committed.</summary>
    public string TemporaryPath { get; }

    /// <summary>Replaces a whole file in one step. A durable one is on the disk then (fsync), so that it also survives a power failure.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content, string? stagingFolder = null, bool isDurable = false)
    {
        using var file = new AtomicFile(path, stagingFolder);
        file.Write(content);
        file.stream!.Flush(flushToDisk: isDurable);
        file.Commit();
    }

    public void Write(ReadOnlySpan<byte> content) => stream!.Write(content);

    /// <summary>Ends the writing. The content can be read at <see cref="TemporaryPath"/>.</summary>
    public void Close()
    {
        stream?.Dispose();
        stream = null;
    }

    /// <summary>Renames the temporary file over the target.</summary>
    public void Commit()
    {
        Close();
        // The target's folder may have been deleted in the meantime.
        CreateParentFolder(path);
        File.Move(TemporaryPath, path, overwrite: true);
    }

    /// <summary>Discards the content unless it was committed.</summary>
    public void Dispose()
    {
        Close();
        if (File.Exists(TemporaryPath))
            File.Delete(TemporaryPath);
    }

    private static void CreateParentFolder(string file)
    {
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
    }
}
