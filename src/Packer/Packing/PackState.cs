using System.Globalization;
using System.Text;
using Scripting;

namespace Packer;

/// <summary>
/// What earlier runs have made, and from which answers, so that only what would come out differently is made again. A text file with
/// a line for each bundle, and lines below it for its questions and warnings.
/// </summary>
internal sealed class PackState
{
    // What a line begins with.
    private const char Bundle = '>';
    private const char MakingWarning = '!';
    private const char CheckingWarning = '?';

    // Where a bundle is.
    private const string InOutput = "output";
    private const string Staged = "staged";

    private readonly string path;
    private readonly StagingFolder staging;
    private readonly string version;
    private readonly string names;
    private readonly Dictionary<string, Entry> entries = [];

    /// <param name="path">The file.</param>
    /// <param name="game">The game's files.</param>
    /// <param name="options">What to pack.</param>
    /// <param name="staging">Where bundles may be.</param>
    public PackState(string path, GameFiles game, PackOptions options, StagingFolder staging)
    {
        this.path = path;
        this.staging = staging;
        names = game.HashNames();
        // The packer, the engine, the game's classes, and the scripts that come with them.
        Type[] programs = [typeof(PackState), typeof(BundleWriter), typeof(Brennik.AssetBundleManifestExtension), typeof(BaseScripts)];
        version = Hash128.Of(string.Join('\n', [.. programs.Select(static type => type.Module.ModuleVersionId.ToString()), game.Folder, options.AssetKey])).ToString();
        if (File.Exists(path))
            Load(File.ReadAllLines(path), game);
    }

    /// <param name="Bundle">The bundle.</param>
    /// <param name="Making">What its importers have asked and warned of.</param>
    /// <param name="Checking">What the check of its data has asked besides, and warned of.</param>
    /// <param name="CheckedContent">A hash of what the check has seen in bundles; empty if there was no check.</param>
    /// <param name="IsStaged">True if the file is in the staging folder, false if it is in the output.</param>
    public sealed record Entry(PackedBundle Bundle, BundleInputs Making, BundleInputs Checking, string CheckedContent, bool IsStaged);

    /// <summary>True if the game has the same files in the same bundles as it had then.</summary>
    public bool HasSameNames { get; private set; }

    public Entry? Find(string bundle) => entries.GetValueOrDefault(bundle);

    public void Save(IEnumerable<Entry> entries)
    {
        var text = new StringBuilder($"{version}\t{names}\n");
        foreach (var entry in entries)
        {
            var (bundle, making, checking, content, isStaged) = entry;
            text.Append(Bundle).AppendJoin('\t', [bundle.Name, bundle.Hash.ToString(), bundle.Size.ToString(CultureInfo.InvariantCulture), isStaged ? Staged : InOutput, content, .. bundle.Uses]).Append('\n');
            foreach (var (question, answer) in making.Answers)
                text.Append(question).Append('\t').Append(answer).Append('\n');
            foreach (var warning in making.Warnings)
                text.Append(MakingWarning).Append(warning).Append('\n');
            foreach (var warning in checking.Warnings)
                text.Append(CheckingWarning).Append(warning).Append('\n');
        }
        // It is replaced as a whole, so that a run that is killed leaves one that can be read.
        var file = staging.NewPath();
        File.WriteAllText(file, text.ToString());
        File.Move(file, path, overwrite: true);
    }

    private void Load(string[] lines, GameFiles game)
    {
        var head = lines.Length > 0 ? lines[0].Split('\t') : [];
        if (head.Length != 2 || head[0] != version)
            return;
        HasSameNames = head[1] == names;
        Entry? last = null;
        foreach (var line in lines.AsSpan(1))
        {
            switch (line[0])
            {
                case Bundle:
                    var parts = line[1..].Split('\t');
                    Hash128.TryParse(parts[1], out var hash);
                    var bundle = new PackedBundle(parts[0], hash, long.Parse(parts[2], CultureInfo.InvariantCulture), parts[5..]);
                    var making = new BundleInputs(bundle.Name, game);
                    entries[bundle.Name] = last = new Entry(bundle, making, new BundleInputs(bundle.Name, game, making), parts[4], IsStaged: parts[3] == Staged);
                    break;
                case MakingWarning:
                    last!.Making.AddWarning(line[1..]);
                    break;
                case CheckingWarning:
                    last!.Checking.AddWarning(line[1..]);
                    break;
                default:
                    var end = line.LastIndexOf('\t');
                    last!.Making.AddAnswer(line[..end], line[(end + 1)..]);
                    break;
            }
        }
    }
}
