namespace Packer;

/// <summary>A bundle in the making. Its objects go into a file at once, so that it can be larger than the memory.</summary>
internal sealed class BundleFile(string name, GameFiles game, StagingFolder staging) : IDisposable
{
    private readonly SortedSet<string> uses = new(StringComparer.Ordinal);
    private readonly SortedSet<string> errors = new(StringComparer.Ordinal);
    private FileStream? body;
    private BundleWriter? writer;

    public string Name { get; } = name;

    /// <summary>What its importers ask and warn of.</summary>
    public BundleInputs Inputs { get; } = new(name, game);

    /// <summary>Why the bundle can't be made, a line for each fault.</summary>
    public IReadOnlyCollection<string> Errors => errors;

    /// <summary>The finished bundle; null if there are errors.</summary>
    public PackedBundle? Result { get; private set; }

    public void Fail(string error)
    {
        lock (errors)
            errors.Add(error);
    }

    /// <summary>Adds the objects of the next file.</summary>
    public void Add(SourceFile file, IReadOnlyList<PackedObject> objects) => Write(() =>
    {
        writer ??= new BundleWriter(Name, body = staging.CreateTemporary());
        foreach (var item in objects)
        {
            writer.Add(file.AssetName, item.Kind, item.Name, item.Content, item.Links);
            if (!UnpackLimit.Allows(item.Content.Size))
                Inputs.Warn(file, null, $"the game only loads it if the field maxUnpackedMegabytes of 'host' is raised, since it has more than {UnpackLimit.Megabytes} MB");
            uses.UnionWith(item.Links.Select(link => game.Get(link).Bundle));
            if (Name == GameFiles.ProgramBundle)
                WarnOfLinksIntoBundles(file, item);
        }
    });

    public void Finish() => Write(() =>
    {
        uses.Remove(Name);
        uses.Remove(GameFiles.ProgramBundle);
        Result = staging.Add(Name, writer!, [.. uses]);
        if (Name != GameFiles.ProgramBundle && !UnpackLimit.Allows(Result.Size))
            Inputs.AddWarning($"The bundle '{Name}' can only be downloaded if the field maxUnpackedMegabytes of 'host' is raised, since it has more than {UnpackLimit.Megabytes} MB");
    });

    public void Dispose() => body?.Dispose();

    /// <summary>Does nothing once there is an error.</summary>
    private void Write(Action write)
    {
        if (errors.Count > 0)
            return;
        try
        {
            write();
        }
        catch (InvalidDataException e)
        {
            Fail($"The game couldn't open the bundle '{Name}': {e.Message}. {PackSettings.FileName} can divide its files among several.");
        }
    }

    /// <summary>The program's assets are in no manifest, so nothing opens the bundles that they refer to.</summary>
    private void WarnOfLinksIntoBundles(SourceFile file, PackedObject item)
    {
        foreach (var target in item.Links.Select(game.Get).Where(static target => target.Bundle != GameFiles.ProgramBundle))
            Inputs.Warn(file, null, $"it is part of the program, so '{target.Name}' will be missing unless scripts have opened the bundle '{target.Bundle}'");
    }
}
