using Packer;
using SrpEngine;
using SrpEngine.Modules;

namespace Benchmarks;

/// <summary>The worst frame when all reduced meshes of a left scene reach the end of their cache time together.</summary>
internal sealed class ReleasedMeshes : Benchmark
{
    private const int Count = 3000;

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        using var folder = new TemporaryFolder();
        var bundle = Bundle.Open(Pack(folder.Path))!;
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        var loader = new AssetABDelegateLoader { loadSetting = new() { loadAssetPerFrame = Count, cacheTime = 0.2f } };
        var first = bundle.LoadAll(bundle.AssetNames[0], typeof(Mesh))[0];
        var meshName = first.Name;
        Bundle.Unload(first);
        Measure(50); // warms up the JIT compiler
        Report.AtMost($"longest frame while the cache time of {Count:N0} meshes ends", Measure(Count), "ms", 4);
        loader.Dispose();

        double Measure(int count)
        {
            var meshes = new List<EngineObject>();
            foreach (var name in bundle.AssetNames.Take(count))
                loader.LoadObject("meshes", name, meshName, typeof(Mesh), mesh => meshes.Add(mesh!));
            loader.OnBundleLoaded("meshes", bundle);
            while (meshes.Count < count)
                Frame.Run();
            meshes.ForEach(loader.ReleaseObject);
            var longest = 0.0;
            while (!meshes.TrueForAll(static mesh => mesh.IsDestroyed))
            {
                var start = Timing.ThreadTime;
                Frame.Run();
                longest = Math.Max(longest, (Timing.ThreadTime - start).TotalMilliseconds);
            }
            return longest;
        }
    }

    private static string Pack(string folder)
    {
        var game = Directory.CreateDirectory(Path.Join(folder, "game")).FullName;
        File.WriteAllText(Path.Join(game, PackSettings.FileName), """{ "bundles": { "": "all" } }""");
        var model = new DirectoryInfo("game/models").GetFiles("*.glb").MinBy(static file => file.Length)!;
        for (var i = 0; i < Count; i++)
            model.CopyTo(Path.Join(game, $"mesh{i}.glb"));
        var result = GamePacker.Pack(new PackOptions(game, Path.Join(folder, "out")));
        return Path.Join(folder, "out/download", result.Bundles[0].Name);
    }
}
