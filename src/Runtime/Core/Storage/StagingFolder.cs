using System.Diagnostics;

namespace Brennik;

/// <summary>
/// The folder in the user's data where downloads and other unfinished files are staged, so that the leftovers of a crash can
/// be found and deleted. Several clients may share it.
/// </summary>
internal static class StagingFolder
{
    private static string Folder => Application.PersistentDataFolder + "/Incoming";

    public static AtomicFile CreateFile(string path) => new(path, Folder);

    /// <summary>Replaces a whole file atomically.</summary>
    public static void WriteFile(string path, ReadOnlySpan<byte> content) => AtomicFile.Write(path, content, Folder);

    /// <summary>Deletes the unfinished files of processes that no longer run. A file that can't be deleted only costs a warning.</summary>
    public static void DeleteLeftovers()
    {
        if (!Directory.Exists(Folder))
            return;
        foreach (var file in Directory.EnumerateFiles(Folder, "*", new EnumerationOptions { IgnoreInaccessible = true }))
        {
            try
            {
                if (!IsOwnerRunning(file))
                    File.Delete(file);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"The unfinished file '{file}' can't be deleted: {e.Message}");
            }
        }
    }

    private static bool IsOwnerRunning(string file)
    {
        if (!int.TryParse(Path.GetFileName(file).Split('-')[0], out var processId))
            return false;
        try
        {
            using var owner = Process.GetProcessById(processId);
            return true;
        }
        catch (ArgumentException)
        {
            return false;
        }
    }
}
