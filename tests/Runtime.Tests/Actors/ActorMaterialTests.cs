using System.Numerics;
using System.Runtime.CompilerServices;
using static Runtime.Tests.Actors.ActorModels;

namespace Runtime.Tests.Actors;

public sealed class ActorMaterialTests : RuntimeTest
{
    private readonly Material shared = RoleMaterial();

    private static MaterialMgr Manager => MaterialMgr.Instance;

    [Fact]
    public void A_mip_bias_holds_while_its_component_is_enabled()
    {
        var texture = new Texture2D(4, 4);
        var control = new GameObject("model").AddComponent<MipmapControl>();
        control.Enabled = false;
        control.textures = [null, texture];
        control.Enabled = true;
        Assert.Equal(-1f, texture.MipMapBias);
        EngineObject.DestroyNow(control);
        Assert.Equal(0f, texture.MipMapBias);
    }

    [Fact]
    public void Instances_are_made_once_and_destroyed_when_the_shared_materials_return_or_the_renderer_goes()
    {
        var (kept, doomed) = (CubeActor("a", shared).First(), CubeActor("b", shared).First());
        var (instance, orphan) = (Manager.GetClonedMaterials(kept)[0], Manager.GetClonedMaterials(doomed)[0]);
        Assert.Same(instance, Manager.GetClonedMaterials(kept)[0]);
        Assert.Equal([shared], Manager.GetSharedMaterials(kept));

        instance.RenderQueue = 3100;
        instance.EnableKeyword("ENABLE_RIM");
        Manager.ResumeMaterialsKeywordsAndRenderQueue(kept);
        Assert.Equal((2000, false), (instance.RenderQueue, instance.IsKeywordEnabled("ENABLE_RIM")));

        Manager.ResumeSharedMaterials(kept);
        EngineObject.DestroyNow(doomed.GameObject);
        Manager.Update();
        Frame.Run();
        Assert.Same(shared, kept.Shown());
        Assert.Equal((true, true, false), (instance.IsDestroyed, orphan.IsDestroyed, shared.IsDestroyed));
    }

    [Fact]
    public void A_material_that_somebody_else_puts_on_the_renderer_is_neither_changed_nor_destroyed()
    {
        var actor = CubeActor("a", shared);
        var foreign = RoleMaterial();
        actor.SetIsHdTexture(true);
        actor.First().Material = foreign;
        actor.SetIsGray(true);
        Assert.Equal(2, actor.First().PostEffect());
        Manager.ResumeSharedMaterials(actor.First());
        Frame.Run();
        Assert.False(foreign.IsDestroyed || foreign.IsKeywordEnabled("ENABLE_POST_EFFECT"));
    }

    [Theory]
    [InlineData("gray+", 2)]
    [InlineData("gray+ gray-", 0)]
    [InlineData("gray+ hd+", 1)]
    [InlineData("gray+ hd+ hd-", 2)]
    [InlineData("gray+ hd+ gray-", 1)]
    [InlineData("gray+ red+ hd+ gray- hd-", 2)]
    [InlineData("red+ gray+ red-", 2)]
    [InlineData("hd+ ui", 1)]
    [InlineData("gray+ ui", 2)]
    [InlineData("gray+ override ui", 0)]
    [InlineData("gray+ override normal", 2)]
    [InlineData("raw ui raw", 16)]
    public void The_newest_look_that_is_on_shows_and_survives_a_change_of_materials(string steps, int expected)
    {
        var actor = CubeActor("a", shared, RoleMaterial("Game/RoleOcclusion"));
        foreach (var step in steps.Split(' '))
        {
            var isOn = step.EndsWith('+');
            Action run = step.TrimEnd('+', '-') switch
            {
                "gray" => () => actor.SetIsGray(isOn),
                "hd" => () => actor.SetIsHdTexture(isOn),
                "red" => () => actor.SetIsMultiColor(isOn, new Color(1f, 0f, 0f)),
                "raw" => () => actor.SetPostEffect(true, 16, Vector4.One),
                "ui" => () => actor.SetMaterialQuality(1),
                "override" => () => actor.SetRenderOverrideMaterial(RoleMaterial()),
                _ => () => actor.SetRenderOverrideMaterial(null),
            };
            run();
        }

        Assert.Equal(expected, actor.First().PostEffect());
        Assert.Empty(shared.EnabledKeywords);
        if (!steps.Contains("ui"))
            Assert.Empty(actor.GetRenderers()[1]!.Shown().EnabledKeywords);
    }

    [Fact]
    public void Effects_that_find_no_renderer_are_forgotten()
    {
        var effects = ShowOnNothing();
        GC.Collect();
        Assert.False(effects.TryGetTarget(out _));
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference<MaterialEffects> ShowOnNothing()
    {
        var (effects, gray, frozen) = (new MaterialEffects(), new ActorPostEffect { Type = 2 }, new ActorPostEffect { Type = 32 });
        effects.Show(gray);
        effects.Show(frozen);
        effects.Hide(gray);
        effects.Hide(frozen);
        return new WeakReference<MaterialEffects>(effects);
    }

    [Fact]
    public void Unculling_returns_each_renderer_to_its_own_layer()
    {
        var actor = CubeActor("a", shared, shared);
        actor.GetRenderList()[1] = actor.GetRenderList()[1] with { notCastShadow = true };
        actor.SetDefLayer(GameLayers.Role);
        actor.SetIsCulled(true);
        actor.SetIsCastShadow(true);
        Assert.Equal([GameLayers.Invisible, GameLayers.Invisible], Layers(actor));
        Assert.Equal([GameLayers.CastShadow, GameLayers.Role], Layers(EngineObject.Instantiate(actor)));
        actor.SetIsCulled(false);
        Assert.Equal([GameLayers.CastShadow, GameLayers.Role], Layers(actor));
        actor.SetIsCastShadow(false);
        Assert.Equal([GameLayers.Role, GameLayers.Role], Layers(actor));

        static int[] Layers(ActorRender actor) => [.. actor.GetRenderers().Select(static renderer => renderer!.GameObject.Layer)];
    }

    [Fact]
    public void The_main_texture_goes_back_to_the_one_before_the_first_change()
    {
        shared.MainTexture = Texture2D.Gray;
        var actor = CubeActor("a", shared);
        actor.SetMainTexture(Texture2D.Red);
        actor.SetMainTexture(Texture2D.Black);
        Assert.Same(Texture2D.Black, actor.First().SharedMaterial!.MainTexture);
        actor.ResetMainTexture();
        Assert.Same(Texture2D.Gray, actor.First().SharedMaterial!.MainTexture);
        actor.First().SharedMaterial!.MainTexture = Texture2D.White;
        actor.SetMainTexture(Texture2D.Red);
        actor.ResetMainTexture();
        Assert.Same(Texture2D.White, actor.First().SharedMaterial!.MainTexture);
    }

    [Fact]
    public void Models_of_one_name_get_one_sorting_offset_however_often_their_materials_change()
    {
        shared.EnableInstancing = true;
        ActorRender[] actors = [CubeActor("a", shared), CubeActor("b", shared, shared), CubeActor("a", shared)];
        foreach (var quality in new[] { 1, 0, 1, 0 })
            Array.ForEach(actors, actor => actor.SetMaterialQuality(quality));
        Assert.Equal([0, 3, 0], actors.Select(static actor => actor.First().SortingOrder));
    }

    [Fact]
    public void Effect_offsets_skip_objects_without_renderers_and_wrap_around()
    {
        EffectOrderGroup.RefreshRenderOrder(new GameObject("effect without renderers"));
        var renderer = CubeActor("effect", shared).First();
        var offsets = new List<int>();
        for (var i = 0; i < 3001; i++)
        {
            (renderer.Name, renderer.SortingOrder) = ($"effect {i}", 0);
            EffectOrderGroup.RefreshRenderOrder(renderer.GameObject);
            offsets.Add(renderer.SortingOrder);
        }

        Assert.Equal([0, 10, 29990, -30000], [offsets[0], offsets[1], offsets[^2], offsets[^1]]);
    }

    [Fact]
    public void Mask_bits_are_switched_by_the_names_of_the_keyword_asset()
    {
        var text = """{ "keywords": [{ "key": "HDTexture", "mask": 1 }, { "key": "ClipRect", "mask": 64 }] }"""u8.ToArray();
        var asset = EngineObject.Instantiate(SavedData.Read<OptimizeShaderKeywordAsset>(DataText.Parse(text).Data));
        OptimizeShaderKeywordAsset.EnableKeyword(shared, "HDTexture", isSingle: true);
        OptimizeShaderKeywordAsset.EnableKeyword(shared, "ClipRect", isSingle: false);
        OptimizeShaderKeywordAsset.DisableKeyword(shared, "ClipRect");
        OptimizeShaderKeywordAsset.EnableKeyword(shared, "Glow", isSingle: true);
        Assert.Equal((65, true), (shared.GetInt("_PostEffectType"), shared.IsKeywordEnabled("ENABLE_POST_EFFECT")));
        Assert.Equal(["EnableKeyword Fail! Not Exist Key:Glow"], TakeErrors());

        OptimizeShaderKeywordAsset.DisableKeyword(shared, 65);
        Assert.Empty(shared.EnabledKeywords);
        EngineObject.DestroyNow(asset);
        Assert.Null(OptimizeShaderKeywordAsset.Instance);
    }

    /// <summary>What a script writes to the model's materials shows over the parameters of its looks, until one gets new ones.</summary>
    [Theory]
    [InlineData(false, "_PostEffectParam")]
    [InlineData(true, "_PostEffectParam")]
    [InlineData(true, "_RimBingDongColor")]
    public void Scripts_change_the_parameters_of_post_effects_by_the_materials(bool isListed, string name)
    {
        var actor = CubeActor("a", shared);
        var (red, isOn) = (new Vector4(1f, 0f, 0f, 1f), false);
        Switch();
        foreach (var own in (Func<Material>[])[() => Manager.GetClonedMaterials(actor.First())[0], () => actor.First().SharedMaterial!])
        {
            own().SetVector(name, red);
            Assert.Equal(red, Shown());
            actor.PlayBlinkEffect(Color.White);
            actor.StopBlinkEffect();
            Assert.Equal(red, Shown());
            Switch();
            Switch();
            Assert.NotEqual(red, Shown());
        }

        Vector4 Shown() => actor.First().Shown().GetVector(name);

        void Switch()
        {
            isOn = !isOn;
            var helper = QZPostEffectHelper.Get(actor.GameObject, isApplyChildren: true);
            if (!isListed)
                actor.SetPostEffect(isOn, 2, Vector4.Zero);
            else if (name == "_PostEffectParam")
                helper.SetIsGray(isOn);
            else
                helper.SetIsBingDong(isOn, Color.White, 1f, 1f);
        }
    }

    [Fact]
    public void A_model_with_a_lasting_look_forgets_its_former_materials()
    {
        var actor = CubeActor("a", shared);
        actor.SetIsHdTexture(true);
        var former = Wear();
        Wear();
        RunFrames(2);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(former.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Wear()
        {
            var material = RoleMaterial();
            actor.First().SharedMaterial = material;
            material.SetFloat("_Cutoff", 0.5f);
            return new WeakReference(material);
        }
    }

    [Fact]
    public void Removing_a_listed_post_effect_uncovers_the_one_before_and_the_last_restores_the_shared_material()
    {
        var actor = CubeActor("a", shared);
        var helper = QZPostEffectHelper.Get(actor.GameObject, isApplyChildren: true);
        helper.SetIsGray(true);
        helper.SetIsMultiColor(true, new Color(1f, 0f, 0f));
        helper.SetIsBingDong(true, Color.White, 2f, 2f);
        var shown = actor.First().Shown();
        helper.SetIsBingDong(true, Color.White, 2f, 3f);
        Assert.Same(shown, actor.First().Shown()); // games pulse it in every frame
        Assert.Equal((32, 3f), (actor.First().PostEffect(), shown!.GetFloat("_RimBingDongFresnel")));
        helper.SetIsBingDong(false, default, 0f, 0f);
        helper.SetIsMultiColor(false, default);
        Assert.Equal((2, Vector4.Zero), (actor.First().PostEffect(), actor.First().Shown().GetVector("_PostEffectParam")));
        helper.SetIsGray(false);
        Assert.Same(shared, actor.First().Shown());
    }

    [Fact]
    public void Listed_post_effects_keep_their_order_while_they_are_off_covered_or_added_again()
    {
        var actor = CubeActor("a", shared);
        var helper = QZPostEffectHelper.Get(actor.GameObject, isApplyChildren: true);
        var shown = new List<int>();
        Array.ForEach<Action>(
            [
                () => helper.SetIsGray(true),
                () => helper.SetIsMultiColor(true, new Color(1f, 0f, 0f)),
                () => helper.SetIsHdTexture(true),
                () => helper.Enabled = false,
                () => helper.SetIsSpecialGray(true, Vector4.One),
                () => helper.Enabled = true,
                () => helper.SetIsGray(true),
                () => actor.PlayBlinkEffect(Color.White),
                () => helper.SetIsGray(false),
                actor.StopBlinkEffect,
                () => helper.SetIsHdTexture(false),
                () => helper.SetIsSpecialGray(false, default),
                helper.ClearAllPostEffect,
            ],
            step =>
            {
                step();
                shown.Add(actor.First().PostEffect());
            });
        Assert.Equal([2, 4, 1, 0, 0, 16, 2, 32, 32, 16, 16, 4, 0], shown);
        Assert.Same(shared, actor.First().Shown());
    }
}
