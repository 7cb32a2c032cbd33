using System.Numerics;
using static Runtime.Tests.Actors.ActorModels;

namespace Runtime.Tests.Ui;

public sealed class EmbeddedRendererTests : UiRuntimeTest
{
    private static readonly Color32 Black = new(0, 0, 0, 255);
    private static readonly Color32 Red = new(255, 0, 0, 255);
    private static readonly Color32 Green = new(0, 255, 0, 255);
    private static readonly Color32 Blue = new(0, 0, 255, 255);

    private readonly Camera camera;

    public EmbeddedRendererTests()
    {
        camera = new GameObject("camera").AddComponent<Camera>();
        (camera.Orthographic, camera.TargetTexture, camera.ClearMode, camera.BackgroundColor) = (true, Ui.Target, CameraClear.Color, Color.Black);
        (Ui.Root.Mode, Ui.Root.WorldCamera, Ui.Root.SortingOrder) = (CanvasMode.Camera, camera, 100);
        Attach<CanvasScaler>(Ui.Root);
        OverrideOrderGroupMgr.Instance.OnGameStartup();
        var keywords = """{ "keywords": [{ "key": "ClipRect", "mask": 64 }] }"""u8.ToArray();
        EngineObject.Instantiate(SavedData.Read<OptimizeShaderKeywordAsset>(DataText.Parse(keywords).Data));
    }

    [Fact]
    public void Members_get_bands_of_orders_in_hierarchy_order_and_follow_their_canvas()
    {
        var clearDepth = Ui.Add<Canvas>(0, 0, 1, 1);
        clearDepth.GameObject.Name = "UIClearZDepth";
        var model = Embed<UI3DModel>(null, 0, 0, 5, 9);
        var panel = Ui.Add<UIOverrideOrder>(0, 0, 1, 1).GetComponent<Canvas>()!;
        var (first, twin) = (Embed<UIEffect>(null, 3, 7), Embed<UIEffect>(null, 3, 7));
        twin.orderOffset = 20;
        var last = Embed<UI3DModel>(null, 0);
        Draw();
        Assert.Equal([101, 101, 102, 103, 106, 107, 126, 127, 108], [.. Orders(model), .. Orders(first), .. Orders(twin), .. Orders(last)]);
        Assert.Equal((104, 159), (panel.SortingOrder, clearDepth.SortingOrder));

        OverrideOrderGroupMgr.Instance.SetGroupCanvasOrderInterval(4);
        Ui.Root.SortingOrder = 10;
        Draw();
        Assert.Equal([11, 11, 12, 12, 12, 13], [.. Orders(model), .. Orders(last), panel.SortingOrder]);
    }

    [Fact]
    public void A_window_comes_to_the_front_with_all_that_is_in_it_and_closed_ones_need_no_orders()
    {
        var windows = Enumerable.Range(0, 3).Select(_ => Ui.Add<RectTransform>(0, 0, 100, 100)).ToArray();
        var panels = Array.ConvertAll(windows, window => Ui.Add<UIOverrideOrder>(0, 0, 1, 1, window).GetComponent<Canvas>()!);
        Draw();
        Assert.Equal([101, 103, 105], panels.Select(panel => panel.SortingOrder));
        windows[0].SiblingIndex = windows[2].SiblingIndex;
        Draw();
        Assert.Equal([105, 101, 103], panels.Select(panel => panel.SortingOrder));

        OverrideOrderGroupMgr.Instance.SetGroupCanvasOrderInterval(6);
        windows[1].GameObject.SetActive(false);
        Ui.Root.SortingOrder = 200;
        Draw();
        Assert.Equal([203, 201], [panels[0].SortingOrder, panels[2].SortingOrder]);
        windows[1].GameObject.SetActive(true);
        windows[2].GameObject.SetActive(false);
        Draw();
        Assert.Equal([203, 201], [panels[0].SortingOrder, panels[1].SortingOrder]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_dragged_card_keeps_its_models_and_panels_above_everything(bool isScreenClosed)
    {
        var drag = Attach<UIDrag>(Ui.Add<RectTransform>(0, 0, 100, 100));
        var (model, panel) = (Embed<UI3DModel>(drag, 0), Ui.Add<UIOverrideOrder>(0, 0, 1, 1, drag).GetComponent<Canvas>()!);
        Draw();
        drag.SetIsCanDrag(true);
        drag.OnBeginDrag(null);
        // Another card joins the hand, so that all orders change.
        Ui.Add<UIOverrideOrder>(0, 0, 1, 1).Transform.SiblingIndex = 0;
        Draw();
        Assert.Equal([1_000_001, 1_000_002], [.. Orders(model), panel.SortingOrder]);
        if (isScreenClosed)
            Ui.Root.GameObject.SetActive(false);
        else
            drag.OnEndDrag(null);
        Ui.Root.GameObject.SetActive(true);
        Draw();
        Assert.Equal([103, 104], [.. Orders(model), panel.SortingOrder]);
    }

    [Theory]
    [InlineData(false, false, false)]
    [InlineData(false, true, true)]
    [InlineData(true, false, false)]
    [InlineData(true, true, true)]
    public void What_a_group_places_behind_or_above_a_card_stays_there_in_the_air(bool hasFixedOrder, bool isFirstShownThere, bool movesToLayer)
    {
        Ui.Add<UIOverrideOrder>(0, 0, 1, 1);
        var card = Attach<UIDrag>(hasFixedOrder ? Ui.Add<Canvas>(0, 0, 100, 100) : Ui.Add<UIOverrideOrder>(0, 0, 100, 100));
        if (hasFixedOrder)
            (card.GetComponent<Canvas>()!.OverrideSorting, card.GetComponent<Canvas>()!.SortingOrder) = (true, 104);
        var holder = AddInactive();
        holder.SetParent(card.Transform);
        var (glow, badge) = (Embed<UIEffect>(holder, 0), Embed<UIEffect>(holder, 0));
        (glow.orderOffset, badge.orderOffset) = (hasFixedOrder && !isFirstShownThere ? 0 : -3, 5);
        holder.GameObject.SetActive(!isFirstShownThere);
        var layer = Ui.Add<Canvas>(0, 0, 320, 200);
        (layer.OverrideSorting, layer.SortingOrder) = (true, 500);
        Attach<CanvasScaler>(layer);
        Draw();
        card.SetIsCanDrag(true);
        card.ListenBeginDragCallback(() =>
        {
            holder.GameObject.SetActive(true);
            if (movesToLayer)
                card.Transform.SetParent(layer.Transform);
        });
        card.OnBeginDrag(null);
        Draw();
        Assert.Equal((true, true), (Orders(glow).Single() < 999_999, Orders(badge).Single() > 999_999));
    }

    /// <summary>In the hand other cards have members too, so those of this one get lower orders in the layer.</summary>
    [Fact]
    public void A_card_with_an_order_of_its_own_keeps_all_in_its_place_when_it_moves_to_a_layer()
    {
        for (var i = 0; i < 4; i++)
            Ui.Add<UIOverrideOrder>(0, 0, 1, 1);
        var card = Attach<UIDrag>(Ui.Add<Canvas>(0, 0, 100, 100));
        var canvas = card.GetComponent<Canvas>()!;
        (canvas.OverrideSorting, canvas.SortingOrder) = (true, 108);
        var (glow, model, panel) = (Embed<UIEffect>(card, 0), Embed<UI3DModel>(card, 0), Ui.Add<UIOverrideOrder>(0, 0, 1, 1, card).GetComponent<Canvas>()!);
        glow.orderOffset = -3;
        var layer = Ui.Add<Canvas>(0, 0, 320, 200);
        (layer.OverrideSorting, layer.SortingOrder) = (true, 500);
        Attach<CanvasScaler>(layer);
        Draw();
        card.SetIsCanDrag(true);
        card.ListenBeginDragCallback(() => card.Transform.SetParent(layer.Transform));
        card.OnBeginDrag(null);
        Draw();
        Assert.Equal([999_997, 1_000_002, 1_000_003], [.. Orders(glow), .. Orders(model), panel.SortingOrder]);
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(false, 100)]
    [InlineData(false, -10)]
    [InlineData(true, 0)]
    [InlineData(true, 100)]
    [InlineData(true, -10)]
    public void What_glows_on_a_card_only_in_the_air_never_covers_the_number_on_it(bool hasOrder, int window)
    {
        Ui.Root.SortingOrder = window;
        var card = Attach<UIDrag>(hasOrder ? Ui.Add<UIOverrideOrder>(0, 0, 100, 100) : Ui.Add<Image>(0, 0, 100, 100));
        var holder = AddInactive();
        holder.SetParent(card.Transform);
        var (glow, number) = (Embed<UIEffect>(holder, 0), Ui.Add<UIOverrideOrder>(0, 0, 1, 1, card).GetComponent<Canvas>()!);
        Draw();
        card.SetIsCanDrag(true);
        card.ListenBeginDragCallback(() => holder.GameObject.SetActive(true));
        card.ListenEndDragCallback(() => holder.GameObject.SetActive(false));
        for (var drag = 0; drag < 2; drag++)
        {
            card.OnBeginDrag(null);
            Draw();
            Assert.InRange(Orders(glow).Single(), 1_000_000, number.SortingOrder - 1);
            card.OnEndDrag(null);
            Draw();
        }
    }

    [Theory]
    [InlineData(false, false, 0)]
    [InlineData(false, true, 0)]
    [InlineData(true, false, 0)]
    [InlineData(true, true, 0)]
    [InlineData(false, false, -1)]
    [InlineData(true, false, -1)]
    public void What_is_first_shown_on_a_dragged_card_lies_above_it(bool isModel, bool isPooled, int rank)
    {
        var drag = Attach<UIDrag>(Ui.Add<Image>(50, 50, 100, 100));
        var holder = AddInactive();
        holder.SetParent(drag.Transform);
        EmbeddedGraphic glow = isModel ? Embed<UI3DModel>(holder, rank) : Embed<UIEffect>(holder, rank);
        drag.SetIsCanDrag(true);
        drag.OnBeginDrag(null);
        Draw();
        if (isPooled)
            glow = GameObjectPool.Instance.Spawn(glow, drag.Transform)!;
        else
            holder.GameObject.SetActive(true);
        Draw();
        Assert.Equal(Red, Ui.Pixel(120, 120));
        drag.OnEndDrag(null);
        Draw();
        Assert.Equal([101], Orders(glow));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_leaves_a_dragged_card_comes_down_at_once(bool isPooled)
    {
        var drag = Attach<UIDrag>(Ui.Add<Image>(50, 50, 100, 100));
        var prefab = Embed<UIEffect>(AddInactive(), 0);
        drag.SetIsCanDrag(true);
        drag.OnBeginDrag(null);
        var glow = GameObjectPool.Instance.Spawn(prefab, drag.Transform)!;
        Draw();
        Assert.InRange(Orders(glow).Single(), 1_000_000, 1_000_200);
        if (isPooled)
        {
            GameObjectPool.Instance.Free(glow.GameObject);
            Assert.Same(glow, GameObjectPool.Instance.Spawn(prefab, Ui.Root.Transform));
        }
        else
        {
            glow.Transform.SetParent(Ui.Root.Transform);
        }
        Draw();
        Assert.Equal([101], Orders(glow));
    }

    [Fact]
    public void A_panel_that_is_spawned_on_a_dragged_card_lies_above_it_and_lets_the_drop_through()
    {
        var (slot, drops) = (Attach<UIDrag>(Ui.Add<Image>(200, 50, 100, 100)), 0);
        slot.SetIsCanDrop(true);
        slot.ListenDropCallback((_, _) => drops++);
        var card = Attach<UIDrag>(Ui.Add<Image>(0, 0, 50, 50));
        var prefab = Attach<UIOverrideOrder>(Ui.Add<Image>(0, 0, 50, 50, AddInactive()));
        prefab.GetComponent<Image>()!.Color = Red.ToColor();
        Ui.Add<Image>(0, 0, 50, 50, card);
        card.SetIsCanDrag(true);
        card.ListenBeginDragCallback(() => GameObjectPool.Instance.Spawn(prefab, card.Transform));
        UiScreen.MouseDown(25, 25);
        for (var x = 100; x <= 250; x += 50)
            UiScreen.MouseMove(x, 100);
        Draw();
        Assert.Equal(Red, Ui.Pixel(255, 105));
        UiScreen.MouseUp(250, 100);
        Assert.Equal(1, drops);
    }

    [Fact]
    public void An_effect_takes_in_parts_that_arrive_late_and_leaves_alone_what_scripts_have_set()
    {
        var group = Ui.Add<CanvasGroup>(0, 0, 1, 1);
        var effect = Embed<UIEffect>(group, 3);
        Draw();
        var late = RedCube(effect.Transform, 1f);
        late.SortingOrder = 9;
        Draw();
        Assert.Equal([101, 102, GameLayers.UIEffect1], [.. Orders(effect), late.GameObject.Layer]);

        MaterialMgr.Instance.GetClonedMaterials(late)[0].SetFloat("_Tint", 7f);
        group.Alpha = 0.5f;
        group.Alpha = 1f;
        Assert.Equal(7f, late.Shown().GetFloat("_Tint"));

        late.Enabled = false;
        effect.CullStateChanged!.Invoke(true);
        effect.CullStateChanged.Invoke(false);
        Assert.False(late.Enabled);
        EngineObject.DestroyNow(effect);
        Assert.Equal((0, 9), (late.GameObject.Layer, late.SortingOrder));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_pooled_part_of_an_effect_is_seen_in_the_world_in_its_next_use(bool closesFirst)
    {
        var (effect, prefab) = (Embed<UIEffect>(null), RedCube(new GameObject("sparks").Transform, 1f));
        prefab.SortingOrder = 7;
        Draw();
        var part = GameObjectPool.Instance.Spawn(prefab, effect.Transform)!;
        Draw();
        effect.GameObject.SetActive(false);
        effect.GameObject.SetActive(true);
        Draw();
        Assert.Equal((GameLayers.UIEffect1, 101), (part.GameObject.Layer, part.SortingOrder));
        effect.GameObject.SetActive(!closesFirst);
        GameObjectPool.Instance.Free(part.GameObject);
        Draw();
        Assert.Same(part, GameObjectPool.Instance.Spawn(prefab));
        Assert.Equal((0, 7), (part.GameObject.Layer, part.SortingOrder));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_effect_out_of_a_pool_is_above_its_window_at_once(bool isIdleForAWhile)
    {
        Ui.Add<Image>(0, 0, 320, 200);
        var prefab = Embed<UIEffect>(AddInactive(), 0, 5);
        var cell = GameObjectPool.Instance.Spawn(prefab, Ui.Root.Transform)!;
        Draw();
        GameObjectPool.Instance.Free(cell.GameObject);
        if (isIdleForAWhile)
            Draw();
        Assert.Same(cell, GameObjectPool.Instance.Spawn(prefab, Ui.Root.Transform));
        CanvasPass.Run();
        camera.Render();
        Assert.Equal([101, 102], Orders(cell));
        Assert.Equal(Red, Ui.Pixel(100, 100));
    }

    [Fact]
    public void Scripts_order_the_parts_of_a_model_in_the_ui_by_their_render_queues()
    {
        var cube = RedCube(Embed<UI3DModel>(null).Transform, 1f);
        MaterialMgr.Instance.SetSharedMaterials(cube, [RoleMaterial()]);
        cube.GetComponentInParent<UI3DModel>()!.OnAddGameobject(cube.GameObject);
        Draw();
        var own = MaterialMgr.Instance.GetClonedMaterials(cube)[0];
        Draw();
        own.RenderQueue = 3100;
        Draw();
        Assert.Equal(3100, cube.Shown().RenderQueue);
        own.RenderQueue = 2100;
        Draw();
        Assert.Equal(3000, cube.Shown().RenderQueue);
    }

    [Fact]
    public void An_actor_returns_from_the_ui_with_its_own_layer_and_order()
    {
        var model = Embed<UI3DModel>(null);
        var cube = RedCube(new GameObject("hero").Transform, 1f);
        (cube.GameObject.Layer, cube.SortingOrder) = (GameLayers.UIScene, 7);
        cube.Transform.SetParent(model.Transform);
        var animator = Attach<Animator>(cube);
        model.OnAddGameobject(cube.GameObject);
        Assert.Equal(AnimatorCullingMode.AlwaysAnimate, animator.CullingMode);
        animator.CullingMode = AnimatorCullingMode.CullCompletely;
        Draw();
        Assert.Equal((GameLayers.UI3D, 101), (cube.GameObject.Layer, cube.SortingOrder));
        MaterialMgr.Instance.SetSharedMaterials(cube, [RoleMaterial()]);
        Frame.Run();
        Assert.Equal(3000, cube.Shown().RenderQueue);

        cube.GameObject.Layer = GameLayers.UI3DTerrain;
        model.OnRemoveGameObject(cube.GameObject);
        Assert.Equal((GameLayers.UI3DTerrain, 7, AnimatorCullingMode.CullCompletely), (cube.GameObject.Layer, cube.SortingOrder, animator.CullingMode));
    }

    [Fact]
    public void A_member_that_throws_does_not_stop_the_ordering()
    {
        OverrideOrderGroupMgr.Instance.AddToGroup(new Thrower(Ui.Add<RectTransform>(0, 0, 1, 1).GameObject));
        var model = Embed<UI3DModel>(null, 0);
        Draw();
        Ui.Root.SortingOrder = 0;
        Draw();
        Assert.Equal([1], Orders(model));
        Assert.Equal(2, TakeErrors().Length);
    }

    [Fact]
    public void A_model_draws_between_two_panels_and_is_restored_when_removed()
    {
        Ui.Add<Image>(0, 0, 320, 200).Color = Blue.ToColor();
        var model = Embed<UI3DModel>(null, 0);
        Ui.Add<Image>(0, 0, 80, 200, Ui.Add<UIOverrideOrder>(0, 0, 1, 1)).Color = Green.ToColor();
        Draw();
        Assert.Equal([Green, Red, Blue], [Ui.Pixel(60, 100), Ui.Pixel(100, 100), Ui.Pixel(250, 100)]);

        var renderer = model.GetComponentInChildren<Renderer>()!;
        Assert.Equal(GameLayers.UI3D, renderer.GameObject.Layer);
        model.OnRemoveGameObject(renderer.GameObject);
        Assert.Equal(0, renderer.GameObject.Layer);
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void Masks_hide_models_and_effects_until_they_leave(bool isModel, bool isStencil)
    {
        var window = Ui.Add<Image>(0, 0, 100, 200);
        window.Color = Blue.ToColor();
        window.GameObject.AddComponent(isStencil ? typeof(Mask) : typeof(RectMask));
        // The second member must be masked although the first has already taken over the mask's clearing.
        Graphic[] members = [Masked(), Masked()];
        // As for a window that opens late in a frame, the canvas is batched once before the orders are assigned.
        CanvasPass.Run();
        Draw();
        Assert.Equal([Blue, Red, Black], [Ui.Pixel(20, 100), Ui.Pixel(80, 100), Ui.Pixel(120, 100)]);

        members[0].GameObject.SetActive(false);
        window.MarkMaterialDirty();
        Draw();
        Assert.Equal([Red, Black], [Ui.Pixel(80, 100), Ui.Pixel(120, 100)]);
        Assert.Equal(isStencil ? 1 : 0, window.GetComponentsInChildren<ClearMaskGraphic>().Length);

        members[1].Transform.SetParent(Ui.Root.Transform);
        Draw();
        Assert.Equal(Red, Ui.Pixel(120, 100));
        Assert.Empty(window.GetComponentsInChildren<ClearMaskGraphic>());
        Assert.Equal(isStencil, window.CanvasItem.PopMaterial != null);

        Graphic Masked()
        {
            Graphic member = isModel ? Embed<UI3DModel>(window, 0) : Embed<UIEffect>(window, 0);
            (member as UIEffect).OrNull()?.SetIsSupportMask(true);
            (member as UI3DModel).OrNull()?.SetIsSupportMask(true);
            (member as UI3DModel).OrNull()?.SetIsSupportClip(true);
            return member;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_lies_in_several_masks_shows_inside_all_and_hides_nothing_after_it(bool isModel)
    {
        var outer = Ui.Add<Image>(0, 0, 110, 200);
        outer.Color = Blue.ToColor();
        var inner = Attach<Mask>(Ui.Add<Image>(10, 0, 100, 200, Attach<Mask>(Ui.Add<Image>(50, 0, 100, 200, Attach<Mask>(outer)))));
        inner.ShowMaskGraphic = false;
        AddMember(inner, new Vector2(40, 50));
        Draw();
        Assert.Equal([Red, Black], [Ui.Pixel(100, 50), Ui.Pixel(120, 50)]);
        Assert.NotEqual(Red, Ui.Pixel(55, 50));

        AddMember(outer, new Vector2(100, 150));
        Draw();
        Assert.Equal([Red, Red, Black], [Ui.Pixel(55, 150), Ui.Pixel(100, 150), Ui.Pixel(120, 150)]);
        Assert.Equal([Red, Black], [Ui.Pixel(100, 50), Ui.Pixel(120, 50)]);

        void AddMember(Component mask, Vector2 position)
        {
            EmbeddedGraphic member = isModel ? Embed<UI3DModel>(mask, 0) : Embed<UIEffect>(mask, 0);
            (member.Name, member.RectTransform.AnchoredPosition) = (mask.InstanceId.ToString(), position);
            member.SetIsSupportMask(true);
        }
    }

    [Fact]
    public void A_mask_with_an_ordered_panel_hides_nothing_of_the_mask_around_it()
    {
        var list = Attach<Mask>(Ui.Add<Image>(0, 0, 120, 200));
        var portrait = Attach<Mask>(Ui.Add<Image>(60, 60, 50, 50, list));
        Embed<UIEffect>(Ui.Add<UIOverrideOrder>(0, 0, 50, 50, portrait), 0).SetIsSupportMask(true);
        Embed<UI3DModel>(list, 0).SetIsSupportMask(true);
        portrait.GetComponentInChildren<Renderer>()!.Transform.LocalScale = Vector3.One;
        Draw();
        Assert.Equal([Red, Red, Black], [Ui.Pixel(55, 100), Ui.Pixel(100, 100), Ui.Pixel(130, 100)]);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_clone_of_what_a_window_shows_knows_nothing_of_the_window(bool isModel)
    {
        var window = Ui.Add<Image>(0, 0, 100, 200);
        Attach<Mask>(window);
        Attach<RectMask>(window);
        Attach<CanvasGroup>(window).Alpha = 0.5f;
        EmbeddedGraphic member = isModel ? Embed<UI3DModel>(window, 0) : Embed<UIEffect>(window, 0);
        member.SetIsSupportMask(true);
        (member as UI3DModel).OrNull()?.SetIsSupportClip(true);
        var original = member.GetComponentInChildren<Renderer>()!;
        var own = State(Renderer.MaterialsState.OwnValue(original)[0]);
        Draw();
        Assert.NotEqual(own, State(original.Shown()));
        Assert.Equal(own, State(EngineObject.Instantiate(original).Shown()));

        static (int Queue, int Stencil, float Alpha, bool HasEffects) State(Material material) =>
            (material.RenderQueue, material.GetInt("_Stencil"), material.GetFloat("_AlphaMultiplier"), material.IsKeywordEnabled("ENABLE_POST_EFFECT"));
    }

    [Fact]
    public void A_hit_flash_in_a_clipped_panel_draws_in_its_place_and_inside_the_mask()
    {
        var model = Embed<UI3DModel>(Attach<RectMask>(Ui.Add<RectTransform>(0, 0, 110, 200)));
        model.SetIsSupportClip(true);
        var actor = CubeActor("hero", RoleMaterial());
        actor.Transform.SetParent(model.Transform);
        model.OnAddGameobject(actor.GameObject);
        Draw();
        Assert.Equal((3000, 64), (actor.First().Shown().RenderQueue, actor.First().PostEffect()));
        actor.PlayBlinkEffect(Color.White);
        Frame.Run();
        Assert.Equal((3000, 64 | (int)QZPostEffectHelper.PostEffectType.Rim), (actor.First().Shown().RenderQueue, actor.First().PostEffect()));
        RunSeconds(1f);
        Assert.Equal((3000, 64), (actor.First().Shown().RenderQueue, actor.First().PostEffect()));
    }

    [Fact]
    public void An_effect_inside_a_model_keeps_its_materials_from_frame_to_frame()
    {
        var group = Ui.Add<CanvasGroup>(0, 0, 200, 200);
        group.Alpha = 0.5f;
        var renderer = Embed<UIEffect>(Embed<UI3DModel>(group), 0).GetComponentInChildren<Renderer>()!;
        Draw();
        var shown = renderer.Shown();
        Draw();
        Assert.Same(shown, renderer.Shown());
        Assert.Equal(0.5f, shown.GetFloat("_AlphaMultiplier"));
    }

    [Fact]
    public void A_rectangular_mask_clips_the_particle_shader_until_it_is_disabled()
    {
        var mask = Attach<RectMask>(Ui.Add<RectTransform>(0, 0, 110, 200));
        var particles = new Material(Shader.Find("Brennik/Particle"));
        particles.SetColor("_TintColor", Red.ToColor());
        var rect = Ui.Add<RectTransform>(95, 95, 10, 10, mask);
        RedCube(rect, 100f).SharedMaterial = particles;
        Attach<UIEffect>(rect);
        Draw();
        Assert.Equal([Red, Black], [Ui.Pixel(100, 100), Ui.Pixel(120, 100)]);
        mask.Enabled = false;
        Draw();
        Assert.Equal(Red, Ui.Pixel(120, 100));
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void What_reaches_into_a_list_from_an_ordered_canvas_is_seen(bool isModel, bool isInAnotherCanvas)
    {
        // The cubes reach from 50 to 150, and the graphic itself lies beside the mask.
        var canvas = Ui.Add<RectTransform>(0, 0, 1, 1, Ui.Add<RectMask>(0, 0, 80, 200));
        canvas.GameObject.SetActive(false);
        Attach<UIOverrideOrder>(canvas).isSupportClip = true;
        Component parent = isInAnotherCanvas ? Ui.Add<UIOverrideOrder>(0, 0, 1, 1, canvas) : canvas;
        if (isModel)
            Embed<UI3DModel>(parent, 0).SetIsSupportClip(true);
        else
            Embed<UIEffect>(parent, 0);
        canvas.GameObject.SetActive(true);
        Draw();
        Assert.Equal([Red, Black], [Ui.Pixel(60, 100), Ui.Pixel(100, 100)]);
    }

    [Fact]
    public void An_effect_has_material_instances_only_while_it_is_faded()
    {
        var outer = Ui.Add<CanvasGroup>(0, 0, 200, 200);
        var inner = Ui.Add<CanvasGroup>(0, 0, 200, 200, outer);
        var renderer = Embed<UIEffect>(inner, 0).GetComponentInChildren<Renderer>()!;
        var shared = renderer.SharedMaterial!;
        outer.Alpha = inner.Alpha = 0.5f;
        Assert.Equal((0.25f, 1f), (renderer.Shown().GetFloat("_AlphaMultiplier"), shared.GetFloat("_AlphaMultiplier")));
        outer.Alpha = inner.Alpha = 1f;
        Assert.Same(shared, renderer.Shown());
    }

    [Theory]
    [InlineData(200, 100, 200, 100)]
    [InlineData(2049, 100, 1800, 87)]
    public void A_display_renders_and_turns_its_object_and_hands_it_back(int width, int height, int textureWidth, int textureHeight)
    {
        var image = Ui.Add<RawImage>(160 - width / 2, 0, width, height);
        var display = Attach<UI3DDisplay>(image);
        display.displayLayer = GameLayers.UIScene;
        camera.CullingMask = 1;
        display.DisplayCamera = Child(image.Transform, "lens").GameObject.AddComponent<Camera>();
        var cube = RedCube(new GameObject().Transform, 1f);
        display.DisplayPerspectiveSimple(cube.GameObject, new Vector3(0f, 0f, -20f), Vector3.Zero);
        display.SetScale(new Vector3(8f));
        display.OnDrag(new PointerEventData { Delta = new Vector2(10f, 0f) });
        display.DisplayCamera.Render();
        Draw();
        Assert.Equal((textureWidth, textureHeight, Red), (image.Texture!.Width, image.Texture.Height, Ui.Pixel(160, 50)));
        Assert.InRange(Rotations.Angle(Rotations.Euler(0f, -2f, 0f), cube.Transform.Rotation), 0f, 0.1f);

        image.RectTransform.SizeDelta = new Vector2(64f, 32f);
        Draw();
        Assert.Equal((64, 32), (image.Texture.Width, image.Texture.Height));

        display.ClearDisplay();
        display.Enabled = false;
        Assert.Equal((0, false, false), (cube.GameObject.Layer, image.Enabled, display.DisplayCamera.Enabled));
    }

    [Fact]
    public void The_displays_of_a_window_keep_their_objects_apart()
    {
        // Other models in the UI, which have the same layer, don't keep them together.
        Cube(Ui.Add<RectTransform>(0, 0, 1, 1), RoleMaterial()).GameObject.Layer = GameLayers.UIScene;
        var displays = ShowThree(static display => Child(display.Transform, "stage"));
        var places = Array.ConvertAll(displays, static display => display.FitScaleRoot!.Position);
        ShowAgain(displays[1]);
        Assert.Equal(places, displays.Select(static display => display.FitScaleRoot!.Position));
        foreach (var (display, other) in displays.Zip(displays.Skip(1)))
            Assert.True(Vector3.Distance(display.FitScaleRoot!.Position, other.FitScaleRoot!.Position) > 90f);
    }

    [Theory]
    [InlineData(0f, 0f)]
    [InlineData(0f, 1f)]
    [InlineData(1f, 0f)]
    public void A_window_that_opens_by_growing_shows_its_objects_like_one_that_is_open(float size, float depth)
    {
        var window = Ui.Add<RectTransform>(0, 0, 1, 1);
        var displays = ShowThree(display =>
        {
            display.Transform.SetParent(window);
            return Child(display.Transform, "stage");
        });
        foreach (var display in displays)
            display.FitScaleRoot!.Position = new Vector3(0f, -1000f, 0f);
        window.LocalScale = new Vector3(size, size, depth);
        Array.ForEach(displays, ShowAgain);
        window.LocalScale = Vector3.One;
        Assert.Equal([0f, 100f, 200f], displays.Select(static display => MathF.Round(display.FitScaleRoot!.Position.X, 2)).Order());
        Assert.All(displays, static display => Assert.True(display.FitScaleRoot!.LossyScale.IsNear(Vector3.One)));
    }

    [Fact]
    public void Objects_that_a_window_shows_at_one_place_stand_apart_unless_they_take_turns()
    {
        var window = Ui.Add<RectTransform>(0, 0, 1, 1);
        var displays = ShowThree(display =>
        {
            display.Transform.SetParent(window);
            return Child(window, "stage");
        });
        var (first, second) = (displays[0].FitScaleRoot!, displays[1].FitScaleRoot!);
        second.Position = first.Position + new Vector3(0.5f, 0f, 0f);
        first.GameObject.SetActive(false);
        ShowAgain(displays[1]);
        Assert.Equal(0.5f, second.Position.X, 0.01f);

        // Both will be seen when the window opens.
        first.GameObject.SetActive(true);
        window.GameObject.SetActive(false);
        ShowAgain(displays[1]);
        Assert.Equal([0f, 100.5f, 0f], displays.Select(static display => MathF.Round(display.FitScaleRoot!.Position.X, 2)));
    }

    [Fact]
    public void Stages_that_share_lights_or_scenery_stay_where_they_are()
    {
        var (world, window) = (new GameObject("studio").Transform, Ui.Add<RectTransform>(0, 0, 1, 1));
        Ui.Add<Light>(0, 0, 1, 1).Transform.Position = new Vector3(0f, -995f, 0f);
        Func<UI3DDisplay, Transform>[] places =
        [
            _ => Child(world, "stage"),
            static display => Child(display.Transform, "stage"),
            display =>
            {
                display.Transform.SetParent(window);
                var stage = Child(window, "stage");
                Child(stage, "own light").GameObject.AddComponent<Light>();
                return stage;
            },
        ];
        foreach (var place in places)
        {
            var displays = ShowThree(place);
            Assert.Equal([0f, 0f, 0f], displays.Select(static display => display.FitScaleRoot!.Position.X));
            Array.ForEach(displays, static display => display.ClearDisplay());
        }
    }

    [Fact]
    public void Particles_in_a_ui_mesh_stretch_along_their_velocity_are_masked_and_vanish_when_cleared()
    {
        var window = Ui.Add<Image>(0, 0, 130, 200);
        window.Color = Blue.ToColor();
        Attach<Mask>(window);
        var system = Ui.Add<ParticleSystem>(100, 100, 1, 1, window);
        (system.StartSpeed, system.StartSize, system.StartColor, system.SimulationSpeed) = (0f, 20f, Red.ToColor(), 0f);
        system.VelocityOverLifetime.X = -80f;
        system.GetComponent<ParticleSystemRenderer>()!.RenderMode = ParticleRenderMode.Stretch;
        Attach<Fennix.Fennix>(system).m_SupportClip = true;
        system.Emit(1);
        Draw();
        Assert.Equal([Red, Blue, Black], [Ui.Pixel(60, 100), Ui.Pixel(100, 120), Ui.Pixel(140, 100)]);

        system.Stop();
        system.Clear();
        Draw();
        Assert.Equal(Blue, Ui.Pixel(100, 100));
    }

    [Theory]
    [InlineData("Brennik/Particle")]
    [InlineData("UI/Effect")]
    public void Particles_in_a_ui_mesh_have_their_colour_with_any_shader(string shader)
    {
        var violet = new Color32(188, 0, 255, 255);
        var system = Ui.Add<ParticleSystem>(100, 100, 1, 1);
        (system.StartSpeed, system.StartSize, system.StartColor, system.SimulationSpeed) = (0f, 20f, violet.ToColor(), 0f);
        system.GetComponent<ParticleSystemRenderer>()!.SharedMaterial = new Material(Shader.Find(shader));
        Attach<Fennix.Fennix>(system);
        system.Emit(1);
        Draw();
        Assert.Equal(violet, Ui.Pixel(100, 100));
    }

    private static int[] Orders(Component member) => [.. member.GetComponentsInChildren<Renderer>().Select(renderer => renderer.SortingOrder)];

    private static MeshRenderer RedCube(Transform parent, float size)
    {
        var material = RoleMaterial("QZSRP/Standard/QZEffect");
        material.SetColor("_MainColor", Red.ToColor());
        var cube = Cube(parent, material);
        cube.Transform.LocalScale = new Vector3(size);
        return cube;
    }

    /// <summary>Adds a member with one red cube for each authored order; they cover 50 to 150 on both axes.</summary>
    private T Embed<T>(Component? parent, params int[] orders) where T : Component
    {
        var rect = Ui.Add<RectTransform>(100, 100, 10, 10, parent);
        rect.Pivot = new Vector2(0.5f);
        foreach (var order in orders)
            RedCube(rect, 100f).SortingOrder = order;
        return Attach<T>(rect);
    }

    private void Draw()
    {
        Frame.Run();
        Frame.Run();
        CanvasPass.Run();
        camera.Render();
    }

    private sealed class Thrower(GameObject target) : IOverrideOrder
    {
        public GameObject GetTarget() => target;

        public void SetOverrideOrder(int order, int orderInterval, int maxOrder, out int incOrder) => throw new InvalidOperationException("broken");
    }

    private static void ShowAgain(UI3DDisplay display) => display.DisplayPerspectiveSimple(
        display.DisplayCamera!.GetComponent<UI3DDisplayCamera>()!.DisplayObject!, new Vector3(0f, 0f, -20f), Vector3.Zero);

    /// <summary>Shows a cube in each of three displays, whose stages stand beside each other.</summary>
    private UI3DDisplay[] ShowThree(Func<UI3DDisplay, Transform> makeStage)
    {
        var displays = new UI3DDisplay[3];
        for (var i = 0; i < displays.Length; i++)
        {
            var display = displays[i] = Attach<UI3DDisplay>(Ui.Add<RawImage>(i * 100, 0, 100, 100));
            display.displayLayer = GameLayers.UIScene;
            display.FitScaleRoot = makeStage(display);
            display.FitScaleRoot.Position = new Vector3(0f, -1000f, i * 1.5f);
            display.DisplayCamera = Child(display.FitScaleRoot, "lens").GameObject.AddComponent<Camera>();
            display.DisplayCamera.BackgroundColor = Color.Black;
            display.DisplayPerspectiveSimple(RedCube(new GameObject().Transform, 1f).GameObject, new Vector3(0f, 0f, -20f), Vector3.Zero);
        }
        return displays;
    }
}
