namespace Brennik;

/// <summary>
/// A file that takes its place only when it is whole. Until then it lies aside, so that neither a failure nor the end of the
/// program leaves half a file, or none where there was a good one. May be used on any thread.
/// </summary>
internal sealed class IncomingFile : IDisposable
{
    private static int lastNumber;

    private readonly string path;
    private FileStream? stream;

    /// <exception cref="IOException">The folder of the file can't be made, or nothing can be written there.</exception>
    public IncomingFile(string path)
    {
        this.path = path;
        SrpEngine.FilesUtility.InsureDirectory(path);
        Directory.CreateDirectory(Folder);
        TemporaryPath = $"{Folder}/{Prefix}{Interlocked.Increment(ref lastNumber)}";
        stream = new FileStream(TemporaryPath, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);
    }

    /// <summary>Where the file lies until it is committed.</summary>
    public string TemporaryPath { get; }

    private static string Folder => Application.PersistentDataFolder + "/Incoming";

    private static string Prefix => $"{Environment.ProcessId}-";

    /// <summary>Writes a whole file in one step.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        using var file = new IncomingFile(path);
        file.Write(content);
        file.Commit();
    }

    /// <summary>Deletes what earlier runs of the program have left unfinished.</summary>
    public static void DeleteLeftovers()
    {
        if (!Directory.Exists(Folder))
            return;
        foreach (var file in Directory.EnumerateFiles(Folder))
        {
            if (!Path.GetFileName(file).StartsWith(Prefix, StringComparison.Ordinal))
                File.Delete(file);
        }
    }

    public void Write(ReadOnlySpan<byte> content) => stream!.Write(content);

    /// <summary>Ends the writing. The file can be read at its temporary path.</summary>
    public void Close()
    {
        stream?.Dispose();
        stream = null;
    }

    /// <summary>Gives the file its place, where it replaces what was there.</summary>
    public void Commit()
    {
        Close();
        // The folder may have been cleared meanwhile.
        SrpEngine.FilesUtility.InsureDirectory(path);
        File.Move(TemporaryPath, path, overwrite: true);
    }

    /// <summary>Deletes the file unless it has its place.</summary>
    public void Dispose()
    {
        Close();
        File.Delete(TemporaryPath);
    }
}
