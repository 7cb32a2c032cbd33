using SrpEngine.LOD;

namespace Runtime.Tests.Render.Visibility;

public sealed class VisibilityScriptTests : HostTest
{
    [Fact]
    public void Scripts_install_loaders_which_a_restart_removes()
    {
        Play("""
            local Modules = SrpEngine.Modules
            objects, bundles = AssetDelegateLoader.New(), AssetABDelegateLoader.New()
            objects.loadObjectDel = Modules.AssetDelegateLoader.LoadObjectDelegate(function(bundle, asset, part, type, session)
              local mesh = Engine.Mesh.New()
              mesh.Name = bundle .. asset .. part
              objects:OnObjectLoaded(session, mesh)
            end)
            bundles.loadAssetBundleDel = Modules.AssetABDelegateLoader.LoadAssetBundleDelegate(function() end)
            Loaders.Instance:SetABLoader(objects)
            """);
        EngineObject? loaded = null;
        LODs.Instance.AssetLoader!.LoadObject("a", "b", "c", typeof(Mesh), answer => loaded = answer);
        Assert.Equal("abc", loaded!.Name);

        Assert.Equal("120", Lua("Loaders.Instance:SetLodLoader(bundles) return tostring(bundles.loadSetting.cacheTime)"));
        Lua("Loaders.Instance:SetIsABMode(false)");
        Assert.Equal(0, LODs.Instance.AssetLoader.LoadObject("a", "b", "c", typeof(Mesh), answer => loaded = answer));
        Assert.Null(loaded);

        ResetGame();
        Assert.Null(LODs.Instance.AssetLoader);
    }

    [Theory]
    [InlineData("AssetDelegateLoader", "loadObjectDel", "LoadObjectDelegate")]
    [InlineData("AssetABDelegateLoader", "loadAssetBundleDel", "LoadAssetBundleDelegate")]
    public void An_error_in_a_scripts_load_function_fails_the_load_and_the_next_one_asks_again(string type, string field, string function)
    {
        Play($"""
            local loader = {type}.New()
            loader.{field} = SrpEngine.Modules.{type}.{function}(function() error("broken loader") end)
            Loaders.Instance:SetLodLoader(loader)
            """);
        for (var attempt = 0; attempt < 2; attempt++)
        {
            var answers = new List<EngineObject?>();
            LODs.Instance.AssetLoader!.LoadObjectAsync("a", "b", "c", typeof(Mesh), answers.Add);
            Frame.Run();
            Assert.Null(Assert.Single(answers));

            // An error that recurs at once is logged only the first time.
            Assert.Equal(attempt == 0 ? 1 : 0, TakeErrors().Count(static error => error.Contains("broken loader")));
        }
    }

    [Fact]
    public void Scripts_hold_the_handles_of_budgets_and_listeners_and_drive_effects()
    {
        Play("");
        Assert.Equal("on 7 0 changed 2", Lua("""
            local log = {}
            local function note(value) return function() log[#log + 1] = value end end
            local budget = QualityBudget.New(10)
            local payload = budget:AddPayload(1, 7, note("on"), note("off"))
            note(budget.Payload)()
            budget:RemovePayload(payload)
            note(budget.Payload)()

            local level = QualityConfig.QualityLevel
            local listener = QualityConfig.ListenQualityChanged(note("changed"))
            QualityConfig.QualityLevel = level + 1
            QualityConfig.UnlistenQualtiy(listener)
            QualityConfig.QualityLevel = level

            local effect = Engine.GameObject.New("effect"):AddComponent(SrpEngine.Modules.SRPEffect)
            effect.assetMask = 2
            effect:OnCreate()
            effect:DisableOptimizeInUI()
            note(effect.assetMask)()
            return table.concat(log, " ")
            """));
    }
}
