using System.Numerics;
using Runtime.Tests.Render;
using static Runtime.Tests.Actors.ActorModels;

namespace Runtime.Tests.Actors;

public sealed class ActorLookTests : PipelineTest
{
    private static readonly Color Orange = new(1f, 0.5f, 0f);

    public ActorLookTests()
    {
        Pipeline.optimizeSetting.preZSetting.usePreZ = true;
        Pipeline.optimizeSetting.preZSetting.onlyAlphaTest = false;
        Box(new Vector3(0f, 0f, 3f), new Vector3(20f, 20f, 1f), Flat(new Color(0f, 1f, 0f)));
    }

    [Theory]
    [InlineData(0, 0f, 255, 128, 0)]
    [InlineData(2, 0f, 163, 163, 163)]
    [InlineData(2, 1f, 163, 0, 0)]
    [InlineData(4, 1f, 255, 0, 0)]
    [InlineData(8, 0.1f, 255, 128, 0)]
    [InlineData(8, 1f, 0, 255, 0)]
    [InlineData(512, 0.1f, 163, 163, 163)]
    [InlineData(64, 0f, 0, 255, 0)]
    [InlineData(128, 0f, 0, 255, 0)]
    [InlineData(256, 0f, 255, 128, 0)]
    public void Post_effects_recolour_the_model_or_uncover_what_is_behind_it(int type, float parameter, byte red, byte green, byte blue)
    {
        OrangeActor().SetPostEffect(true, type, new Vector4(parameter, 0f, 0f, 0f));
        Near(new Color32(red, green, blue, 255), Draw(0.5f, 0.5f));
    }

    [Theory]
    [InlineData(255, 0)]
    [InlineData(0, 255)]
    public void Each_dye_colours_its_own_part(byte first, byte second)
    {
        var material = RoleMaterial();
        material.EnableKeyword("ENABLE_DYE");
        material.SetColor("_DyeMaskColor", new Color(1f, 0f, 0f));
        material.SetColor("_SecondaryDyeMaskColor", new Color(0f, 0f, 1f));
        material.SetTexture("_DyeMaskTex", new Texture2D(new ImageData(1, 1, [first, second, 0, 255]), linear: true));
        CubeActor("actor", material);
        Near(new Color32(first, 0, second, 255), Draw(0.5f, 0.5f));
    }

    [Theory]
    [InlineData("Game/BlobShadow", 0f, 245f)]
    [InlineData("Game/Ghost", 215f, 215f)]
    public void Blobs_are_densest_in_their_middle_and_ghosts_let_the_scenery_through(string shader, float middle, float rim)
    {
        var material = RoleMaterial(shader);
        material.SetColor("_MainColor", Color.Black);
        CubeActor("shape", material);
        Assert.Equal(middle, Draw(0.5f, 0.5f).G, 20f);
        Assert.Equal(rim, At(Display.Screen, 0.5f, 0.585f).G, 20f);
    }

    [Fact]
    public void A_fading_model_blends_with_the_scenery_behind_it()
    {
        OrangeActor().PlayFadeEffect(false, 0.04f, null);
        Frame.Run();
        Near(new Color32(188, 205, 0, 255), Draw(0.5f, 0.5f), tolerance: 3);
    }

    [Fact]
    public void The_fadeout_component_blends_its_stand_in_material_with_the_scenery()
    {
        var actor = OrangeActor();
        actor.GameObject.SetActive(false);
        var fadeout = actor.GameObject.AddComponent<ActorFadeout>();
        fadeout.renderList = [new() { renderer = actor.First(), materal = RoleMaterial("Game/RoleFadeout") }];
        actor.GameObject.SetActive(true);
        fadeout.Fadeout(0.04f, null);
        Frame.Run();
        Near(new Color32(188, 255, 188, 255), Draw(0.5f, 0.5f), tolerance: 6);
    }

    [Theory]
    [InlineData("QZSRP/Standard/QZRole_Phong")]
    [InlineData("QZSRP/Standard/QZRole_Pbr")]
    [InlineData("QZSRP/Standard/QZRole_Face")]
    [InlineData("QZSRP/Standard/QZRole_Eye")]
    [InlineData("QZSRP/Standard/QZEffect")]
    public void Every_actor_shader_obeys_post_effects_and_the_stencil_of_ui_masks(string shader)
    {
        var material = RoleMaterial(shader);
        CubeActor("actor", material);
        OptimizeShaderKeywordAsset.EnableKeyword(material, (int)QZPostEffectHelper.PostEffectType.SpecialGray, isSingle: true);
        material.SetVector("_PostEffectParam", new Vector4(1f, 0f, 0f, 0f));
        Assert.True(Draw(0.54f, 0.54f) is { R: > 60, G: 0 });

        const float compareEqual = 3f;
        material.SetFloat("_Stencil", 1f);
        material.SetFloat("_StencilComp", compareEqual);
        Assert.Equal(0, Draw(0.54f, 0.54f).R);
    }

    [Theory]
    [InlineData("QZSRP/Standard/QZMap_Phong")]
    [InlineData("QZSRP/Standard/QZMap_Pbr")]
    [InlineData("QZSRP/Standard/QZVelt_Pbr")]
    public void Scenery_takes_the_colour_of_a_scene_fade_once(string shader)
    {
        var material = RoleMaterial(shader);
        material.EnabledKeywords = ["ENABLE_MAIN_COLOR", "ENABLE_TINT_COLOR"];
        material.SetColor("_MainColor", new Color(0.5f, 0.5f, 0.5f));
        material.SetColor("_TintColor", new Color(0.5f, 0.5f, 0.5f));
        CubeActor("wall", material);
        Assert.InRange(Draw(0.5f, 0.5f).R, 125, 145);
    }

    [Fact]
    public void A_footprint_is_gone_at_its_end_time()
    {
        var print = DataAsset.Create<Footprint>();
        (print.Material, print.Size, print.Duration, print.Fadeout) = (RoleMaterial("Game/Footprint"), Vector2.One, 0.05f, 0.01f);
        FootprintManager.Instance.AddFootprint(Vector3.Zero, Vector3.UnitY, Vector3.UnitX, print);
        Assert.InRange(Draw(0.5f, 0.5f).G, 0, 160);
        Frame.Run();
        Near(new Color32(0, 255, 0, 255), Draw(0.5f, 0.5f));
    }

    /// <summary>The usual way to mark a target: keep its material, show another one for a while, put the first back.</summary>
    [Theory]
    [InlineData("flash")]
    [InlineData("fade")]
    [InlineData("grey")]
    [InlineData("fadeout")]
    public void A_script_that_puts_a_material_back_gives_the_model_its_own(string look)
    {
        var actor = OrangeActor();
        var (renderer, own) = (actor.First(), actor.First().SharedMaterial);
        var fadeout = actor.GameObject.AddComponent<ActorFadeout>();
        fadeout.renderList = [new() { renderer = renderer, materal = RoleMaterial("Game/RoleFadeout") }];
        Action show = look switch
        {
            "flash" => () => actor.PlayBlinkEffect(Color.White),
            "fade" => () => actor.PlayFadeEffect(false, 0.5f, null),
            "fadeout" => () => fadeout.Fadeout(0.5f, null),
            _ => () => actor.SetIsGray(true),
        };
        show();
        Frame.Run();
        Assert.NotSame(own, renderer.Shown());
        if (look == "fadeout")
            Renderer.MaterialsState.NoteReading(renderer);
        var kept = renderer.SharedMaterial;
        renderer.SharedMaterial = Flat(Color.White);
        RunFrames(50);
        renderer.SharedMaterial = kept;
        actor.SetIsGray(false);
        Assert.Same(own, renderer.SharedMaterial);
    }

    /// <summary>Others read the materials between; the next fadeout stands for the costume of its own time.</summary>
    [Fact]
    public void A_flash_during_a_fadeout_ends_with_the_materials_from_before()
    {
        var renderer = OrangeActor().First();
        var fadeout = renderer.GameObject.AddComponent<ActorFadeout>();
        fadeout.renderList = [new() { renderer = renderer, materal = RoleMaterial("Game/RoleFadeout") }];
        foreach (var costume in new Material[][] { [RoleMaterial(), RoleMaterial()], [RoleMaterial(), RoleMaterial()] })
        {
            renderer.SharedMaterials = costume;
            fadeout.Fadeout(0.1f, null);
            Renderer.MaterialsState.NoteReading(renderer);
            var kept = renderer.SharedMaterials;
            Assert.NotEqual(costume, kept);
            renderer.SharedMaterials = [Flat(Color.White), Flat(Color.White)];
            Renderer.MaterialsState.NoteReading(renderer);
            renderer.SharedMaterials = kept;
            RunFrames(10);
            Assert.Equal(costume, renderer.SharedMaterials);
        }
    }

    [Fact]
    public void A_script_may_give_a_model_the_material_of_a_fadeout_that_is_over()
    {
        var renderer = OrangeActor().First();
        var (own, glass) = (renderer.SharedMaterial, RoleMaterial("Game/RoleFadeout"));
        var fadeout = renderer.GameObject.AddComponent<ActorFadeout>();
        fadeout.renderList = [new() { renderer = renderer, materal = glass }];
        fadeout.Fadeout(0.1f, null);
        RunFrames(10);
        Assert.Same(own, renderer.SharedMaterial);
        renderer.SharedMaterial = glass;
        Assert.Same(glass, renderer.SharedMaterial);
    }

    [Fact]
    public void The_newest_post_effect_shows_whether_a_script_has_written_it_itself_or_not()
    {
        var actor = OrangeActor();
        var copy = MaterialMgr.Instance.GetClonedMaterials(actor.First())[0];
        actor.SetIsHdTexture(true);
        OptimizeShaderKeywordAsset.EnableKeyword(copy, (int)QZPostEffectHelper.PostEffectType.NormalGray, isSingle: true);
        Near(new Color32(163, 163, 163, 255), Draw(0.5f, 0.5f));
        OptimizeShaderKeywordAsset.DisableKeyword(copy, (int)QZPostEffectHelper.PostEffectType.NormalGray);
        Near(new Color32(255, 128, 0, 255), Draw(0.5f, 0.5f));

        actor.SetIsGray(true);
        Near(new Color32(163, 163, 163, 255), Draw(0.5f, 0.5f));
        OptimizeShaderKeywordAsset.DisableKeyword(copy, (int)QZPostEffectHelper.PostEffectType.HDTexture);
        Near(new Color32(163, 163, 163, 255), Draw(0.5f, 0.5f));
        OptimizeShaderKeywordAsset.DisableKeyword(copy, (int)QZPostEffectHelper.PostEffectType.NormalGray);
        Near(new Color32(255, 128, 0, 255), Draw(0.5f, 0.5f));
    }

    private static ActorRender OrangeActor()
    {
        var material = RoleMaterial();
        material.SetColor("_MainColor", Orange);
        return CubeActor("actor", material);
    }
}
