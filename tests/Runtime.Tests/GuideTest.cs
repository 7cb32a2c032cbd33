using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Runtime.Tests;

/// <summary>A test with the game of docs/new-game.md, built from the guide's own code blocks.</summary>
public abstract partial class GuideTest : IDisposable
{
    protected GuideTest() => Follow(Guide);

    protected string Folder { get; } = Directory.CreateTempSubdirectory("guide").FullName;

    protected string Game => Path.Join(Folder, "yard");

    protected string Guide { get; } = File.ReadAllText(Path.Join(Repository.Folder, "docs/new-game.md"));

    /// <summary>Does what a page tells to do: runs its commands and writes its files.</summary>
    /// <returns>The files.</returns>
    protected string[] Follow(string page)
    {
        RunShell(string.Concat(ShellBlock().Matches(page).Select(static block => block.Groups["text"].Value)));
        var files = CodeBlock().Matches(page).SelectMany(static block => FileText().Matches(block.Groups["text"].Value)).ToArray();
        foreach (var file in files)
        {
            var path = Path.Join(Game, file.Groups["file"].Value);
            var rest = file.Groups["part"].Success ? File.ReadAllText(path) : "";
            File.WriteAllText(path, file.Value + rest);
        }
        return [.. files.Select(static file => file.Groups["file"].Value)];
    }

    protected void RunShell(string commands)
    {
        var start = new ProcessStartInfo("bash", ["-ec", commands])
        {
            WorkingDirectory = Repository.Folder,
            Environment = { ["game"] = Game, ["HOME"] = Folder },
        };
        using var shell = Process.Start(start)!;
        shell.WaitForExit();
        Assert.Equal(0, shell.ExitCode);
    }

    public void Dispose()
    {
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    [GeneratedRegex(@"```sh\n(?<text>.*?)```", RegexOptions.Singleline)]
    private static partial Regex ShellBlock();

    [GeneratedRegex(@"```\w*\n(?<text>.*?)```", RegexOptions.Singleline)]
    private static partial Regex CodeBlock();

    /// <summary>What follows a comment with nothing but a file's path, up to the next such comment.</summary>
    [GeneratedRegex(@"^(//|--) (?<file>pack\.json|\w\S*/\S+)(?<part>, at its top)?\n(.(?!^(//|--) \w\S*/\S+$))*", RegexOptions.Singleline | RegexOptions.Multiline)]
    private static partial Regex FileText();
}
