using System.Text;
using Packer;
using static Testing.GuiUser;

namespace Runtime.Tests.DevTools;

public sealed class LoginTests : DevToolsTest
{
    private const string Bundle = "LuaAssetBundle/lua/lib";
    private const string List = "LuaAssetBundle/lua_md5_list.txt";

    private readonly string defaultUrl = HostSettings.Current.DevelopmentInitUrl;
    private readonly ContentServer server;

    public LoginTests()
    {
        Write("pack.json", """{ "bundles": { "props": "props" }, "download": ["props"] }""");
        Write("props/box.prefab", "{}");
        Write("lua/lib/startup.lua", "build = 'new'");
        Write("lua/my ui/main.lua", "");
        GamePacker.Pack(new PackOptions(Sources, Output + "/newer"));
        server = new ContentServer(Output + "/newer/download");
        Offer("query", $$"""{"param_list":{"update_url":"{{server.Url.Replace("/", "\\/")}}","lua_version":7},"update_url":"x"}""");
        HostSettings.Current.DevelopmentInitUrl = server.Url + "/query";
        Manager.ForceOpenGUI();
    }

    public override void Dispose()
    {
        HostSettings.Current.DevelopmentInitUrl = defaultUrl;
        server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void The_login_comes_before_the_scripts_and_starts_those_it_has_downloaded()
    {
        PlayAndUpdate();
        Assert.Null(GameRoot.Instance!.LuaState);
        Find("version=7");
        Click("快速登陆");
        Assert.Equal("new", State["build"]);
        Assert.Equal("1", Preferences.GetString("is_quick_login"));

        RuntimeGmView.ReadLuaAssetBundle();
        Assert.Equal("build = 'new'", File.ReadAllText(User + "/Lua/lib/startup.lua"));
    }

    [Theory]
    [InlineData(Bundle, "not the bundle", "doesn't match its hash")]
    [InlineData(Bundle, null, "can't be downloaded")]
    [InlineData(List, "<html>Sign in to this network</html>", "line 1")]
    [InlineData(List, "lua/../../../../x 0123456789abcdef0123456789abcdef", "line 1")]
    [InlineData(List, "", "doesn't match the hash list")]
    [InlineData("LuaAssetBundle/LuaAssetBundle.lua", "<html>", "doesn't match the hash list")]
    [InlineData("AssetBundle.lua", "<html>", "not a manifest")]
    public void A_bad_update_changes_no_manifest_and_the_old_scripts_start(string file, string? content, string error)
    {
        if (content is null)
            server.Break(file, new Fault { CutAfter = 10 });
        else
            Offer(file, content);
        PlayAndUpdate();
        Assert.Contains(error, Assert.Single(TakeErrors()));
        Assert.False(File.Exists(LuaBundleFiles.CachedManifest));
        Click("正常登陆");
        Assert.Equal("old", State["build"]);
    }

    [Fact]
    public void A_stalled_update_blocks_the_login_until_it_is_skipped()
    {
        server.Responded += (_, _) => server.BytesPerSecond = 1;
        Offer(List, new string('\n', 100_000));
        Play("build = 'old'");
        RunUntil(() => Manager.LoginView.State != DownloadState.FINISH);
        Click("正常登陆");
        Assert.Null(GameRoot.Instance!.LuaState);
        Click("跳过更新");
        Click("正常登陆");
        Assert.Equal("old", State["build"]);
    }

    [Fact]
    public void Without_a_server_the_game_starts_from_local_files()
    {
        server.Dispose();
        Play("build = 'old'");
        RunUntil(() => Manager.GetDebugGUI().LogWindow.ErrorCount > 0);
        Assert.Contains("request query url fail", Assert.Single(TakeErrors()));
        Write("lua/lib/startup.lua", "build = 'local'");
        Click("开发者模式");
        Click("使用本地Lua");
        Click("正常登陆");
        Assert.Equal("local", State["build"]);

        Lua("reflect('Brennik.RuntimeReconnect').Instance:CacheLuaLastWriteTime('lib/startup')");
        Edit("lua/lib/startup.lua", "");
        Assert.Equal(("lib.startup|", ""), (RuntimeReconnect.Instance.GetHotupdateList(), RuntimeReconnect.Instance.GetHotupdateList()));
    }

    [Fact]
    public void A_server_with_the_packaged_scripts_leaves_no_manifest_that_could_go_stale()
    {
        PlayAndUpdate("build = 'new'");
        Assert.False(File.Exists(LuaBundleFiles.CachedManifest));
    }

    [Fact]
    public void A_restart_before_play_offers_the_login_again()
    {
        PlayAndUpdate();
        SrpEngine.SRPEngine.StartUpEngine();
        var profiler = SrpEngine.Analyze.RendererProfilerMgr.Instance;
        GameRoot.Instance!.Restart();
        Assert.True(Manager.LoginView.IsOpening() && Manager.LoginView.IsWaitingForLogin);

        // The render engine runs on, so the profiler with which its modules have registered must stay.
        Assert.Same(profiler, SrpEngine.Analyze.RendererProfilerMgr.Instance);
        RunUntil(() => Manager.LoginView.State != DownloadState.FINISH);
    }

    [Fact]
    public void Only_a_real_build_stamp_counts_and_polling_outlives_failures()
    {
        server.Break("auto_build_time.txt", new Fault { Status = 500, Times = 1 });
        Offer("auto_build_time.txt", "first, by somebody");
        Play("");
        RunUntil(() => Manager.GetCurUseSVNTime().Length > 0);
        Offer("auto_build_time.txt", "second");
        RunUntil(() => Manager.GetNewSVNTime() == "second");
        Assert.Equal("first", Manager.GetCurUseSVNTime());
    }

    [Fact]
    public void The_scene_viewers_loader_retries_a_failed_download()
    {
        PlayAndUpdate();
        var loader = RuntimeGUIResMgr.Instance;
        loader.Startup();
        server.Break("props", new Fault { Status = 500, Times = 1 });
        Assert.Null(loader.LoadPrefab("props", "box.prefab"));
        Assert.Equal(2, TakeErrors().Length);
        Assert.NotNull(loader.LoadPrefab("props", "box.prefab"));
    }

    private void Offer(string name, string text) => server.Offer(name, Encoding.UTF8.GetBytes(text));

    private void PlayAndUpdate(string packagedScript = "build = 'old'")
    {
        // What the test has written comes from the server alone.
        Play(packagedScript, packSettings: "{}");
        RunUntil(() => Manager.GetCurUseSVNTime().Length > 0 && Manager.LoginView.State == DownloadState.FINISH);
    }
}
