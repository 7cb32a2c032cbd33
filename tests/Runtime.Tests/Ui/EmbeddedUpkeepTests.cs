using System.Numerics;
using Game;
using static Runtime.Tests.Actors.ActorModels;

namespace Runtime.Tests.Ui;

/// <summary>What models, effects, displays and ordered canvases do when their contents or surroundings change later.</summary>
public sealed class EmbeddedUpkeepTests : UiRuntimeTest
{
    public EmbeddedUpkeepTests()
    {
        Attach<CanvasScaler>(Ui.Root);
        OverrideOrderGroupMgr.Instance.OnGameStartup();
    }

    [Fact]
    public void An_ordered_canvas_carries_the_mask_to_graphics_that_arrive_later_and_not_to_those_that_left()
    {
        var mask = Ui.Add<RectMask>(0, 0, 100, 200);
        var cell = Ui.Add<RectTransform>(0, 0, 1, 1, mask);
        cell.GameObject.SetActive(false);
        Attach<UIOverrideOrder>(cell).isSupportClip = true;
        var early = Ui.Add<Image>(0, 0, 200, 50, cell);
        var hidden = Ui.Add<Image>(0, 50, 200, 50, cell);
        hidden.GameObject.SetActive(false);
        cell.GameObject.SetActive(true);
        RunSeconds(0.1f);
        hidden.GameObject.SetActive(true);
        Ui.Add<Image>(0, 100, 200, 50, cell).Maskable = false;
        Ui.Draw(Color.Black);
        Assert.Equal("### ...", $"{Column(50)} {Column(150)}");

        mask.Transform.LocalRotation = Rotations.Euler(0f, 0f, 45f);
        Ui.Draw(Color.Black);
        Assert.Equal((255, 0), (Ui.Pixel(5, 60).R, Ui.Pixel(70, 75).R));
        mask.Transform.LocalRotation = Quaternion.Identity;

        early.Transform.SetParent(Ui.Root.Transform);
        Ui.Draw(Color.Black);
        Assert.Equal("#..", Column(150));

        string Column(int x) => string.Concat(((int[])[25, 75, 125]).Select(y => Ui.Pixel(x, y).R > 0 ? '#' : '.'));
    }

    [Theory]
    [InlineData("list ordered", "##..", "####")]
    [InlineData("list ordered window", ".#..", ".###")]
    [InlineData("list ordered canvas", "##..", "####")]
    [InlineData("list ordered canvas window", ".#..", ".###")]
    [InlineData("list canvas", "####", "####")]
    [InlineData("list canvas window", ".###", ".###")]
    [InlineData("list canvas ordered", "##..", "####")]
    [InlineData("window list ordered", ".#..", ".###")]
    public void A_list_hides_what_is_in_ordered_canvases_also_from_the_pointer(string parents, string inList, string withoutList)
    {
        var image = Ui.Add<Image>(0, 0, 200, 50);
        var top = AddInactive();
        Component parent = top;
        foreach (var kind in parents.Split(' '))
        {
            parent = kind switch
            {
                "list" => Ui.Add<RectMask>(0, 0, 200, 200, parent),
                "window" => Ui.Add<RectMask>(50, 0, 150, 200, parent),
                "canvas" => Ui.Add<GraphicRaycaster>(0, 0, 1, 1, parent),
                _ => Ui.Add<UIOverrideOrder>(0, 0, 1, 1, parent),
            };
            if (kind == "list")
                ((RectMask)parent).Padding = new Padding(0, 100, 0, 0);
            // The parts lie beside each other in the same space.
            if (kind == "window")
                parent = Ui.Add<RectTransform>(-50, 0, 1, 1, parent);
            if (kind == "canvas")
                parent.GetComponent<Canvas>()!.OverrideSorting = true;
            (parent as UIOverrideOrder).OrNull()?.isSupportClip = true;
        }
        var list = top.GetComponentsInChildren<RectMask>(includeInactive: true).First(static mask => mask.Padding.Right > 0);
        top.GameObject.SetActive(true);
        Assert.Equal("####", Columns());
        image.Transform.SetParent(parent.Transform, keepWorldTransform: false);
        Assert.Equal(inList, Columns());
        list.Enabled = false;
        Assert.Equal(withoutList, Columns());
        list.Enabled = true;
        Assert.Equal(inList, Columns());
        top.GameObject.SetActive(false);
        top.GameObject.SetActive(true);
        Assert.Equal(inList, Columns());
        image.Transform.SetParent(Ui.Root.Transform, keepWorldTransform: false);
        Assert.Equal("####", Columns());

        string Columns()
        {
            RunSeconds(0.1f);
            Ui.Draw(Color.Black);
            int[] columns = [25, 75, 125, 175];
            Assert.Equal(columns.Select(x => Ui.Pixel(x, 25).R > 0), columns.Select(static x => EventSystem.IsOverUi(new Vector2(x, 25f))));
            return string.Concat(columns.Select(x => Ui.Pixel(x, 25).R > 0 ? '#' : '.'));
        }
    }

    [Fact]
    public void A_model_takes_in_what_an_attach_point_loads_and_leaves_alone_what_moved_to_another_model()
    {
        var (model, other) = (Ui.Add<UI3DModel>(0, 0, 1, 1), Ui.Add<UI3DModel>(0, 0, 1, 1));
        var hand = Child(model.Transform, "hand").GameObject.AddComponent<GameObjectAttach>();
        var (pet, destroyed) = (Cube(model.Transform, RoleMaterial()), Cube(model.Transform, RoleMaterial()));
        model.OnAddGameobject(model.GameObject);
        EngineObject.DestroyNow(destroyed.GameObject);
        var sword = Cube(hand.Transform, RoleMaterial());
        RunSeconds(0.2f);
        Assert.Equal((GameLayers.UI3D, 1), (sword.GameObject.Layer, sword.SortingOrder));

        pet.Transform.SetParent(other.Transform);
        model.Enabled = false;
        Assert.Equal((GameLayers.Default, GameLayers.UI3D), (sword.GameObject.Layer, pet.GameObject.Layer));
    }

    [Fact]
    public void A_model_shows_what_is_below_it_except_for_what_a_script_has_taken_out()
    {
        var model = Ui.Add<UI3DModel>(0, 0, 1, 1);
        var prefab = GameObject.CreateInert("pet");
        prefab.AddComponent<MeshRenderer>();
        var pet = GameObjectPool.Instance.Spawn(prefab, model.Transform)!;
        var hat = Cube(pet.Transform, RoleMaterial()).GameObject;
        Expect(GameLayers.UI3D, GameLayers.UI3D);
        model.OnRemoveGameObject(hat);
        Expect(GameLayers.UI3D, 0);
        Cube(model.Transform, RoleMaterial());
        Expect(GameLayers.UI3D, 0);
        model.OnAddGameobject(hat);
        Expect(GameLayers.UI3D, GameLayers.UI3D);

        // It is used again at the same place.
        GameObjectPool.Instance.Free(pet);
        Assert.Same(pet, GameObjectPool.Instance.Spawn(prefab, model.Transform));
        Expect(GameLayers.UI3D, GameLayers.UI3D);

        pet.Transform.SetParent(null);
        Expect(0, 0);
        pet.Transform.SetParent(model.Transform);
        Expect(GameLayers.UI3D, GameLayers.UI3D);
        model.Enabled = false;
        Expect(0, 0);
        model.OnAddGameobject(pet);
        pet.Transform.SetParent(null);
        Expect(0, 0);

        void Expect(int petLayer, int hatLayer)
        {
            Frame.Run();
            Assert.Equal((petLayer, hatLayer), (pet.Layer, hat.Layer));
        }
    }

    [Fact]
    public void An_effect_that_is_put_into_a_model_draws_after_it()
    {
        var model = Ui.Add<UI3DModel>(0, 0, 1, 1);
        var role = Cube(model.Transform, RoleMaterial());
        RunSeconds(0.1f);
        var glow = Cube(Ui.Add<RectTransform>(0, 0, 1, 1, model).Transform, RoleMaterial());
        Attach<UIEffect>(glow.Transform.Parent!);
        RunSeconds(0.1f);
        Assert.Equal((1, 2), (role.SortingOrder, glow.SortingOrder));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_effect_in_a_model_follows_it_to_another_layer_also_if_it_is_first_shown_there(bool isShownLater)
    {
        var model = Ui.Add<UI3DModel>(0, 0, 1, 1);
        var panel = Ui.Add<RectTransform>(0, 0, 1, 1, model);
        panel.GameObject.SetActive(!isShownLater);
        var glow = Cube(panel, RoleMaterial()).GameObject;
        Frame.Run();
        Attach<UIEffect>(panel);
        model.SetOverrideLayer(GameLayers.UIScene);
        panel.GameObject.SetActive(true);
        Assert.Equal(GameLayers.UIScene, glow.Layer);
        model.SetOverrideLayer(-1);
        Assert.Equal(GameLayers.UI3D, glow.Layer);
        model.SetOverrideLayer(GameLayers.UIScene);
        panel.SetParent(Ui.Root.Transform);
        Frame.Run();
        Assert.Equal(GameLayers.UIEffect1, glow.Layer);
    }

    [Fact]
    public void Ground_in_a_model_returns_to_its_own_layer_from_another_one()
    {
        var model = Ui.Add<UI3DModel>(0, 0, 1, 1);
        var grounds = new List<GameObject> { AddGround() };
        foreach (var layer in (ReadOnlySpan<int>)[GameLayers.UIScene, GameLayers.Default])
        {
            model.SetOverrideLayer(layer);
            grounds.Add(AddGround());
            Assert.All(grounds, ground => Assert.Equal(layer, ground.Layer));
        }
        model.SetOverrideLayer(-1);
        Assert.All(grounds, static ground => Assert.Equal(GameLayers.UI3DTerrain, ground.Layer));

        GameObject AddGround()
        {
            var ground = Cube(model.Transform, RoleMaterial()).GameObject;
            ground.Layer = GameLayers.UI3DTerrain;
            Frame.Run();
            return ground;
        }
    }

    [Fact]
    public void All_that_an_attach_point_loads_has_full_quality_until_it_leaves_the_model()
    {
        QualityConfig.QualityLevel = 3;
        var model = Ui.Add<UI3DModel>(0, 0, 1, 1);
        var hand = Child(model.Transform, "hand").GameObject.AddComponent<GameObjectAttach>();
        var first = Load();
        Assert.True(first.ActiveSelf);
        EngineObject.DestroyNow(first.Transform.Parent!.GameObject);
        var (second, third) = (Load(), Load());
        Assert.True(second.ActiveSelf && third.ActiveSelf);

        // The weapon that is put on the back still belongs to the model, the one that is dropped doesn't.
        second.Transform.Parent!.SetParent(Child(model.Transform, "back"));
        third.Transform.Parent!.SetParent(null);
        Frame.Run();
        Assert.Equal((true, false), (second.ActiveSelf, third.ActiveSelf));
        model.Enabled = false;
        Assert.False(second.ActiveSelf);
        model.Enabled = true;

        var fourth = Load();
        Assert.True(fourth.ActiveSelf);
        hand.Transform.SetParent(null);
        Frame.Run();
        Assert.False(fourth.ActiveSelf);

        // Loads an effect with a part that only shows at the best quality.
        GameObject Load()
        {
            var effect = Cube(hand.Transform, RoleMaterial()).GameObject;
            var sparks = Child(effect.Transform, "sparks").GameObject;
            var quality = effect.AddComponent<QualityControlActive>();
            quality.controls = [new ControlItem { Target = sparks, EnabledLevels = [true, false, false, false] }];
            quality.ResetOverrideLevel();
            Assert.False(sparks.ActiveSelf);
            RunSeconds(0.2f);
            // A script may take some time over it.
            hand.OnLoadComplete(effect);
            return sparks;
        }
    }

    [Fact]
    public void An_instance_of_an_effect_keeps_its_support_for_masks()
    {
        var prefab = Attach<UIEffect>(AddInactive());
        prefab.SetIsSupportMask(true);
        var mask = Attach<Mask>(Ui.Add<Image>(0, 0, 100, 100));
        EngineObject.Instantiate(prefab.GameObject, mask.Transform).SetActive(true);
        Assert.Single(mask.GetComponentsInChildren<ClearMaskGraphic>());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_an_effect_that_ignores_the_time_scale_plays_during_a_pause(bool ignoresTimeScale)
    {
        var root = Ui.Add<RectTransform>(0, 0, 1, 1);
        var system = Child(root, "sparks").GameObject.AddComponent<ParticleSystem>();
        Attach<UIEffect>(root).IsIgnoreTimeScale = ignoresTimeScale;
        system.Play();
        Time.Scale = 0f;
        for (var frame = 0; frame < 30; frame++)
            Frame.Run();
        Time.Scale = 1f;
        Assert.Equal((ignoresTimeScale, true), (system.ParticleCount > 0, system.IsPlaying));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_screen_loses_its_model_when_a_pool_takes_that_back(bool isDisplay)
    {
        var prefab = GameObject.CreateInert("pet");
        prefab.AddComponent<MeshRenderer>();
        var display = Attach<UI3DDisplay>(Ui.Add<RawImage>(0, 0, 100, 100));
        display.displayLayer = GameLayers.UI3D;
        display.DisplayCamera = Child(display.Transform, "lens").GameObject.AddComponent<Camera>();
        var model = Ui.Add<UI3DModel>(0, 0, 100, 100);
        var pet = GameObjectPool.Instance.Spawn(prefab, model.Transform)!;
        if (isDisplay)
            display.DisplayPerspectiveSimple(pet, Vector3.Zero, Vector3.Zero);
        else
            model.OnAddGameobject(pet);
        display.DisplayCamera.Render();
        Assert.Equal(GameLayers.UI3D, pet.Layer);
        GameObjectPool.Instance.Free(pet);
        Assert.Same(pet, GameObjectPool.Instance.Spawn(prefab));
        Frame.Run();
        display.DisplayCamera.Render();
        display.SetScale(new Vector3(2f));
        Assert.Equal((0, 1f), (pet.Layer, pet.Transform.LocalScale.X));
    }

    [Fact]
    public void A_window_from_a_pool_still_displays_a_model_of_its_own()
    {
        var display = Attach<UI3DDisplay>(Ui.Add<RawImage>(0, 0, 100, 100));
        display.displayLayer = GameLayers.UI3D;
        display.DisplayCamera = Child(display.Transform, "lens").GameObject.AddComponent<Camera>();
        var model = new GameObject("model").AddComponent<MeshRenderer>();
        display.DisplayPerspectiveSimple(model.GameObject, Vector3.Zero, Vector3.Zero);
        for (var use = 1; use <= 2; use++)
        {
            display.DisplayCamera.Render();
            Assert.Equal(GameLayers.UI3D, model.GameObject.Layer);
            display.GameObject.SetActive(false);
            display.GameObject.Free();
            Assert.Equal(0, model.GameObject.Layer);
            display.GameObject.SetActive(true);
        }
    }

    [Theory]
    [InlineData(false, 0.5f, 6f)]
    [InlineData(true, 0.5f, 3f)]
    [InlineData(true, 0.075f, 7.0298f)]
    public void An_orthographic_display_makes_up_for_the_scale_of_the_ui(bool autoFixed, float uiScale, float expectedSize)
    {
        var window = Ui.Add<RectTransform>(0, 0, 100, 100);
        window.LocalScale = new Vector3(uiScale);
        var display = Attach<UI3DDisplay>(Ui.Add<RawImage>(0, 0, 100, 100, window));
        display.DisplayCamera = Child(display.Transform, "lens").GameObject.AddComponent<Camera>();
        (display.autoFixed, display.FitScaleRoot) = (autoFixed, Child(display.Transform, "fit"));
        var item = new GameObject("item");
        display.DisplayOrthographic(item, Vector3.Zero, Vector3.Zero, 3f, 0.3f, 10f);
        Assert.Equal(expectedSize, display.DisplayCamera.OrthographicSize, 0.001f);
        Assert.Equal(1f, item.Transform.LossyScale.X, 0.001f);
    }
}
