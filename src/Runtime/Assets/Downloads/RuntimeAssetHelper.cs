using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Brennik;

/// <summary>File operations for scripts: folders, and the bodies of finished web requests. Files are replaced atomically.</summary>
[ScriptType]
public static class RuntimeAssetHelper
{
    private const int DefaultChunkSize = 102400; // bytes

    /// <summary>Creates the parent directory of a file.</summary>
    [ScriptMember]
    public static void InsureDirectory([AllowNull] string path) => SrpEngine.FilesUtility.InsureDirectory(path ?? "");

    [ScriptMember]
    public static void WriteWebRequestData(string path, HttpRequest request) => StagingFolder.WriteFile(path, request.Data);

    /// <returns>False if there is nothing to write or it can't be written.</returns>
    [ScriptMember]
    public static bool TryWriteWebRequestData([AllowNull] string path, HttpRequest? request)
    {
        if (request is null || request.Data.Length == 0)
            return false;
        try
        {
            WriteWebRequestData(path ?? "", request);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Writes a response body incrementally, one chunk per frame.</summary>
    /// <param name="path">The file.</param>
    /// <param name="request">The finished request.</param>
    /// <param name="cb">Receives whether the file was written.</param>
    /// <param name="count">Bytes in a chunk.</param>
    [ScriptMember]
    public static WriteHandle TryWriteWebRequestDataByStream([AllowNull] string path, HttpRequest? request, Action<bool> cb, int count = DefaultChunkSize) =>
        new(Scheduler.RunCoroutine(WriteInChunks(path ?? "", request?.Data ?? [], cb, Math.Max(count, 1))));

    /// <summary>The number in a standard format, such as D3 for three digits.</summary>
    [ScriptMember]
    public static string IntToString(int value, string format) => value.ToString(format, CultureInfo.InvariantCulture);

    /// <summary>Deletes a folder with all below it; what can't be deleted is logged.</summary>
    [ScriptMember]
    public static void DeleteDirectory([AllowNull] string directoryPath) => SrpEngine.FilesUtility.DeleteDirectory(directoryPath ?? "", includeRootDir: true);

    private static IEnumerator WriteInChunks(string path, byte[] content, Action<bool> cb, int count)
    {
        if (content.Length == 0 || !Try(() => StagingFolder.CreateFile(path), out var file))
        {
            cb(false);
            yield break;
        }
        var succeeded = true;
        using (file)
        {
            for (var offset = 0; succeeded && offset < content.Length; offset += count)
            {
                var chunk = content.AsMemory(offset, Math.Min(count, content.Length - offset));
                succeeded = Try(() => file!.Write(chunk.Span));
                if (succeeded)
                    yield return null;
            }
            succeeded = succeeded && Try(file!.Commit);
        }
        cb(succeeded);
    }

    private static bool Try(Action write) => Try(() => { write(); return true; }, out _);

    private static bool Try<T>(Func<T> write, out T? result)
    {
        try
        {
            result = write();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e.Message);
            result = default;
            return false;
        }
    }

    /// <summary>A file that is being written incrementally.</summary>
    [ScriptType(HasNew = true)]
    public readonly struct WriteHandle
    {
        private readonly Routine? co;

        [ScriptMember] public WriteHandle(Routine co) => this.co = co;

        /// <summary>Cancels the write: the callback is never called, and the old file stays.</summary>
        [ScriptMember] public void Stop() => co?.Stop();
    }
}
