using System.Text.RegularExpressions;
using SrpEngine;

namespace Runtime.Tests;

/// <summary>An author starts every component as <c>{}</c> and fills it in afterwards, so none may throw for what it still lacks.</summary>
public sealed partial class DefaultComponentTests : AssetTest
{
    /// <summary>These own the state of the whole client.</summary>
    internal static readonly Type[] Hosts = [typeof(GameRoot), typeof(SRPEngine), typeof(Scheduler), typeof(SdkScheduler), typeof(LuaLooper)];

    internal static readonly Type[] Components =
    [
        .. typeof(GameRoot).Assembly.GetExportedTypes().Except(Hosts)
            .Where(static type => type.IsSubclassOf(typeof(Component)) && type is { IsAbstract: false, IsGenericType: false }),
    ];

    /// <summary>An exception in the log, other than that by which a list asks for its scroll view.</summary>
    [GeneratedRegex(@"^\w+Exception(?!.* has no scroll view)")]
    private static partial Regex Thrown { get; }

    protected override void MakePackagedFiles()
    {
        WriteGame("pack.json", """{ "bundles": { "props": "props" } }""");
        foreach (var type in Components)
            WriteGame($"props/{type.FullName}.prefab", $$"""{ "{{type.FullName}}": {} }""");
        Pack();
    }

    /// <summary>What a first life leaves behind may be shared from then on; a second one must add nothing to it.</summary>
    [Fact]
    public void Every_component_goes_through_two_lives_with_its_defaults_and_leaves_nothing_behind()
    {
        var pipeline = DataAsset.Create<QelRenderPipelineAsset>();
        GraphicsSettings.PipelineAsset = pipeline;
        SRPEngine.StartUpEngine();
        using var ui = new UiScreen(width: 16, height: 16);
        var faults = new List<string>();

        LiveAll();
        var before = InUse();
        LiveAll();
        Assert.Equal(before, InUse());

        SRPEngine.DisposeEngine();
        GraphicsSettings.PipelineAsset = null;
        EngineObject.DestroyNow(pipeline);
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        void LiveAll() => Array.ForEach(Components, Live);

        void Live(Type type)
        {
            var prefab = Load("props", $"props/{type.FullName}.prefab".ToLowerInvariant()).GetObject<GameObject>()!;
            Assert.True(prefab.GetComponent(type) != null, $"{type} can't be stored in a prefab.");
            var instance = EngineObject.Instantiate(prefab, ui.Root.Transform);
            Frame.Run();
            instance.OrNull()?.SetActive(false);
            instance.OrNull()?.SetActive(true);
            Frame.Run();
            EngineObject.DestroyNow(instance);
            Frame.Run();
            faults.AddRange(TakeErrors().Where(static error => Thrown.IsMatch(error)).Select(error => $"{type}: {error}").Distinct());
        }
    }

    private static (int Materials, int Textures, int Overrides) InUse()
    {
        // Finalisers queue what the next frames release.
        for (var i = 0; i < 3; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            Frame.Run();
        }
        return (Material.Count, MemoryCounters.TextureCount, Overridable.Count);
    }
}
