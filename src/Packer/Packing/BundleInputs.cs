using System.Collections.Concurrent;
using System.Globalization;

namespace Packer;

/// <summary>
/// What is asked about the game's files while a bundle is made or checked, the answers, and the warnings that follow from them. All
/// that holds until one of the answers changes. Thread-safe.
/// </summary>
/// <param name="bundle">The bundle.</param>
/// <param name="game">The game's files.</param>
/// <param name="earlier">What was asked for the bundle before, which the new questions join.</param>
public sealed class BundleInputs(string bundle, GameFiles game, BundleInputs? earlier = null)
{
    // The first character of a question says what is asked; its details follow, with tabs between.
    private const char OwnFiles = 'o';
    private const char Folder = 'd';
    private const char Content = 'c';
    private const char Link = 'l';
    private const char LinkAndRival = 'r';
    private const char ShaderName = 's';

    private readonly ConcurrentDictionary<string, string> answers = earlier?.answers ?? [];
    private readonly ConcurrentDictionary<string, bool> warnings = [];

    /// <summary>The questions with their answers.</summary>
    internal IEnumerable<KeyValuePair<string, string>> Answers => answers;

    /// <summary>What is wrong with the bundle's files.</summary>
    internal IEnumerable<string> Warnings => warnings.Keys;

    /// <summary>Records that the bundle is made from all files that are assigned to it.</summary>
    internal void AddOwnFiles()
    {
        Ask(OwnFiles);
        foreach (var file in game.FilesOf(bundle))
            DependOn(file.FullPath);
    }

    /// <summary>Restores what an earlier run has recorded.</summary>
    internal void AddAnswer(string question, string answer) => answers.TryAdd(question, answer);

    /// <inheritdoc cref="AddAnswer"/>
    internal void AddWarning(string warning) => warnings.TryAdd(warning, true);

    /// <summary>Records that a file is about to be read or looked for.</summary>
    public void DependOn(string path) => Ask(Content, path);

    /// <summary>The file that another one would mean by a text if that was a name, ignoring a "#object" suffix.</summary>
    public SourceFile? Find(string text, SourceFile from)
    {
        if (!GameFiles.CanBeName(text))
            return null;
        Ask(Link, from.Bundle, from.Folder, text);
        return game.Find(text, from.Bundle, from.Folder, out _);
    }

    /// <summary>The file that another one means by a name, ignoring a "#object" suffix. Warns if the name fits several equally well.</summary>
    /// <param name="name">The name.</param>
    /// <param name="from">The file that contains it.</param>
    /// <param name="line">Finds the line in that file.</param>
    public SourceFile? Resolve(string name, SourceFile from, Func<int?>? line = null)
    {
        if (!GameFiles.CanBeName(name))
            return null;
        // A rival changes warnings, but not the bundle. The check asks for it by HashRivals.
        Ask(earlier is null ? LinkAndRival : Link, from.Bundle, from.Folder, name);
        var found = game.Find(name, from.Bundle, from.Folder, out var rival);
        if (rival is not null)
            Warn(from, line?.Invoke(), $"'{name}' can be {found!.Name} or {rival.Name}, and is taken for the first");
        return found;
    }

    /// <summary>The file of the shader that another file means by its name; null if no file of the game has that shader.</summary>
    public SourceFile? FindShader(string name, SourceFile from)
    {
        if (!GameFiles.CanBeName(name))
            return null;
        Ask(ShaderName, name);
        return game.FindShader(name, from.Bundle, from.Folder);
    }

    /// <summary>The shader that a file holds. Main thread only.</summary>
    public Shader Load(SourceFile shader)
    {
        DependOn(shader.FullPath);
        return game.Load(shader);
    }

    /// <summary>The files in the folder of this one, itself included.</summary>
    public IReadOnlyList<SourceFile> FilesBeside(SourceFile file)
    {
        Ask(Folder, file.Folder);
        return game.FilesIn(file.Folder);
    }

    /// <summary>Records a warning about a file, which is still packed. Files that are only looked at are the concern of their own bundles.</summary>
    public void Warn(SourceFile file, int? line, string problem)
    {
        if (file.Bundle == bundle)
            AddWarning(line is null ? $"{file.FullPath}: {problem.ReplaceLineEndings(" ")}" : $"{file.FullPath}:{line}: {problem.ReplaceLineEndings(" ")}");
    }

    /// <summary>Whether the questions still have the same answers.</summary>
    /// <param name="haveSameNames">True if the game has the same names as in that run, so that only the content of files can differ.</param>
    internal bool AreCurrent(bool haveSameNames) =>
        answers.All(pair => (haveSameNames && pair.Key[0] != Content) || pair.Value == Answer(pair.Key));

    /// <summary>Changes when a name fits other files as well as before.</summary>
    internal string HashRivals()
    {
        var rivals = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var question in answers.Keys.Where(static question => question[0] == Link))
        {
            var details = question.Split('\t');
            game.Find(details[3], details[1], details[2], out var rival);
            if (rival is not null)
                rivals.Add($"{question}\t{rival.Name}");
        }
        return Hash(rivals);
    }

    private void Ask(char kind, params ReadOnlySpan<string> details) => answers.GetOrAdd($"{kind}\t{string.Join('\t', details!)}", Answer);

    private string Answer(string question)
    {
        var details = question.Split('\t');
        switch (question[0])
        {
            case OwnFiles:
                return Hash(game.FilesOf(bundle).Select(static file => file.Name));
            case Folder:
                return Hash(game.FilesIn(details[1]).Select(static file => file.Name));
            case Content:
                var file = new FileInfo(details[1]);
                if (file.Exists && file.ResolveLinkTarget(returnFinalTarget: true) is FileInfo target)
                    file = target;
                return file.Exists ? string.Create(CultureInfo.InvariantCulture, $"{file.Length} {file.LastWriteTimeUtc.Ticks}") : "";
            case Link or LinkAndRival:
                var found = game.Find(details[3], details[1], details[2], out var rival);
                return question[0] == Link ? $"{found?.Bundle}:{found?.Name}" : $"{found?.Bundle}:{found?.Name}:{rival?.Name}";
            default:
                return string.Join(':', game.FilesOfShader(details[1]).Select(static shader => $"{shader.Bundle}:{shader.Name}"));
        }
    }

    private static string Hash(IEnumerable<string> texts) => Hash128.Of(string.Join('\n', texts)).ToString();
}
