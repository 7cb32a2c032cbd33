using Runtime.Tests.Actors;

namespace Runtime.Tests.Assets;

public sealed class PoolWaitTests : PresentationTest
{
    private static readonly AssetID Stone = new("props", "stone.mat");

    protected override Dictionary<string, string> Files => new() { ["stone.mat"] = """{ "shader": "Brennik/Unlit" }""" };

    [Fact]
    public void A_wait_and_a_callback_share_a_material_until_both_have_freed_it()
    {
        Material? called = null;
        var wait = MaterialPool.Instance.Load(Stone);
        MaterialPool.Instance.Load(Stone, material => called = material);
        RunUntil(() => !wait.StillWaiting && called != null);
        Assert.Same(called, wait.LoadedObject);

        MaterialPool.Instance.Free(called, destroy: true);
        RunSeconds(1.5f);
        Assert.Equal(["props"], OpenBundles());
        MaterialPool.Instance.Free(called, destroy: true);
        RunSeconds(1.5f);
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void A_wait_for_an_asset_of_another_kind_ends_with_an_error()
    {
        var wait = FontPool.Instance.Load(Stone);
        RunUntil(() => !wait.StillWaiting);
        Assert.Null(wait.LoadedObject);
        Assert.Contains("stone.mat", wait.Error);
    }
}
