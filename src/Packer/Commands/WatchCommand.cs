namespace Packer;

internal sealed class WatchCommand : Command
{
    /// <summary>Editors write a file in several steps, and version control many files.</summary>
    private const int QuietMilliseconds = 50;

    public override string Name => "watch";

    public override string Help => "GAME OUTPUT [--asset-key 1,2,3]   packs whenever a file of the game has changed, until its input ends";

    public override int Run(Arguments arguments)
    {
        using var changes = new AutoResetEvent(false);
        using var watcher = new FileSystemWatcher(arguments.Positional(0, "game's folder")) { IncludeSubdirectories = true };
        watcher.NotifyFilter = NotifyFilters.FileName | NotifyFilters.DirectoryName | NotifyFilters.LastWrite;
        watcher.Created += Note;
        watcher.Changed += Note;
        watcher.Deleted += Note;
        watcher.Renamed += Note;
        watcher.EnableRaisingEvents = true;
        // The parent process sends nothing; this ends when it closes the pipe.
        var input = Task.Factory.StartNew(Console.In.ReadToEnd, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        input.ContinueWith(_ => changes.Set());
        while (true)
        {
            changes.WaitOne();
            while (changes.WaitOne(QuietMilliseconds) && !input.IsCompleted)
            {
            }
            if (input.IsCompleted)
                return 0;
            Attempt(() => new PackCommand().Run(arguments));
        }

        void Note(object sender, FileSystemEventArgs change) => changes.Set();
    }
}
