using Game;
using static Runtime.Tests.Actors.ActorModels;

namespace Runtime.Tests.Actors;

public sealed class ActorScriptTests : HostTest
{
    private const string Handlers = """
        log = {}
        local function record(kind)
            return function(list)
                for i = 0, #list - 1 do
                    if not list[i] then return end
                    log[#log + 1] = kind .. " " .. list[i].Name
                end
            end
        end
        EnableGameObjAttachEvent, DisableGameObjAttachEvent = record("on"), record("off")
        """;

    private object? Events => Lua("local all = table.concat(log, ','); log = {}; return all");

    [Fact]
    public void An_attach_point_is_reported_once_after_its_delay_unless_it_is_off_by_then()
    {
        Play(Handlers);
        var (toggled, disabled, silenced) = (Point("toggled", 0.1f), Point("disabled", 0.1f), Point("silenced", 0.1f));
        toggled.Enabled = false;
        toggled.Enabled = true;
        disabled.Enabled = false;
        silenced.SetIsDisableEffect(true);
        Frame.Run();
        Assert.Equal("off toggled,off disabled,off silenced", Events);
        RunSeconds(0.2f);
        Assert.Equal("on toggled", Events);
        silenced.SetIsDisableEffect(false);
        RunSeconds(0.2f);
        Assert.Equal("on silenced", Events);
    }

    [Fact]
    public void A_destroyed_attach_point_does_not_cost_the_handler_the_rest_of_the_batch()
    {
        Play(Handlers);
        var (destroyed, disabled) = (Point("destroyed", 1f), Point("disabled", 1f));
        EngineObject.DestroyNow(destroyed.GameObject);
        disabled.Enabled = false;
        Frame.Run();
        Assert.Equal("off disabled", Events);
    }

    [Fact]
    public void An_effect_that_arrives_later_gets_the_post_effects_of_its_attach_point()
    {
        Play(Handlers);
        var point = Point("point", 0f);
        point.IsShouReflect = true;
        point.SetIsGrey(true);
        var effect = Cube(point.Transform, RoleMaterial("QZSRP/Standard/QZEffect"));
        point.OnLoadComplete(effect.GameObject);
        Assert.Equal((2, 3u), (effect.PostEffect(), effect.RenderingLayerMask));

        // The scripts may use it somewhere else.
        effect.Transform.SetParent(null);
        point.OnLoadComplete(null);
        Assert.Equal((0, 1u), (effect.PostEffect(), effect.RenderingLayerMask));
        effect.Transform.SetParent(point.Transform);
        Frame.Run();
        Assert.Equal(2, effect.PostEffect());
        point.GameObject.SetActive(false);
        Assert.Equal(0, effect.PostEffect());
    }

    [Fact]
    public void Scripts_drive_an_actor_from_a_packed_prefab()
    {
        Write("heroes/skin.mat", $$"""{ "shader": "{{RoleShader}}" }""");
        Write("heroes/looks.asset", """{ "class": "OptimizeShaderKeywordAsset", "keywords": [{ "key": "ClipRect", "mask": 64 }] }""");
        Write("heroes/hero.prefab", """
            {
              "ActorRender": { "renderList": [{ "renderer": "./Body:MeshRenderer", "normalMatrial": "skin.mat", "notCastShadow": true }] },
              "Game.GameObjectAttach": { "asset": { "bundleName": "effects", "assetName": "glow" } },
              "ActorBlinker": { "fadeHold": 0.5 },
              "ChangeSkin": {},
              "children": [{ "name": "Body", "MeshRenderer": { "materials": ["skin.mat"] } }],
            }
            """);
        Play(Handlers);
        OpenBundle("heroes").Load<OptimizeShaderKeywordAsset>("looks.asset");
        Load("heroes/hero.prefab");
        Assert.Equal("glow 0.5 true 64 1", Lua("""
            local actor = hero:GetComponent(typeof(ActorRender))
            local item = actor:GetRenderList()[0]
            actor:SetRenderList({ item })
            actor:PlayFadeEffect(false, 0.1, function() faded = true end)
            assert(Brennik.Singleton_MaterialMgr.Instance == MaterialMgr.Instance)
            local material = MaterialMgr.Instance:GetClonedMaterials(item.renderer)[0]
            OptimizeShaderKeywordAsset.EnableKeyword(material, "ClipRect", true)
            hero:GetComponent(typeof(ChangeSkin)):ChangePartColor(2, "ff0000", "")
            return table.concat({ hero:GetComponent(typeof(Game.GameObjectAttach)).AssetName, hero:GetComponent(typeof(ActorBlinker)).FadeHold,
                tostring(item.notCastShadow), material:GetInt("_PostEffectType"), #actor:GetMeshRenderers() }, " ")
            """));
        RunSeconds(0.2f);
        Assert.Equal(true, State["faded"]);
    }

    /// <summary>Between the first and the last line a flash ends, and with it what the model was drawn with.</summary>
    [Theory]
    [InlineData("old = renderer.SharedMaterial; renderer.SharedMaterial = outline", "renderer.SharedMaterial = old")]
    [InlineData("old = renderer.SharedMaterials; renderer.SharedMaterials = { outline }", "renderer.SharedMaterials = old")]
    [InlineData("old = { renderer.SharedMaterials[0] }; renderer.SharedMaterials = { outline }", "renderer.SharedMaterials = old")]
    [InlineData("tinted = renderer.SharedMaterial", "tinted:SetFloat('_Tint', 2)", 2f)]
    [InlineData("renderer.SharedMaterial:SetFloat('_Tint', 2)", "", 2f)]
    public void Scripts_keep_and_change_the_materials_of_a_model_that_shows_a_look(string before, string after, float tint = 1f)
    {
        Play("");
        var (coat, outline) = (RoleMaterial(), RoleMaterial());
        coat.SetFloat("_Tint", 1f);
        var actor = CubeActor("hero", coat);
        (State["renderer"], State["outline"]) = (actor.First(), outline);
        actor.SetIsHdTexture(true);
        actor.PlayBlinkEffect(Color.White);
        Frame.Run();
        Lua(before);
        RunSeconds(0.5f);
        Lua(after);
        Assert.Equal(tint, actor.First().SharedMaterial!.GetFloat("_Tint"));
        actor.SetIsHdTexture(false);
        Assert.Equal((tint, 1f), (actor.First().SharedMaterial!.GetFloat("_Tint"), coat.GetFloat("_Tint")));
    }

    /// <summary>Scripts often keep what a model wears when it appears, which may be far away or in the middle of a fadeout.</summary>
    [Fact]
    public void What_scripts_keep_from_a_far_or_fading_model_is_its_own_later()
    {
        Play("");
        var (filter, skin) = (new GameObject("house").AddComponent<MeshFilter>(), new GameObject("hero").AddComponent<SkinnedMeshRenderer>());
        var (full, reduced, coat, glass) = (new Mesh(), new Mesh(), RoleMaterial(), RoleMaterial());
        (filter.SharedMesh, skin.SharedMesh, skin.SharedMaterial, skin.RenderingLayerMask) = (full, full, coat, 5);
        (State["house"], State["hero"], State["mesh"], State["outline"]) = (filter, skin, new Mesh(), RoleMaterial());
        var looks = new OverrideSet();
        for (var use = 0; use < 2; use++)
        {
            looks.Set(MeshFilter.MeshState, filter, reduced);
            looks.Set(SkinnedMeshRenderer.MeshState, skin, reduced);
            looks.Set(Renderer.MaterialsState, skin, [glass]);
            looks.Set(Renderer.LayersState, skin, new RenderingLayers(Which: 4));
            Lua("""
                kept = kept or { house.SharedMesh, hero.SharedMesh, hero.SharedMaterial }
                hero.RenderingLayerMask = hero.RenderingLayerMask + 2
                """);
            looks.Clear();
            Lua("house.SharedMesh, hero.SharedMesh, hero.SharedMaterial = mesh, mesh, outline");
            Lua("house.SharedMesh, hero.SharedMesh, hero.SharedMaterial = unpack(kept)");
            Assert.Equal((full, full, coat, 7u), (filter.SharedMesh, skin.SharedMesh, skin.SharedMaterial, skin.RenderingLayerMask));
            skin.RenderingLayerMask = 5;
        }
    }

    private static GameObjectAttach Point(string name, float delay)
    {
        var holder = new GameObject(name);
        holder.SetActive(false);
        var point = holder.AddComponent<GameObjectAttach>();
        point.delayTime = delay;
        holder.SetActive(true);
        return point;
    }
}
