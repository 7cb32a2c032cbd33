using Scripting;

namespace Runtime.Tests.Assets;

/// <summary>The asset system as the game's scripts use it.</summary>
public sealed class AssetScriptTests : AssetTest
{
    private readonly ScriptState state = new(new NoScripts());

    public AssetScriptTests() => state.Bind();

    public override void Dispose()
    {
        state.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_script_starts_the_asset_system_and_loads_an_asset()
    {
        GameSession.End();
        state["address"] = Server.Url + "/";
        state.Run("""
            local manager = require("scripting.host").class("Brennik.AssetManager")
            manager.DownloadingURL = address
            manager.DownloadStartEvent = manager.DownloadStartEvent + function(url) started = url end
            local manifest = manager.LoadLocalManifest("AssetBundle")
            local waiting, handle
            handle = Scheduler.AddFrameListener(function()
                if manifest.StillWaiting then return end
                if not waiting then
                    version = manager.Manifest:CalculateVersion()
                    waiting = manager.LoadObject(AssetID.New("words", "hello.txt"), Engine.TextAsset)
                elseif not waiting.StillWaiting then
                    heard = waiting:GetObject().Text
                    name = manager.LoadBundleLocal("words").AssetNames[0]
                    Scheduler.RemoveFrameListener(handle)
                    manager.UnloadAsseBundle("words")
                end
            end)
            """, "=test");
        RunUntil(() => state["heard"] is not null);
        Assert.Equal("hello", state["heard"]);
        Assert.Equal(AssetManager.Manifest!.CalculateVersion(), state["version"]);
        Assert.Equal("assets/words/hello.txt", state["name"]);
        Assert.StartsWith(Server.Url + "/words?v=", (string)state["started"]!);
    }

    [Fact]
    public void A_script_uses_the_core_services()
    {
        var parent = new GameObject("parent");
        new GameObject("child").Transform.SetParent(parent.Transform);
        state["parent"] = parent.Transform;
        state.Run("""
            parent:SetPosition(1, 2, 3)
            found = parent:FindHard("child") ~= nil
            name = parent:FindByName("nothing", "child").Name
            Scheduler.Delay(function() order = (order or "") .. "next " end)
            Scheduler.Delay(function() order = order .. "later" end, 0.05)
            local start = Engine.Time.FrameCount
            Scheduler.RunCoroutine(coroutine.wrap(function()
                coroutine.yield(true)
                coroutine.yield(true)
                frames = Engine.Time.FrameCount - start
            end))
            digest = MD52.GetMD5("a")
            count = StringUtil.GetCharacterCount("中文")
            assert(StringUtil.Substring("a🌻b", 0, 3) == "a🌻" and StringUtil.Substring("a🌻b", 0, 2) == "a\u{2060}" and StringUtil.Substring("a🌻b", 2, 2) == "\u{2060}b")
            local typed = "🌻👍🏽e\u{301}中👩‍👩‍👧b🌻"
            local rest, characters = typed, StringUtil.GetCharacterCount
            for left = characters(typed) - 1, 0, -1 do
                typed, rest = StringUtil.Substring(typed, 0, left), StringUtil.Substring(rest, 1, left)
                assert(characters(typed) == left and characters(rest) == left)
            end
            for text, shown in pairs({ ["a 🇩🇪"] = "a ", ["ab🇩🇪🇫🇷"] = "ab", ["👍🏽🌻"] = "👍🏽", ["e\u{301}xye\u{301}"] = "e\u{301}xy", ["👩‍👩‍👧 Ann"] = "👩‍\u{2060}", abcdef = "abcd" }) do
                assert(StringUtil.PlainText(text, 4) == shown .. "…", text)
            end
            assert(StringUtil.PlainText("🌻🌻", 1) == "\u{2060}…" and StringUtil.PlainText("🇩🇪", 4) == "🇩🇪")
            assert(StringUtil.PlainText("<b>[a]", 9) == "<\u{2060}b>[\u{2060}a]" and StringUtil.PlainText("[a]\n", 9, { "a", "\n" }) == "[a]\n" and StringUtil.PlainText(nil, 9) == "")
            id = AssetID.Parse("ui/main:icon.png")
            text = id.BundleName .. "|" .. id.AssetName .. "|" .. tostring(id)
            TexturePool.Instance:SetMaxLoadingCount(2)
            assert(Brennik.Singleton_Brennik_TexturePool.Instance == TexturePool.Instance)
            assert(Brennik.Singleton_Brennik_TexturePool.New() ~= nil)
            GameRoot.AddLuaWarning("note", "Normal")
            DownloadBufferMgr.CreateBuffer(1024)
            DownloadBufferMgr.DestoryAllBuffer()
            """, "=test");
        RunSeconds(0.2f);
        Assert.Equal("child", state["name"]);
        Assert.Equal(true, state["found"]);
        Assert.Equal("next later", state["order"]);
        Assert.Equal(2.0, state["frames"]);
        Assert.Equal("0cc175b9c0f1b6a831c399e269772661", state["digest"]);
        Assert.Equal(2.0, state["count"]);
        Assert.Equal("ui/main|icon.png|ui/main: icon.png", state["text"]);
    }

    [Fact]
    public void A_script_handler_of_a_signal_gets_separate_arguments()
    {
        var signal = new Signal();
        state.Run("""
            handler = Brennik.SignalDelegate(function(...) received = select("#", ...) .. ":" .. table.concat({ ... }, ",") end)
            """, "=test");
        signal.Add((SignalDelegate)state["handler"]!);
        signal.Invoke();
        Assert.Equal("0:", state["received"]);
        signal.Invoke("text", 2, 0.5f);
        Assert.Equal("3:text,2,0.5", state["received"]);
    }
}
