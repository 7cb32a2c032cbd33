using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using Packer;
using Scripting;
using SrpEngine;

namespace Runtime.Tests.Host;

public sealed class GameRootTests : HostTest
{
    [Fact]
    public void Scripts_start_and_receive_frame_focus_and_pause_callbacks()
    {
        Play("""
            calls = {}
            local function note(name) return function(value) calls[#calls + 1] = value == nil and name or name .. tostring(value) end end
            UpdateBeat:Add(note("beat"))
            GameUpdate = note("update")
            GameFocus = note("focus ")
            GamePause = note("pause ")
            """);
        Lua("calls = {}");
        Frame.Run();
        Application.SetFocus(false);
        Application.SetFocus(true);
        Application.SetPaused(true);
        Application.SetPaused(false);
        Assert.Equal("beat,update,focus false,focus true,pause true,pause false", Lua("return table.concat(calls, ',')"));
        Assert.True((bool)State["GAME_ASSETBUNDLE"]! && (bool)State["PLATFORM_ANDROID"]!);
        Assert.Null(State["AddLuaBundle"]);
    }

    [Fact]
    public void A_failed_start_logs_file_and_line_and_the_client_stays_up()
    {
        Play("""
            UpdateBeat:Add(function() beats = (beats or 0) + 1 end)
            error("in the start")
            """);
        Assert.Contains("lib/startup.lua:2: in the start", Assert.Single(TakeErrors()));
        Frame.Run();
        Assert.NotNull(State["beats"]);
        Assert.Equal(0, GameRoot.Instance!.GetMainRoleLevel());
    }

    [Fact]
    public void A_corrupt_downloaded_manifest_falls_back_to_the_packaged_one()
    {
        Preferences.SetString("GameRootPackageVersion", Application.Version);
        Directory.CreateDirectory(User + "/BundleCache/LuaAssetBundle");
        File.WriteAllText(User + "/BundleCache/LuaAssetBundle/LuaAssetBundle.lua", "return { bundleInfos =");
        Play("started = true");
        Assert.Contains("LuaAssetBundle.lua:1:", Assert.Single(TakeErrors()));
        Assert.Equal(true, State["started"]);
    }

    [Fact]
    public void Downloaded_scripts_that_fail_late_and_fetch_themselves_again_restart_the_game_only_once()
    {
        Preferences.SetString("GameRootPackageVersion", Application.Version);
        Play("""
            local File, path = Std.IO.File, "/LuaAssetBundle/LuaAssetBundle.lua"
            local list = Engine.Application.PersistentDataFolder .. "/BundleCache" .. path
            UtilHost.CacheData("starts", (UtilHost.GetCacheData("starts") or 0) + 1)
            Wait.Run(function()
                Wait.Frame()
                if not File.Exists(list) then
                    Std.IO.Directory.CreateDirectory(Std.IO.Path.GetDirectoryName(list))
                    File.WriteAllBytes(list, File.ReadAllBytes(Engine.Application.StreamingAssetsFolder .. "/AssetBundle" .. path))
                    GameRoot.Instance:Restart()
                end
            end)
            error("late")
            """);
        RunFrames(60);
        Assert.Equal(3d, UtilHost.GetCacheData("starts"));
        Assert.Single(TakeErrors());
        UtilHost.DelCacheData("starts");
    }

    [Fact]
    public void Errors_in_frames_and_beats_leave_the_others_running()
    {
        Play("""
            local count = 0
            function GameUpdate()
                count = count + 1
                frames = count
                if count == 3 then error("in a frame") end
            end
            UpdateBeat:Add(function() if count == 4 then error("in a beat") end end)
            UpdateBeat:Add(function() beats = (beats or 0) + 1 end)
            """);
        for (var i = 0; i < 6; i++)
            Frame.Run();
        var errors = TakeErrors();
        Assert.Equal(2, errors.Length);
        Assert.Contains("lib/startup.lua:5: in a frame", errors[0]);
        Assert.Contains("lib/startup.lua:7: in a beat", errors[1]);
        Assert.Equal(State["frames"], State["beats"]);
    }

    [Theory]
    [InlineData("UpdateBeat:Add(function() if go then go = nil; GameRoot.Instance:Restart() end end)")]
    [InlineData("Scheduler.AddFrameListener(function() if go then go = nil; GameRoot.Instance:Restart() end end)")]
    [InlineData("function GameUpdate() if go then go = nil; GameRoot.Instance:Restart() end end")]
    [InlineData("Scheduler.AddFrameListener(function() if go then go = nil; Scheduler.Delay(function() GameRoot.Instance:Restart() end) end end)")]
    [InlineData("Engine.GameObject.New('button'):AddComponent(Engine.UI.Button):AddClickListener(function() GameRoot.Instance:Restart() end)")]
    [InlineData("""
        local client = NetClient.New()
        client:ListenMessage(function(message) if message == "restart" then GameRoot.Instance:Restart() end end)
        connecting = true
        client:Connect("127.0.0.1", PORT, function()
            connecting = nil
            client:StartReceive()
            UpdateBeat:Add(function() if go then go = nil; client:SendMsg("restart") end end)
        end)
        function GameStop() client:Disconnect() end
        """)]
    public void A_restart_may_come_from_anywhere_and_leaves_nothing_behind(string way)
    {
        using var server = new ChatServer();
        Play(way.Replace("PORT", server.Port.ToString(CultureInfo.InvariantCulture)));
        var memory = 0L;
        for (var restart = 0; restart < 100; restart++)
        {
            var old = State;
            State["go"] = true;
            if (GameObject.Find("button") is { } button)
                MainThread.Post(button.GetComponent<Button>()!.Click.Invoke);
            RunUntil(() => GameRoot.Instance is { LuaState: { } state } && state != old);
            Frame.Run();
            Assert.False(old.IsAlive);
            Assert.True(State.IsAlive);
            if (restart == 20)
                memory = GC.GetTotalMemory(forceFullCollection: true);
        }
        // The last game hangs up before the server closes, or the socket's thread would log a lost connection at some later time.
        RunUntil(() => State["connecting"] is null);
        Lua("if GameStop then GameStop() end");
        var growth = GC.GetTotalMemory(forceFullCollection: true) - memory;
        Assert.True(growth < 2_000_000, $"80 restarts keep {growth:N0} bytes");
        Assert.Single(GameObject.Find("GameRoot")!.GetComponents<LuaLooper>());
        Assert.Equal(["Scheduler", "SRPEngine", "GameRoot"], Scenes.Kept.Roots.Concat(Scenes.KeptInGame.Roots).Select(root => root.Name));
    }

    [Fact]
    public void A_list_that_still_scrolls_gets_no_new_cells_after_a_restart()
    {
        Play("");
        var canvas = new GameObject("canvas").AddComponent<Canvas>().Transform;
        RectTransform Add(string name, Transform parent)
        {
            var rect = (RectTransform)new GameObject(name, typeof(RectTransform)).Transform;
            rect.SetParent(parent, keepWorldTransform: false);
            rect.SizeDelta = new Vector2(100, 100);
            return rect;
        }
        var scroll = Add("list", canvas).GameObject.AddComponent<ScrollRect>();
        scroll.Content = Add("content", scroll.Transform);
        var list = scroll.GameObject.AddComponent<GridView>();
        (list.scrollDirection, list.cellSize) = (ScrollDirectionEnum.Vertical, new Vector2(100, 20));
        var source = scroll.GameObject.AddComponent<PageViewSimpleDelegate>();
        (source.cellPrefab, source.NumberOfCellsDel) = (Add("cell", canvas).GameObject, static () => 100);
        list.Reload();
        Frame.Run();
        Assert.NotEmpty(list.ActiveCells);

        GameRoot.Instance!.Restart();
        EngineObject.DestroyNow(source.cellPrefab);
        scroll.NormalizedPosition = new Vector2(0f, 0.5f);
        Frame.Run();
        Assert.Empty(TakeErrors());
    }

    [Fact]
    public void Nothing_runs_after_the_stop_and_a_stopping_game_may_ask_for_a_restart_itself()
    {
        Play("""
            UtilHost.CacheData("starts", (UtilHost.GetCacheData("starts") or 0) + 1)
            local stopped = false
            function GameStop() stopped = true; GameRoot.Instance:Restart() end
            function GameUpdate() if stopped then print_error("update") end end
            UpdateBeat = require("base.beat").New()
            UpdateBeat:Add(function() if go then go = nil; GameRoot.Instance:Restart() end end)
            UpdateBeat:Add(function() if stopped then print_error("beat") end end)
            LateUpdateBeat:Add(function() if stopped then print_error("late") end end)
            Scheduler.AddFrameListener(function() if stopped then print_error("listener") end end)
            Scheduler.Delay(function() if stopped then print_error("delayed") end end, 0.01)
            """);
        State["go"] = true;
        for (var i = 0; i < 6; i++)
            Frame.Run();
        Assert.Equal(2.0, UtilHost.GetCacheData("starts"));
        UtilHost.DelCacheData("starts");
    }

    [Fact]
    public void What_scripts_keep_across_scenes_ends_with_the_game()
    {
        Play("""
            local hud = Engine.GameObject.New("hud")
            local bar = Engine.GameObject.New("bar")
            bar.Transform:SetParent(hud.Transform)
            hud:KeepAcrossScenes()
            bar.Transform:SetParent(nil)
            Engine.GameObject.New("window").Transform:SetParent(GameRoot.Instance.Transform)
            Engine.GameObject.Find("window").Transform:SetParent(nil)
            """);
        var first = Kept();
        Assert.Equal(["GameRoot", "bar", "hud", "window"], first.Select(static root => root.Name).Order(StringComparer.Ordinal));
        GameRoot.Instance!.Restart();
        RunFrames(3);
        Assert.Equal(4, Kept().Length);
        Assert.Empty(Kept().Intersect(first));

        static GameObject[] Kept() => Scenes.KeptInGame.Roots;
    }

    [Fact]
    public void Cached_tables_outlive_restarts_unless_they_hold_functions_or_instances()
    {
        // The game has a "require" and maths types of its own.
        Play("function require() error('none') end Vector2, Color, Vector3 = nil, 'red', { New = Vector3.New }");
        Lua("""
            UtilHost.CacheData("login", { [1001] = { at = Vector3.New(1, 2, 3) } })
            UtilHost.CacheData("open", { print })
            UtilHost.CacheData("account", { setmetatable({ name = "Ann" }, { __index = { Greet = print } }) })
            """);
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(2.0, Lua("GameRoot.Instance:Restart() return UtilHost.GetCacheData('login')[1001].at.y"));
            Frame.Run();
            Frame.Run();
        }
        Assert.Equal(4.0, Lua("return (UtilHost.GetCacheData('login')[1001].at * 2).y"));
        Assert.Equal(true, Lua("return UtilHost.GetCacheData('login') == UtilHost.GetCacheData('login')"));
        Assert.Equal((null, null), (UtilHost.GetCacheData("open"), UtilHost.GetCacheData("account")));
        UtilHost.DelCacheData("login");
    }

    [Fact]
    public void A_loaded_scene_with_a_root_of_its_own_leaves_the_game_running_as_it_is()
    {
        Write("maps/town.scene", """{ "objects": [{ "name": "Client", "Brennik.EventDispatcher": {}, "Brennik.GameRoot": {}, "EventSystem": {} }, { "name": "Gate" }] }""");
        Play("");
        OpenBundle("maps");
        var running = (GameRoot.Instance, EventDispatcher.Instance, State);
        Scenes.Load("town", SceneLoadMode.Additive);
        Frame.Run();
        Frame.Run();
        Assert.NotNull(GameObject.Find("Gate"));
        Assert.Equal(running, (GameRoot.Instance, EventDispatcher.Instance, State));
        Assert.Null(EventSystem.Current);
        GameRoot.Instance!.Restart();
        RunUntil(() => GameRoot.Instance is { LuaState: { } state } && state != running.State);
    }

    [Fact]
    public void Lists_that_a_restart_leaves_behind_say_nothing_of_their_callbacks()
    {
        Play("");
        Lua("source = Engine.GameObject.New('list'):AddComponent(ListViewSimpleDelegate) source.CellRefreshDel = function() end");
        var source = GameObject.Find("list")!.GetComponent<ListViewSimpleDelegate>()!;
        source.Refresh(null!, 0, 0);
        GameRoot.Instance!.Restart();
        Frame.Run();
        source.Refresh(null!, 0, 0);
        Assert.Throws<StateClosedException>(() => source.CellRefreshDel!(null!, 0, 0));
    }

    [Fact]
    public void The_old_screens_take_no_input_once_a_restart_has_begun()
    {
        Play("UtilHost.CacheData('clicks', UtilHost.GetCacheData('clicks') or 0)");
        using var screen = new UiScreen();
        var events = screen.AddEvents();
        events.GameObject.KeepAcrossScenes();
        screen.Add<Image>(0, 0, 100, 100).GameObject.AddComponent<Button>();
        Lua("""
            Engine.GameObject.Find("Image"):GetComponent(Engine.UI.Button):AddClickListener(function()
                UtilHost.CacheData("clicks", UtilHost.GetCacheData("clicks") + 1)
                GameRoot.Instance:Restart()
            end)
            """);
        Frame.Run();

        // Two clicks in each frame: in that of the restart, and in the next, when the scripts' state is closed.
        for (var frame = 0; frame < 4; frame++)
        {
            foreach (var kind in (InputKind[])[InputKind.ButtonDown, InputKind.ButtonUp, InputKind.ButtonDown, InputKind.ButtonUp])
                Input.Feed(new InputEvent(kind) { Position = new(50f, 50f) });
            Frame.Run();
        }
        Assert.Equal(1.0, UtilHost.GetCacheData("clicks"));
        Assert.Same(events, EventSystem.Current);
        UtilHost.DelCacheData("clicks");
    }

    [Fact]
    public void A_start_that_restarts_at_once_leaves_no_old_function_behind()
    {
        Play("""
            if not UtilHost.GetCacheData("restarted") then
                UtilHost.CacheData("restarted", true)
                GameRoot.Instance:Restart()
                function PlayAudio() print_error("old") end
            end
            """);
        Assert.Null(ClickSound.OnClick);
        Frame.Run();
        Frame.Run();
        ClickSound.OnClick!("a", "b");
        UtilHost.DelCacheData("restarted");
    }

    [Fact]
    public void Pending_script_callbacks_log_no_errors_after_a_restart()
    {
        Play("""
            local manager = reflect("Brennik.AssetManager")
            Scheduler.AddFrameListener(function() end)
            Scheduler.Delay(function() end, 0.5)
            manager.LoadRemoteManifest("AssetBundle", function() end)
            """);
        GameRoot.Instance!.Restart();
        RunSeconds(1f);
        Assert.Empty(TakeErrors());
    }

    [Theory]
    [InlineData("restart(); connect(function() end)")]
    [InlineData("connect(function() client:StartReceive(); restart() end)")]
    public void A_restart_closes_connections_without_calling_the_old_scripts(string way)
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        Play("");
        var old = State;
        Lua($$"""
            local client = NetClient.New()
            client:ListenDisconnect(function() end)
            local function connect(callback) client:Connect("127.0.0.1", {{((IPEndPoint)listener.LocalEndpoint).Port}}, callback) end
            local function restart() GameRoot.Instance:Restart() end
            {{way}}
            """);
        using var peer = listener.AcceptSocket();
        RunUntil(() => GameRoot.Instance is { LuaState: { } state } && state != old);
        RunUntil(() => peer.Poll(0, SelectMode.SelectRead));
        Assert.Empty(TakeErrors());
    }

    [Theory]
    [InlineData("Engine.Gui.Pass = Engine.Gui.Pass + late; restart()")]
    [InlineData("restart(); Scheduler.AddFrameListener(late)")]
    [InlineData("restart(); UtilHost.TweenTo(late, 0, 1, 1)")]
    [InlineData("restart(); UpdateBeat:Add(late)")]
    public void Nothing_calls_scripts_after_their_restart(string way)
    {
        Play("function GameStop() hasStopped = true end");
        var old = State;
        Lua($"""
            local function late() if hasStopped then error("late") end end
            local function restart() GameRoot.Instance:Restart() end
            UpdateBeat:Add(function() {way} end)
            """);
        RunUntil(() => GameRoot.Instance is { LuaState: { } state } && state != old);
        Assert.Empty(TakeErrors());
    }

    [Fact]
    public void What_scripts_set_after_their_restart_ends_with_them()
    {
        Play("");
        var old = State;
        Lua("GameRoot.Instance:Restart(); Engine.Time.Scale = 0; Engine.Shader.EnableKeyword('LATE'); UtilHost.CacheData('late', { 5 })");
        RunUntil(() => GameRoot.Instance is { LuaState: { } state } && state != old);
        Assert.Equal((1f, false), (Time.Scale, Shader.IsKeywordEnabled("LATE")));
        Assert.Equal(5.0, Assert.IsType<ScriptTable>(UtilHost.GetCacheData("late"))[1]);
        UtilHost.DelCacheData("late");
    }

    [Fact]
    public void A_restart_ends_the_editing_of_text_before_the_scripts_stop()
    {
        Play("function GameStop() stopped = true end");
        using var screen = new UiScreen();
        screen.AddEvents();
        screen.Add<InputField>(0, 0, 100, 20);
        Lua("""
            local field = Engine.GameObject.Find("InputField"):GetComponent(Engine.UI.InputField)
            field:AddEndEditListener(function() ended = true; if stopped then print_error("late") end; GameRoot.Instance:Restart() end)
            field:Activate()
            """);
        Assert.Equal(true, Lua("GameRoot.Instance:Restart() return ended"));
    }

    [Fact]
    public void A_broken_game_can_still_restart()
    {
        Play("function GameStop() error('stopping fails') end");
        var old = State;
        GameRoot.Instance!.Restart();
        GameRoot.Instance.Restart();
        Frame.Run();
        Frame.Run();
        Frame.Run();
        Assert.Contains("stopping fails", Assert.Single(TakeErrors()));
        Assert.NotSame(old, State);
    }

    /// <summary>What a game sets once in a run of the program holds for its next starts, too. What belongs to its world doesn't.</summary>
    [Fact]
    public void A_restart_keeps_the_settings_of_the_program()
    {
        (string Setting, string Value)[] settings =
        [
            ("I18N.Language", "14"),
            ("AssetManager.DownloadingURL", "'http://localhost/assets'"),
            ("AssetManager.AssetVersion", "'7'"),
            ("AssetManager.IgnoreHashCheck", "true"),
            ("TexturePool.Instance.DefaultReleaseAfterFree", "5"),
            ("InstantiateQueue.Global.InstantiateCountPerFrame", "3"),
            ("DownloadBufferMgr.WriteCD", "2"),
            ("QualityConfig.QualityLevel", "3"),
            ("MoveableObject.heightDifference", "0.5"),
            ("FloatTween.speed", "2"),
            ("SafeAreaAdpater.isUseNewSafe", "true"),
        ];
        (string Set, string IsSet)[] switches =
        [
            ("AssetManager.SetIsUseOBB(true)", "AssetManager.GetIsUseOBB()"),
            ("SceneOptimizeMgr.SetIsEnableGPUInstancing(false)", "not SceneOptimizeMgr.GetIsEnableGPUInstancing()"),
            ("orders:SetGroupCanvasOrderInterval(90)", "orders.GroupCanvasOrderInterval == 90 and OverrideOrderGroupMgr.New().GroupCanvasOrderInterval == 60"),
            ("materials:AddShaderFilter('Game/Gem')", "materials:IsFilterShader('Game/Gem') and not MaterialMgr.New():IsFilterShader('Game/Gem')"),
        ];
        Play("""
            AssetManager = reflect("Brennik.AssetManager")
            orders = Brennik.Singleton_OverrideOrderGroupMgr.Instance
            materials = Brennik.Singleton_MaterialMgr.Instance
            """);
        Lua("InstantiateQueue.Global = InstantiateQueue.New()");
        foreach (var (setting, value) in settings)
            Assert.Equal(false, Lua($"local old = {setting} {setting} = {value} return old == {value}"));
        foreach (var (set, isSet) in switches)
            Assert.Equal(false, Lua($"local old = {isSet} {set} return old"));
        TakeErrors();
        for (var restart = 0; restart < 2; restart++)
        {
            var old = State;
            GameRoot.Instance!.Restart();
            RunUntil(() => GameRoot.Instance is { LuaState: { } state } && state != old);
            foreach (var (setting, value) in settings)
                Assert.Equal((setting, true), (setting, Lua($"return {setting} == {value}")));
            foreach (var (set, isSet) in switches)
                Assert.Equal((set, true), (set, Lua($"return {isSet}")));
        }
    }

    [Fact]
    public void A_restart_completes_when_a_module_or_a_manager_throws()
    {
        Play("started = true");
        var old = State;
        var last = SRPEngine.Modules[^1];
        var laterStepRan = false;
        Action failingStep = static () => throw new InvalidOperationException("manager fails");
        Action laterStep = () => laterStepRan = true;
        SRPEngine.Modules[^1] = static () => throw new InvalidOperationException("module fails");
        GameSession.Join(laterStep);
        GameSession.Join(failingStep);
        try
        {
            GameRoot.Instance!.Restart();
        }
        finally
        {
            SRPEngine.Modules[^1] = last;
        }
        RunUntil(() => GameRoot.Instance is { LuaState: { } state } && state != old, 10);
        Assert.Collection(TakeErrors(), error => Assert.Contains("module fails", error), error => Assert.Contains("manager fails", error));
        Assert.True(laterStepRan && SRPEngine.IsEngineRunning);
        Assert.Equal(true, State["started"]);
    }
}
