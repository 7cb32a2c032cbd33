/*
 * Exercises UI components in a runtime started with scripts, checking the state they leave on
 * actors, renderers and graphics. The first test lends an actor to a 3D model through Lua and
 * takes it back; the others switch a UIGrey panel on and off from C# and read the materials of its
 * children. Those tests advance frames by hand, so an assert with no frame before it demands an
 * immediate effect, while one after a frame allows the panel to catch up.
 */
using SrpEngine.Modules;
using static Runtime.Tests.Actors.ActorModels;

namespace Runtime.Tests.Ui;

public sealed class EmbeddedScriptTests() : UiRuntimeTest(withScripts: true)
{
    [Fact]
    public void Scripts_lend_an_actor_to_a_model_and_order_it()
    {
        Attach<CanvasScaler>(Ui.Root);
        var model = Ui.Add<UI3DModel>(0, 0, 10, 10);
        var actor = Child(model.Transform, "actor").GameObject.AddComponent<SRPActor>();
        var animator = Attach<Animator>(actor);
        // Any mode but AlwaysAnimate will do: starting there would hide both the switch on lending
        // and the restore on removal.
        var cullingMode = animator.CullingMode = Enum.GetValues<AnimatorCullingMode>().First(mode => mode != AnimatorCullingMode.AlwaysAnimate);
        var body = Cube(actor.Transform, RoleMaterial());
        Cube(actor.Transform, RoleMaterial()).SortingOrder = 5;

        // The chunk leaves model and actor as Lua globals because the removal call below runs as a
        // separate chunk and reads them again.
        Assert.Equal("canvas 1", Lua("""
            model = Engine.GameObject.Find("canvas/UI3DModel"):GetComponent(UI3DModel)
            actor = model.Transform:Find("actor").GameObject
            model:OnAddGameobject(actor)
            return Brennik.Singleton_OverrideOrderGroupMgr.Instance:AddToGroup(model).Name .. " " .. model:SetOverrideOrder(158, 60, 159, 0)
            """));
        Assert.Equal((true, AnimatorCullingMode.AlwaysAnimate), (actor.ForceUseHighMesh, animator.CullingMode));
        Assert.Equal((158, 3000), (body.SortingOrder, body.Shown().RenderQueue));

        Lua("model:OnRemoveGameObject(actor)");
        Assert.Equal((false, cullingMode, RoleMaterial().RenderQueue), (actor.ForceUseHighMesh, animator.CullingMode, body.Shown().RenderQueue));
    }

    [Fact]
    public void Greying_a_panel_spares_its_effects()
    {
        var panel = Ui.Add<UIGrey>(0, 0, 10, 10);
        var (icon, effect) = (Ui.Add<Image>(0, 0, 1, 1, panel), Ui.Add<UIEffect>(0, 0, 1, 1, panel));
        var grey = new Material(Graphic.DefaultMaterial);
        panel.SetIsGrey(true, grey);
        Assert.Equal((grey, Graphic.DefaultMaterial), (icon.Material, effect.Material));

        // A script exempts a button from the grey.
        icon.Material = null;
        // Frames pass so that a panel reapplying its grey would be caught; a null material reads
        // back as the default one.
        RunFrames(2);
        Assert.Same(Graphic.DefaultMaterial, icon.Material);

        // It stays so when its window was closed in between.
        panel.GameObject.SetActive(false);
        panel.GameObject.SetActive(true);
        Assert.Same(Graphic.DefaultMaterial, icon.Material);
        panel.SetIsGrey(false, grey);
        Assert.Same(Graphic.DefaultMaterial, icon.Material);
        // The exemption ends with a full off and on cycle: greying afresh covers the icon again.
        panel.SetIsGrey(true, grey);
        Assert.Same(grey, icon.Material);
    }

    [Fact]
    public void Greyed_graphics_get_their_materials_back_and_new_cells_are_grey_too()
    {
        var panel = Ui.Add<UIGrey>(0, 0, 10, 10);
        var (icon, label) = (Ui.Add<Image>(0, 0, 1, 1, panel), Ui.Add<Text>(0, 0, 1, 1, panel));
        var (own, grey) = (new Material(Graphic.DefaultMaterial), new Material(Graphic.DefaultMaterial));
        icon.Material = own;
        // An outlined label keeps this material while grey; the effect shows only as a keyword on
        // CurrentMaterial.
        var outline = Attach<OutlineEX>(label).outlineMaterial;
        panel.SetIsGrey(true, grey);
        // The cell joins after SetIsGrey, so it has to be picked up during the next frame.
        var (cell, other) = (Ui.Add<Image>(0, 0, 1, 1, panel), Ui.Add<RectTransform>(0, 0, 1, 1));
        Frame.Run();
        Assert.Equal((grey, grey, outline), (icon.Material, cell.Material, label.Material));
        Assert.True(label.CurrentMaterial!.IsKeywordEnabled("UIEFFECT_GRAYSCALE"));

        cell.Transform.SetParent(other);
        Frame.Run();
        Assert.Same(Graphic.DefaultMaterial, cell.Material);
        panel.SetIsGrey(false, null);
        Frame.Run();
        Assert.Equal((own, outline, outline), (icon.Material, label.Material, label.CurrentMaterial));
    }

    [Fact]
    public void A_part_that_leaves_a_closed_panel_is_no_longer_grey()
    {
        var (panel, other) = (Ui.Add<UIGrey>(0, 0, 10, 10), Ui.Add<RectTransform>(0, 0, 1, 1));
        var (part, icon) = (Ui.Add<Image>(0, 0, 1, 1, panel), Ui.Add<Image>(0, 0, 1, 1, panel));
        var grey = new Material(Graphic.DefaultMaterial);
        panel.SetIsGrey(true, grey);
        Frame.Run();
        panel.GameObject.SetActive(false);
        // The move happens while the panel is inactive, yet the part must still lose its grey.
        part.Transform.SetParent(other);
        Frame.Run();
        Assert.Same(Graphic.DefaultMaterial, part.Material);
        panel.GameObject.SetActive(true);
        Assert.Same(grey, icon.Material);
    }
}
