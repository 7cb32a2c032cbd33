namespace Benchmarks;

/// <summary>The assets of the packed sample game, for benchmarks that use them without its scripts.</summary>
internal static class SampleAssets
{
    public const string Package = "out/game/packaged";

    public static void OpenAll()
    {
        foreach (var file in Directory.GetFiles(Package, "*", SearchOption.AllDirectories).Where(static name => !Path.HasExtension(name)))
            Bundle.Open(file);
    }

    public static T Load<T>(string name) where T : EngineObject => Bundle.All.First(bundle => bundle.Contains(name)).Load<T>(name)!;
}
