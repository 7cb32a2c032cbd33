using Runtime.Tests.Actors;
using SrpEngine;
using SrpEngine.Modules;
using SrpEngine.PVS;

namespace Runtime.Tests.Render;

/// <summary>Small components that set up the renderers beside and below them.</summary>
public sealed class RendererHelperTests : PresentationTest
{
    protected override Dictionary<string, string> Files => new()
    {
        ["plain.mat"] = """{ "shader": "Brennik/Unlit" }""",
        ["snow.mat"] = """{ "shader": "Brennik/Unlit" }""",
        ["banner.prefab"] = """{ "MeshRenderer": {}, "Brennik.BatchRenderer": { "templateMaterial": "plain.mat", "mainTexture": "seal.png" } }""",
        ["flames.prefab"] = """
            {
              "Brennik.SortingOrderOverrider": { "sortingOrder": 5 },
              "children": [{ "name": "Core", "MeshRenderer": {} }, { "name": "Smoke", "active": false, "MeshRenderer": {} }],
            }
            """,
        ["roof.prefab"] = """
            {
              "MeshRenderer": {},
              "MaterialSwitcher": { "renderer": ".", "materials": [{ "name": "summer", "materials": ["plain.mat"] }, { "name": "winter", "materials": ["snow.mat"] }] },
              "OcclusionObject": { "items": [{ "renderer": ".", "occlusionMaterial": "snow.mat" }] },
            }
            """,
        ["textures.json"] = """{ "*": { "sprite": true } }""",
        ["icons.asset"] = """{ "class": "SpriteAtlas", "sprites": [null, "seal.png"] }""",
    };

    protected override void MakePackagedFiles()
    {
        WriteGame("props/seal.png", ImageFile.EncodePng(new Texture2D(2, 2).ToImage()));
        base.MakePackagedFiles();
    }

    [Fact]
    public void A_batch_renderer_textures_a_copy_of_its_template()
    {
        var banner = Spawn("banner");
        var template = banner.GetComponent<BatchRenderer>()!.TemplateMaterial!;
        var shown = banner.GetComponent<Renderer>()!.SharedMaterial!;

        Assert.Equal("seal", shown.MainTexture!.Name);
        Assert.NotSame(shown.MainTexture, template.MainTexture);
    }

    [Fact]
    public void A_sorting_order_reaches_hidden_renderers_and_outlasts_destroyed_ones()
    {
        var flames = Spawn("flames");
        var renderers = flames.GetComponentsInChildren<Renderer>(includeInactive: true);
        Assert.Equal([5, 5], renderers.Select(static renderer => renderer.SortingOrder));

        EngineObject.DestroyNow(renderers[0].GameObject);
        flames.GetComponent<SortingOrderOverrider>()!.SortingOrder = -2;
        Assert.Equal(-2, renderers[1].SortingOrder);
    }

    [Fact]
    public void A_renderer_keeps_the_order_that_a_script_gave_it_when_others_join()
    {
        var flames = Spawn("flames");
        var core = flames.Transform.Find("Core")!.GetComponent<Renderer>()!;
        core.SortingOrder = 12;
        var sparks = new GameObject("Sparks").AddComponent<MeshRenderer>();
        sparks.Transform.SetParent(flames.Transform);
        Frame.Run();
        Assert.Equal((12, 5), (core.SortingOrder, sparks.SortingOrder));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_material_set_is_chosen_by_name_and_an_unknown_one_changes_nothing(bool hasVariants)
    {
        var roof = Spawn("roof");
        var variants = hasVariants ? roof.AddComponent<BrennikRenderer>() : null;
        var switcher = roof.GetComponent<MaterialSwitcher>()!;
        switcher.Switch("winter");
        switcher.Switch("spring");
        switcher.Switch(2);

        var snow = roof.GetComponent<OcclusionObject>()!.Items[0].occlusionMaterial;
        Assert.Equal([snow], hasVariants ? variants!.Materials : roof.GetComponent<Renderer>()!.SharedMaterials);
    }

    [Fact]
    public void An_atlas_hands_out_its_sprites_and_reports_the_missing_one()
    {
        var atlas = Load("props", "icons.asset").GetObject<SpriteAtlas>()!;
        Assert.Equal("seal", Assert.Single(atlas.GetSprites()).Name);
        Assert.Contains("index:0", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_visibility_set_doesnt_show_what_is_too_small()
    {
        var rock = new GameObject("rock");
        var sceneObject = new BaseSRPSceneObject(rock) { IsSizeCulled = true };
        var set = new PVSRenderer(sceneObject);
        set.SetActive(true);
        Assert.False(rock.ActiveSelf);

        set.SetActive(false);
        sceneObject.IsSizeCulled = false;
        Assert.False(rock.ActiveSelf);
        set.SetActive(true);
        Assert.True(rock.ActiveSelf);
    }
}
