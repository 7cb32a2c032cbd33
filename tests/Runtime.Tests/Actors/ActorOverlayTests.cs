using System.Numerics;
using static Runtime.Tests.Actors.ActorModels;

namespace Runtime.Tests.Actors;

public sealed class ActorOverlayTests : RuntimeTest
{
    private static readonly Vector4 Dye = new(1f, 0f, 0f, 1f);

    private readonly Material shared = RoleMaterial();
    private readonly ActorRender actor;
    private readonly List<string> calls = [];

    public ActorOverlayTests() => actor = CubeActor("actor", shared);

    private Material Current => actor.First().Shown();

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(240)]
    public void A_dissolve_takes_a_second_at_any_frame_rate_and_stays(int framesPerSecond)
    {
        Time.Clock = new FixedStepClock(1.0 / framesPerSecond);
        Frame.Run();
        actor.PlayDissolveEffect(Texture2D.Gray, isGray: true);
        RunSeconds(0.9f);
        Assert.InRange(Current.GetVector("_PostEffectParam").X, 0.85f, 0.99f);
        RunSeconds(0.15f);
        Assert.Equal((512, 1f), (actor.First().PostEffect(), Current.GetVector("_PostEffectParam").X));
        actor.StopAllRenderEffects();
        Assert.Equal(0, actor.First().PostEffect());
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(0.02f)]
    [InlineData(0f)]
    public void A_fade_of_any_length_calls_back_once_before_the_shared_material_returns(float seconds)
    {
        actor.PlayFadeEffect(false, seconds, () => calls.Add(Current == shared ? "late" : "faded"));
        RunSeconds(seconds + 0.1f);
        Assert.Equal(["faded"], calls);
        Assert.Same(shared, Current);
    }

    [Fact]
    public void A_colour_that_a_script_sets_during_a_fade_shows()
    {
        actor.PlayFadeEffect(false, 1f, null);
        RunSeconds(0.5f);
        actor.First().Material!.SetColor("_MainColor", new Color(0f, 1f, 0f));
        Frame.Run();
        var shown = Current.GetColor("_MainColor");
        Assert.Equal((0f, 1f, 0.5f), (shown.R, MathF.Round(shown.G, 3), MathF.Round(shown.A, 1)));
    }

    [Fact]
    public void A_model_that_is_tinted_by_a_property_block_fades_in_its_colour()
    {
        var block = new PropertyBlock();
        Tint(new Vector4(1f, 0f, 0f, 1f));
        actor.PlayFadeEffect(true, 1f, null);
        Assert.Equal(new Vector4(1f, 0f, 0f, 0f), Shown());
        RunSeconds(0.5f);
        Assert.Equal(0.5f, Shown().W, 0.05f);
        Tint(new Vector4(0f, 1f, 0f, 1f));
        Frame.Run();
        Assert.Equal((0f, 1f, 0.5f), (Shown().X, Shown().Y, MathF.Round(Shown().W, 1)));
        RunSeconds(0.6f);
        Assert.Equal(new Vector4(0f, 1f, 0f, 1f), Shown());

        void Tint(Vector4 color)
        {
            block.SetVector(ShaderProperty.MainColor, color);
            actor.First().SetPropertyBlock(block);
        }

        Vector4 Shown() => actor.First().Block!.Get(ShaderProperty.MainColor).AsVector;
    }

    [Fact]
    public void A_fade_is_cut_off_with_its_callback_and_stopped_without()
    {
        actor.PlayFadeEffect(false, 1f, () => calls.Add("out"));
        RunSeconds(0.25f);
        Assert.Equal(0.75f, Current.GetColor("_MainColor").A, 0.03f);
        actor.PlayFadeEffect(true, 1f, () => calls.Add("in"));
        Assert.Equal(0f, Current.GetColor("_MainColor").A);
        actor.StopAllRenderEffects();
        RunSeconds(1.1f);
        Assert.Equal(["out"], calls);
    }

    [Theory]
    [InlineData("hidden")]
    [InlineData("culled")]
    [InlineData("freed")]
    [InlineData("hidden, freed")]
    [InlineData("culled, freed")]
    public void A_fade_goes_on_after_its_model_was_hidden_and_ends_silently_with_its_use(string fate)
    {
        var (model, goesOn) = (GameObjectPool.Instance.Spawn(actor)!, !fate.Contains("freed"));
        var (root, renderer, culling) = (model.GameObject, model.First(), new Override<GameObject, bool>(GameObject.SuspendedState));
        var fadeout = root.AddComponent<ActorFadeout>();
        fadeout.renderList = [new() { renderer = renderer, materal = RoleMaterial() }];
        if (!goesOn)
            model.PlayDissolveEffect(Texture2D.Gray);
        model.PlayFadeEffect(false, 0.5f, () => calls.Add("faded"));
        fadeout.Fadeout(0.5f, () => calls.Add("faded"));
        root.AddComponent<ActorBlinker>().Blink(0.02f, 0.1f, 0f);
        RunSeconds(0.2f);
        if (fate.Contains("culled"))
            culling.Set(root, true);
        if (fate.Contains("hidden"))
            root.SetActive(false);
        if (!goesOn)
            GameObjectPool.Instance.Free(root);
        RunSeconds(0.5f);
        culling.Clear();
        if (!goesOn)
            Assert.Same(model, GameObjectPool.Instance.Spawn(actor));
        root.SetActive(true);
        Assert.Equal(goesOn, renderer.Shown() != shared);
        RunSeconds(0.5f);
        Assert.Equal(goesOn ? 2 : 0, calls.Count);
        Assert.Same(shared, renderer.Shown());
    }

    [Fact]
    public void A_callback_may_start_the_next_fade_or_fail()
    {
        actor.PlayFadeEffect(false, 0.1f, () =>
        {
            actor.PlayBlinkEffect(Color.White);
            actor.PlayFadeEffect(true, 0.1f, () => throw new InvalidOperationException("faded in"));
        });
        RunSeconds(0.16f);
        Assert.InRange(Current.GetColor("_MainColor").A, 0f, 0.7f);
        RunSeconds(0.3f);
        Assert.Contains("faded in", Assert.Single(TakeErrors()));
        Assert.Equal(1f, Current.GetColor("_MainColor").A);
    }

    [Theory]
    [InlineData("fade")]
    [InlineData("blink")]
    [InlineData("dissolve")]
    public void What_a_model_wears_and_shows_outlasts_an_overlay(string overlay)
    {
        MaterialMgr.Instance.GetClonedMaterials(actor.First())[0].SetVector("_DyeMaskColor", Dye);
        actor.SetIsGray(true);
        actor.PlayFadeEffect(isFadeIn: false, 0.3f, null);
        if (overlay == "blink")
            actor.PlayBlinkEffect(Color.White);
        else if (overlay == "dissolve")
            actor.PlayDissolveEffect(Texture2D.Gray);
        RunSeconds(0.1f);
        var copy = EngineObject.Instantiate(actor);
        RunSeconds(0.4f);
        actor.StopAllRenderEffects();
        Assert.Equal((2, 1f), (actor.First().PostEffect(), Current.GetColor("_MainColor").A));
        Assert.Equal(Dye, Current.GetVector("_DyeMaskColor"));

        var costume = RoleMaterial();
        actor.PlayFadeEffect(isFadeIn: true, 0.2f, () => actor.SetIsGray(false));
        costume.SetVector("_DyeMaskColor", Vector4.UnitY);
        MaterialMgr.Instance.SetSharedMaterials(actor.First(), [costume]);
        Assert.Equal(Vector4.UnitY, Current.GetVector("_DyeMaskColor"));
        RunSeconds(0.1f);
        Assert.InRange(Current.GetColor("_MainColor").A, 0.3f, 0.7f);
        RunSeconds(0.2f);
        Assert.Same(costume, Current);
        Frame.Run();
        Assert.Equal((false, Dye), (copy.First().Shown().IsDestroyed, copy.First().Shown().GetVector("_DyeMaskColor")));
        Assert.Equal((0, 1f), (copy.First().PostEffect(), copy.First().Shown().GetColor("_MainColor").A));
    }

    [Fact]
    public void Looks_show_on_renderers_that_choose_their_own_variants()
    {
        new GameObject("camera") { Transform = { Position = new Vector3(0f, 0f, -5f) } }.AddComponent<Camera>();
        actor.First().GameObject.AddComponent<BrennikRenderer>().Materials = [shared];
        actor.SetIsGray(true);
        actor.GameObject.AddComponent<ActorBlinker>().Blink(0.02f, 0.1f, 0f);
        RunSeconds(0.05f);
        Assert.Equal((2, true), (actor.First().PostEffect(), Current.IsKeywordEnabled("ENABLE_RIM")));
        RunSeconds(0.2f);
        Assert.Equal((2, false), (actor.First().PostEffect(), Current.IsKeywordEnabled("ENABLE_RIM")));
    }

    [Fact]
    public void A_blink_rises_holds_and_falls_and_ignores_a_second_start()
    {
        actor.PlayBlinkEffect(Color.White);
        var intensities = new List<float>();
        while (actor.First().PostEffect() == 32 && intensities.Count < 50)
        {
            actor.PlayBlinkEffect(Color.Black);
            Frame.Run();
            intensities.Add(MathF.Round(Current.GetFloat("_RimIntensity"), 2));
        }

        Assert.Equal([0f, 10f, 10f, 10f, 9.2f], intensities[..5]);
        Assert.Equal(16, intensities.Count);
    }

    [Fact]
    public void Running_overlays_allocate_nothing()
    {
        var tint = new PropertyBlock();
        tint.SetVector(ShaderProperty.MainColor, Vector4.One);
        actor.First().SetPropertyBlock(tint);
        actor.PlayDissolveEffect(Texture2D.Gray);
        actor.PlayFadeEffect(false, 1000f, null);
        Assert.Equal(0, Allocated(Frame.Run));
    }

    [Fact]
    public void The_blinker_switches_the_rim_keyword_of_a_variant_on_and_off()
    {
        new GameObject("camera") { Transform = { Position = new Vector3(0f, 0f, -5f) } }.AddComponent<Camera>();
        var variants = actor.First().GameObject.AddComponent<BrennikRenderer>();
        variants.Materials = [shared];
        var blinker = actor.GameObject.AddComponent<ActorBlinker>();
        blinker.Blink(0.02f, 0.1f, 0f);
        RunSeconds(0.05f);
        Assert.True(Current.IsKeywordEnabled("ENABLE_RIM"));
        Assert.Equal(3.5f, variants.PropertyBlock.GetFloat(ShaderProperty.RimIntensity));
        RunSeconds(0.2f);
        Assert.Same(shared, Current);

        blinker.Blink(0.02f, 9f, 0f);
        RunSeconds(0.05f);
        actor.GameObject.Free();
        RunSeconds(0.05f);
        Assert.Same(shared, Current);
    }

    [Fact]
    public void The_fadeout_component_swaps_materials_and_a_fade_in_cuts_it_off()
    {
        var transparent = RoleMaterial("Game/RoleFadeout");
        actor.GameObject.SetActive(false);
        var fadeout = actor.GameObject.AddComponent<ActorFadeout>();
        fadeout.renderList = [new() { renderer = actor.First(), materal = transparent }, new()];
        actor.GameObject.SetActive(true);
        fadeout.Fadeout(1f, () => calls.Add("out"));
        RunSeconds(0.5f);
        Assert.Same(transparent, Current);
        Assert.Equal(0.5f, Alpha(), 0.05f);
        var costume = RoleMaterial();
        actor.First().SharedMaterial = costume;
        fadeout.Fadein(0.1f, () => calls.Add("in"));
        Assert.Equal((costume, 0f), (Current, Alpha()));
        RunSeconds(0.2f);
        Assert.Equal(["out", "in"], calls);
        Assert.Null(actor.First().Block);

        float Alpha() => actor.First().Block!.At(actor.First().Block!.IndexOf(ShaderProperty.MainColor)).AsVector.W;
    }

    [Fact]
    public void Ghosts_appear_at_intervals_fade_are_reused_and_go_with_their_owner()
    {
        var ghosts = CharacterGhost.Bind(SkinnedActor("runner", "Body", "Hips").GameObject);
        var root = ghosts.Root = new GameObject("ghosts").Transform;
        ghosts.Material = RoleMaterial("Game/Ghost");
        ghosts.ShowGhost(3, 5, 5, 0.2f);
        Assert.Equal(["error ghost type, max:2 type:3"], TakeErrors());

        ghosts.ShowGhost(2, 5, 5, 0.2f);
        RunSeconds(0.3f);
        var shown = root.GetComponentsInChildren<MeshRenderer>();
        Assert.Equal(["ghost0", "ghost1"], shown.Select(static ghost => ghost.Name));
        Assert.Equal(0.28f, shown[0].SharedMaterial!.GetFloat("_Alpha"), 0.05f);
        RunSeconds(0.6f);
        Assert.Empty(root.GetComponentsInChildren<MeshRenderer>());

        ghosts.Transform.Position = Vector3.UnitX;
        ghosts.ShowGhost(2, 5, 5, 0.2f);
        Frame.Run();
        Assert.Equal((4, Vector3.UnitX), (root.ChildCount, shown[0].Transform.Position));
        var mesh = shown[0].GetComponent<MeshFilter>()!.SharedMesh!;

        ghosts.GameObject.SetActive(false);
        Assert.Empty(root.GetComponentsInChildren<MeshRenderer>());
        ghosts.GameObject.SetActive(true);
        ghosts.ShowGhost(2, 5, 5, 0.2f);
        Frame.Run();
        Assert.Same(mesh, shown[0].GetComponent<MeshFilter>()!.SharedMesh);

        // Other clothes.
        ghosts.GetComponentInChildren<SkinnedMeshRenderer>()!.SharedMesh = BuiltInMeshes.Cube;
        ghosts.ShowGhost(2, 5, 5, 0.2f);
        Frame.Run();
        Assert.True(mesh.IsDestroyed);
        mesh = Assert.Single(root.GetComponentsInChildren<MeshFilter>()).SharedMesh!;
        Assert.Equal(BuiltInMeshes.Cube.VertexCount, mesh.VertexCount);
        ghosts.GameObject.Free();
        Assert.True(mesh.IsDestroyed);
        ghosts.ShowGhost(2, 5, 5, 0.2f);
        Frame.Run();

        // As a restart does; it is no error.
        EngineObject.DestroyNow(ghosts.Material);
        RunSeconds(0.3f);
        EngineObject.DestroyNow(ghosts.GameObject);
        Frame.Run();
        Assert.Equal(0, root.ChildCount);
    }
}
