using System.Text;

namespace Engine.Tests;

/// <summary>Writes bundles into a folder of its own and closes all at the end.</summary>
public abstract class BundleTest : EngineTest
{
    private readonly List<string> warnings = [];

    protected BundleTest() => Log.Written += NoteWarning;

    protected string Folder { get; } = Directory.CreateTempSubdirectory("bundles").FullName;

    public override void Dispose()
    {
        Log.Written -= NoteWarning;
        Bundle.CloseAll(destroyObjects: true);
        Directory.Delete(Folder, recursive: true);
        base.Dispose();
    }

    protected string[] TakeWarnings()
    {
        var taken = warnings.ToArray();
        warnings.Clear();
        return taken;
    }

    /// <summary>Writes a bundle of text assets, and of scenes, prefabs and data in their text form.</summary>
    protected string Write(string bundle, params (string Name, string Text)[] assets)
    {
        var writer = new BundleWriter(bundle);
        foreach (var (name, text) in assets)
        {
            var bytes = Encoding.UTF8.GetBytes(text);
            var kind = Path.GetExtension(name) switch
            {
                ".prefab" => "template",
                ".scene" => "scene",
                ".asset" => "data",
                ".mat" => "material",
                ".clip" => "animation",
                _ => "text",
            };
            writer.Add(name, kind, Path.GetFileNameWithoutExtension(name), kind == "text" ? bytes : DataText.Parse(bytes).Data);
        }
        var path = Path.Combine(Folder, bundle);
        File.WriteAllBytes(path, writer.ToBytes());
        return path;
    }

    protected Bundle Open(string bundle, params (string Name, string Text)[] assets) => Bundle.Open(Write(bundle, assets))!;

    private void NoteWarning(string message, string trace, LogKind kind)
    {
        if (kind == LogKind.Warning)
            warnings.Add(message);
    }
}
