namespace Packer.Tests;

/// <summary>A fixture with temporary folders for a game's sources and the packer's output.</summary>
public abstract class PackerTest : EngineTest
{
    private readonly string root = Directory.CreateTempSubdirectory("packer").FullName;

    protected string Game => Path.Join(root, "game");

    protected string Output => Path.Join(root, "out");

    public override void Dispose()
    {
        Bundle.CloseAll(destroyObjects: true);
        Directory.Delete(root, recursive: true);
        base.Dispose();
    }

    protected void Write(string name, string text) => Write(name, System.Text.Encoding.UTF8.GetBytes(text));

    protected void Write(string name, byte[] content)
    {
        var path = Path.Join(Game, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, content);
    }

    protected PackResult Pack(string assetKey = "") => GamePacker.Pack(new PackOptions(Game, Output) { AssetKey = assetKey });

    protected string[] Files(string folder) =>
        [.. Directory.GetFiles(Path.Join(Output, folder), "*", SearchOption.AllDirectories)
            .Select(path => Path.GetRelativePath(Path.Join(Output, folder), path)).Order(StringComparer.Ordinal)];

    protected Bundle OpenPackaged(PackResult result, string bundle) =>
        Bundle.Open(Path.Join(Output, "packaged/AssetBundle", result.Bundles.Single(other => other.Name == bundle).FileName))!;
}
