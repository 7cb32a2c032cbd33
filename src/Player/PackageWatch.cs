using System.Diagnostics;

namespace Player;

/// <summary>Starts the game again when its scripts or assets have been packed anew.</summary>
internal sealed class PackageWatch(string package)
{
    private static readonly TimeSpan CheckInterval = TimeSpan.FromSeconds(0.2);

    private readonly Stopwatch sinceCheck = Stopwatch.StartNew();
    private string content = ReadContent(package);
    private DateTime programTime = TimeOfProgram(package);

    /// <summary>Call it after each frame.</summary>
    public void Update()
    {
        if (sinceCheck.Elapsed < CheckInterval)
            return;
        sinceCheck.Restart();
        if (TimeOfProgram(package) is var time && time != programTime)
        {
            programTime = time;
            Log.Warning("The program's own files have changed, which shows when ./play is started again.");
        }
        if (ReadContent(package) is var newContent && newContent == content)
            return;
        content = newContent;
        Log.Info("The game starts again, since its files have changed.");
        Events.Try(Brennik.GameRoot.PreferPackage);
        Brennik.GameRoot.Instance.OrNull()?.Restart();
    }

    /// <summary>The packer replaces this file after all others. Each bundle's name has its hash.</summary>
    private static string ReadContent(string package) => File.ReadAllText(Path.Join(package, "file_list.txt"));

    private static DateTime TimeOfProgram(string package) => File.GetLastWriteTimeUtc(Path.Join(package, "program"));
}
