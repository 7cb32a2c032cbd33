using SrpEngine;
using SrpEngine.Modules;

namespace Runtime.Tests.Render.Visibility;

public sealed class RecycleBinTests : RuntimeTest
{
    private readonly AssetRecycleBin bin;
    private readonly List<string> calls = [];
    private readonly Mesh mesh = new();

    public RecycleBinTests()
    {
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        bin = AssetRecycleBin.Instance;
        bin.assetBundleAddRefDel = name => calls.Add("+" + name);
        bin.assetBundleDelRefDel = name => calls.Add("-" + name);
        bin.RegisterAssetBundle("b");
    }

    [Fact]
    public void An_asset_stays_by_how_often_it_was_recycled_and_the_bundle_is_held_meanwhile()
    {
        bin.Recycle("b", "rare", mesh);
        for (var i = 0; i < 2; i++)
        {
            bin.Recycle("b", "popular", mesh);
            Assert.Same(mesh, bin.TryRevert("b", "popular"));
        }
        bin.Recycle("b", "popular", mesh);
        Assert.Equal([12f, 180f, 1200f], [bin.CalcCacheTime(0), bin.CalcCacheTime(3), bin.CalcCacheTime(50)]);

        bin.Rate = 100;
        RunSeconds(1.7f);
        Assert.Null(bin.TryRevert("b", "rare"));
        Assert.Equal(["+b"], calls);
        RunSeconds(0.2f);
        Assert.Equal(["+b", "-b"], calls);
    }

    [Fact]
    public void Bad_calls_are_refused_and_a_second_recycling_keeps_one_place()
    {
        Assert.False(bin.Recycle("", "a", mesh) || bin.Recycle("other", "a", mesh) || bin.Recycle("b", "a", null));
        Assert.True(bin.Recycle("b", "a", new Mesh()) && bin.Recycle("b", "a", mesh));
        Assert.Equal(4, TakeErrors().Length);
        Assert.Same(mesh, bin.TryRevert("b", "a"));
        Assert.Equal(["+b", "-b"], calls);
    }

    [Fact]
    public void The_window_lists_what_waits()
    {
        TestDisplay.Resize(1024, 400);
        bin.Rate = 0;
        bin.Recycle("b", "a", mesh);
        Gui.Pass += bin.DrawWindow;
        try
        {
            GuiUser.Click("展开");
            GuiUser.Find("b/a  次数：1  Timer:120s");
            GuiUser.Click("升序");
            Assert.DoesNotContain(GuiUser.Texts, static text => text.StartsWith("b/a", StringComparison.Ordinal));
        }
        finally
        {
            Gui.Pass -= bin.DrawWindow;
        }
    }
}
