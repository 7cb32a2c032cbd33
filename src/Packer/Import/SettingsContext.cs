namespace Packer;

/// <summary>The load context of an import settings file: it has no references, and every problem is an error with its line.</summary>
internal sealed class SettingsContext(string path, DataText text, DataReader reader) : LoadContext
{
    /// <summary>Reads the text of a settings file, which has to be an object.</summary>
    public static SettingsContext Open(SourceFile file, out DataReader reader)
    {
        var text = DataImporter.Parse(file);
        reader = new DataReader(text.Data);
        return reader.Tag == DataTag.Object
            ? new SettingsContext(file.FullPath, text, reader)
            : throw new PackException($"{file.FullPath}:{text.LineAt(0)}: an object in braces is expected");
    }

    public override EngineObject? Follow(string link, Type type, int position) => null;

    protected override void OnProblem(int offset, string problem) =>
        throw new PackException($"{path}:{text.LineAt(offset - reader.Start)}: {problem}");
}
