namespace Packer;

/// <summary>The load context of an import settings file: it has no references, and every problem is an error with its line.</summary>
internal sealed class SettingsContext(string path, DataText text, DataReader reader) : LoadContext
{
    public override EngineObject? Follow(string link, Type type) => null;

    protected override void OnProblem(int offset, string problem) =>
        throw new PackException($"{path}:{text.LineAt(offset - reader.Start)}: {problem}");
}
