using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Tests;

public sealed class BundleLifeTests : BundleTest
{
    private static readonly (string, string)[] Linked =
    [
        ("assets/a.asset", """{ "class": "Engine.Tests.Settings", "level": 1, "next": "b.asset" }"""),
        ("assets/b.asset", """{ "class": "Engine.Tests.Settings", "level": 2, "next": "a.asset" }"""),
    ];

    public BundleLifeTests()
    {
        // What earlier tests have left behind ends now.
        Bundle.SweepUnused();
        Frame.Run();
        Settings.Calls.Clear();
    }

    [Fact]
    public void Assets_that_refer_to_each_other_load_in_any_order_and_are_enabled_once()
    {
        var bundle = Open("a", Linked);
        var load = bundle.LoadAsync("a", typeof(Settings));
        while (!load.IsDone)
            Frame.Run();
        var a = (Settings)load.Asset!;
        Assert.Same(a, a.next!.next);
        Assert.Equal(["enable 1", "enable 2"], Settings.Calls.Order());
    }

    [Fact]
    public void Links_lead_to_other_bundles_that_were_opened_later()
    {
        var first = Open("a", Linked[0]);
        Open("b", Linked[1]);
        Assert.Equal(2, first.Load<Settings>("a")!.next!.level);
        Assert.Empty(TakeWarnings());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Closing_destroys_the_loaded_objects_or_leaves_them(bool destroy)
    {
        var bundle = Open("a", Linked);
        var asset = bundle.Load<Settings>("a");
        var running = bundle.LoadAsync("b", typeof(Settings));
        bundle.Close(destroy);
        Assert.True(bundle == null);
        Assert.Equal(destroy, asset == null);
        while (!running.IsDone)
            Frame.Run();
        Assert.Null(running.Asset);
        Assert.Equal(destroy ? 2 : 0, Settings.Calls.Count(call => call.StartsWith("disable", StringComparison.Ordinal)));
    }

    [Fact]
    public void Settings_of_the_program_get_the_values_of_their_files_again_but_for_those_that_outlive_a_game()
    {
        ProgramAssets.Open(Write("program", [.. Linked, ("assets/c.asset", $$"""{ "class": "{{typeof(Address)}}", "server": "built in" }""")]));
        var address = ProgramAssets.Load<Address>("c")!;
        address.server = "chosen";
        var (a, b) = (ProgramAssets.Load<Settings>("a")!, ProgramAssets.Load<Settings>("b")!);
        (a.level, a.nested.label, a.next) = (5, "changed", null);
        Assert.Equal("5 changed", a.Summary);
        ProgramAssets.Restore();
        Assert.Equal((1, new Nested().label, b, "chosen", "1 "), (a.level, a.nested.label, a.next, address.server, a.Summary));
        Assert.Same(a, ProgramAssets.Load<Settings>("a"));
        ProgramAssets.Close();
        Assert.Equal(["disable 1", "disable 2", "disable 2", "disable 5", "enable 1", "enable 1", "enable 2", "enable 2"], Settings.Calls.Order());
    }

    [Fact]
    public void Materials_and_the_clips_of_models_are_as_in_the_program_s_files_again()
    {
        ProgramAssets.Open(Write("program", ("assets/run.clip", """{ "WrapMode": "Loop" }"""), ("assets/fur.mat", """{ "shader": "Brennik/Lit", "values": { "_Smoothness": 0.5 }, "keywords": ["WET"] }""")));
        var clip = ProgramAssets.Load<AnimationClip>("run")!;
        clip.WrapMode = WrapMode.PingPong;
        var fur = ProgramAssets.Load<Material>("fur")!;
        var variant = Material.DerivedFrom(fur);
        fur.SetFloat("_Smoothness", 1f);
        fur.SetColor("_MainColor", Color.Black);
        fur.DisableKeyword("WET");
        fur.RenderQueue = 3000;
        ProgramAssets.Restore();
        Assert.Equal(WrapMode.Loop, clip.WrapMode);
        Assert.Equal((0.5f, Vector4.One, true, fur.Shader.RenderQueue), (variant.GetFloat("_Smoothness"), variant.GetVector("_MainColor"), variant.IsKeywordEnabled("WET"), fur.RenderQueue));
        ProgramAssets.Close();
    }

    [Fact]
    public void A_destroyed_asset_is_reloaded()
    {
        var bundle = Open("a", ("assets/a.txt", "a"));
        var first = bundle.Load<TextAsset>("a");
        Assert.Same(first, bundle.Load<TextAsset>("a"));
        EngineObject.DestroyNow(first);
        Assert.NotSame(first, bundle.Load<TextAsset>("a"));
        Assert.Equal("a", bundle.Load<TextAsset>("a")!.Text);
    }

    [Fact]
    public void The_sweep_unloads_what_nobody_uses()
    {
        var bundle = Open("a", ("assets/used.asset", """{ "class": "Engine.Tests.Settings", "level": 1 }"""), ("assets/unused.asset", """{ "class": "Engine.Tests.Settings", "level": 2 }"""));
        var used = bundle.Load<Settings>("used")!;
        LoadAndForget(bundle);
        Bundle.SweepUnused();
        Frame.Run();
        Assert.Equal(["enable 1", "enable 2", "disable 2"], Settings.Calls);
        Assert.Same(used, bundle.Load<Settings>("used"));
        LoadAndForget(bundle);
        Assert.Equal("enable 2", Settings.Calls[^1]);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void LoadAndForget(Bundle bundle) => bundle.Load<Settings>("unused");

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_asset_that_somebody_keeps_does_not_keep_its_closed_bundle(bool destroyObjects)
    {
        var (asset, bundle) = LoadAndClose(destroyObjects);
        // A worker may still be busy with it.
        RunUntil(() =>
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            return !bundle.TryGetTarget(out _);
        });
        GC.KeepAlive(asset);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private (EngineObject, WeakReference<Bundle>) LoadAndClose(bool destroyObjects)
    {
        var bundle = Open("a", ("assets/thing.prefab", "{}"));
        var asset = bundle.Load<GameObject>("thing")!;
        bundle.Close(destroyObjects);
        return (asset, new WeakReference<Bundle>(bundle));
    }
}
