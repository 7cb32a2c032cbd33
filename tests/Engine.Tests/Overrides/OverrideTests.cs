namespace Engine.Tests.Overrides;

public sealed class OverrideTests : EngineTest
{
    private static readonly int Tint = Shader.Id("_OverrideTint");
    private static readonly int Glow = Shader.Id("_OverrideGlow");

    private readonly Override<string, bool> first = new(Shader.KeywordState);
    private readonly Override<string, bool> second = new(Shader.KeywordState);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_newest_override_that_is_left_shows(bool firstEndsFirst)
    {
        var (red, green) = (new Override<Color>(SceneEnvironment.FogColorState), new Override<Color>(SceneEnvironment.FogColorState));
        var own = SceneEnvironment.FogColor;
        red.Set(new Color(1f, 0f, 0f));
        green.Set(new Color(0f, 1f, 0f));
        Assert.Equal(new Color(0f, 1f, 0f), SceneEnvironment.FogColor);

        (firstEndsFirst ? red : green).Clear();
        (firstEndsFirst ? red : green).Clear();
        Assert.Equal(firstEndsFirst ? new Color(0f, 1f, 0f) : new Color(1f, 0f, 0f), SceneEnvironment.FogColor);

        red.Clear();
        green.Clear();
        Assert.Equal(own, SceneEnvironment.FogColor);
        Assert.Equal(0, Overridable.Count);
    }

    [Fact]
    public void What_a_script_writes_shows_at_once_until_a_feature_sets_a_new_value()
    {
        var light = new GameObject("lamp").AddComponent<Light>();
        var (weather, storm) = (new Override<Light, float>(Light.IntensityState), new Override<Light, float>(Light.IntensityState));
        light.Intensity = 2f;
        weather.Set(light, 0.5f);
        storm.Set(light, 0.3f);
        light.Intensity = 4f;
        weather.Set(light, 0.5f);
        Assert.Equal(4f, light.Intensity);

        weather.Set(light, 0.6f);
        Assert.Equal(0.3f, light.Intensity);
        storm.Clear();
        Assert.Equal(0.6f, light.Intensity);
        weather.Clear();
        Assert.Equal(4f, light.Intensity);
    }

    [Fact]
    public void A_script_covers_overrides_of_every_rank_until_one_of_them_gets_a_new_value()
    {
        var light = new GameObject("sun").AddComponent<Light>();
        var (weather, clock) = (new Override<Light, float>(Light.IntensityState, rank: 1), new Override<Light, float>(Light.IntensityState));
        weather.Set(light, 0.5f);
        clock.Set(light, 2f);
        light.Intensity = 9f;
        Assert.Equal((9f, 9f), (light.Intensity, weather.ValueBelow(light)));
        clock.Set(light, 2.1f);
        Assert.Equal((0.5f, 2.1f), (light.Intensity, weather.ValueBelow(light)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_switch_that_scripts_turned_in_a_house_still_works_outside(bool readsFirst)
    {
        new GameObject("map").AddComponent<Surroundings>().Fog = true;
        var house = new GameObject("house").AddComponent<Surroundings>();
        Switch(true);
        EngineObject.DestroyNow(house.GameObject);
        Assert.True(SceneEnvironment.Fog);
        Switch(false);
        Assert.False(SceneEnvironment.Fog);

        void Switch(bool on)
        {
            if (readsFirst)
                SceneEnvironment.FogState.NoteReading();
            if (SceneEnvironment.Fog != on)
                SceneEnvironment.Fog = on;
        }
    }

    [Fact]
    public void What_is_written_meanwhile_stays_even_if_it_equals_the_override()
    {
        first.Set("OVERRIDE_A", true);
        Shader.EnableKeyword("OVERRIDE_A");
        Shader.EnableKeyword("OVERRIDE_A");
        first.Clear();
        Assert.True(Shader.IsKeywordEnabled("OVERRIDE_A"));

        first.Set("OVERRIDE_A", true);
        Shader.DisableKeyword("OVERRIDE_A");
        Assert.False(Shader.IsKeywordEnabled("OVERRIDE_A"));
        first.Clear();
        Assert.False(Shader.IsKeywordEnabled("OVERRIDE_A"));
    }

    /// <summary>The usual script: old = x.layer; x.layer = y; ...; x.layer = old.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void A_script_that_puts_back_what_it_has_read_means_what_was_there(bool endsBefore, bool endsMeanwhile)
    {
        var model = new GameObject("model") { Layer = 3 };
        var window = new Override<GameObject, int>(GameObject.LayerState);
        window.Set(model, 5);
        GameObject.LayerState.NoteReading(model);
        var old = model.Layer;
        if (endsBefore)
            window.Clear();
        model.Layer = 8;
        Assert.Equal(8, model.Layer);
        if (endsMeanwhile)
            window.Clear();
        model.Layer = old;
        Assert.Equal(endsBefore || !endsMeanwhile ? 5 : 3, model.Layer);
        window.Clear();
        Assert.Equal(endsBefore ? 5 : 3, model.Layer);

        var next = new GameObject("next");
        window.Set(next, 5);
        next.Layer = 8;
        next.Layer = 0;
        Assert.Equal(0, next.Layer);
        window.Clear();
    }

    [Fact]
    public void A_feature_may_leave_its_value_take_all_back_or_drive_what_lies_below_the_others()
    {
        var light = new GameObject("sun").AddComponent<Light>();
        var (weather, flash) = (new Override<Light, float>(Light.IntensityState), new Override<Light, float>(Light.IntensityState));
        weather.Set(light, 0.5f);
        Light.IntensityState.Drive(light, 2f);
        Assert.Equal(0.5f, light.Intensity);
        flash.Set(light, 9f);
        light.Intensity = 7f;
        flash.Restore();
        Assert.Equal(0.5f, light.Intensity);
        weather.Clear();
        Assert.Equal(2f, light.Intensity);

        flash.Set(light, 9f);
        flash.Leave();
        Assert.Equal((9f, 0), (light.Intensity, Overridable.Count));
        light.Intensity = 1f;
        Light.IntensityState.Drive(light, 3f);
        Assert.Equal(3f, light.Intensity);
    }

    [Fact]
    public void A_substitute_shows_while_the_value_that_it_stands_for_is_set()
    {
        var filter = new GameObject("house").AddComponent<MeshFilter>();
        var (full, reduced, ruin) = (new Mesh(), new Mesh(), new Mesh());
        filter.SharedMesh = full;
        var lod = new Override<MeshFilter, Mesh?>(MeshFilter.MeshState);
        lod.Set(filter, reduced);
        filter.SharedMesh = full;
        MeshFilter.MeshState.NoteReading(filter);
        var old = filter.SharedMesh;
        Assert.Same(reduced, old);

        filter.SharedMesh = ruin;
        Assert.Same(ruin, filter.SharedMesh);
        filter.SharedMesh = old;
        Assert.Equal((reduced, full), (filter.SharedMesh, MeshFilter.MeshState.OwnValue(filter)));
        lod.Clear();
        Assert.Same(full, filter.SharedMesh);

        // What a script has kept from then means the same for good.
        foreach (var mesh in new[] { ruin, old, ruin, old })
            filter.SharedMesh = mesh;
        Assert.Same(full, filter.SharedMesh);
    }

    [Fact]
    public void An_owner_may_move_to_another_target()
    {
        first.Set("OVERRIDE_A", true);
        first.Set("OVERRIDE_B", true);
        Assert.Equal((false, true), (Shader.IsKeywordEnabled("OVERRIDE_A"), Shader.IsKeywordEnabled("OVERRIDE_B")));
        first.Clear();
        Assert.False(Shader.IsKeywordEnabled("OVERRIDE_B"));
    }

    [Fact]
    public void What_the_last_target_leads_to_at_its_end_is_newer()
    {
        var (page, next, popup) = (new GameObject("page"), new GameObject("next"), new GameObject("popup"));
        var hidden = new Override<GameObject, bool>(GameObject.SuspendedState);
        hidden.Set(page, true);
        page.AddComponent<Opener>().Open = () => hidden.Set(popup, true);
        hidden.Set(next, true);
        Assert.Equal((true, true, false), (page.ActiveInHierarchy, next.ActiveInHierarchy, popup.ActiveInHierarchy));
        hidden.Clear();
        Assert.True(popup.ActiveInHierarchy);
    }

    [Fact]
    public void Writing_the_time_scale_ends_a_slow_motion()
    {
        var slow = new Override<float>(Time.ScaleState);
        slow.Set(0.1f);
        Time.Scale = 0f;
        Assert.Equal((0f, false), (Time.Scale, slow.IsSet));
        slow.Clear();
        Assert.Equal(0f, Time.Scale);
    }

    [Fact]
    public void Destroyed_targets_and_a_restart_need_no_care()
    {
        var camera = new GameObject("camera").AddComponent<Camera>();
        var projection = new Override<Camera, Matrix4?>(Camera.CustomProjectionState);
        projection.Set(camera, Matrix4.Identity);
        first.Set("OVERRIDE_A", true);
        EngineObject.DestroyNow(camera.GameObject);
        Assert.False(projection.IsSet);
        projection.Set(camera, Matrix4.Identity);
        projection.Clear();

        Overridable.ClearAll();
        Assert.False(Shader.IsKeywordEnabled("OVERRIDE_A"));
        second.Set("OVERRIDE_A", true);
        first.Clear();
        Assert.True(Shader.IsKeywordEnabled("OVERRIDE_A"));
        second.Clear();
        Assert.Equal(0, Overridable.Count);
    }

    [Fact]
    public void A_clone_has_the_own_values_of_its_original()
    {
        var (own, costume) = (new Material(Shader.Find("Brennik/Unlit")), new Material(Shader.Find("Brennik/Unlit")));
        var original = new GameObject("model");
        var renderer = original.AddComponent<MeshRenderer>();
        renderer.SharedMaterial = own;
        original.Layer = 3;
        var overrides = new OverrideSet();
        overrides.Set(Renderer.MaterialsState, renderer, [costume]);
        overrides.Set(Renderer.HiddenState, renderer, Views.All);
        overrides.Set(GameObject.LayerState, original, 9);
        overrides.Set(GameObject.SuspendedState, original, true);

        var clone = EngineObject.Instantiate(original);

        var copy = clone.GetComponent<MeshRenderer>()!;
        Assert.Equal((own, false, 3, true), (copy.SharedMaterial, copy.ForceRenderingOff, clone.Layer, clone.ActiveInHierarchy));
        Assert.Equal((costume, true, 9, false), (renderer.SharedMaterial, renderer.ForceRenderingOff, original.Layer, original.ActiveInHierarchy));
        Assert.True(original.ActiveSelf);
        overrides.Clear();
        Assert.Equal((own, 3, true), (renderer.SharedMaterial, original.Layer, original.ActiveInHierarchy));
    }

    [Fact]
    public void Material_instances_that_a_script_holds_stay_those_of_the_renderer()
    {
        var renderer = new GameObject("model").AddComponent<MeshRenderer>();
        renderer.SharedMaterial = new Material(Shader.Find("Brennik/Unlit"));
        var instance = renderer.Material;
        var fade = new Override<Renderer, Material[]>(Renderer.MaterialsState);
        fade.Set(renderer, [new Material(Shader.Find("Brennik/Unlit"))]);
        Assert.Equal(instance, renderer.Material);
        fade.Clear();
        Assert.Equal((instance, instance), (renderer.SharedMaterial, renderer.Material));

        // Also beside a new one.
        renderer.SharedMaterials = [instance!, new Material(Shader.Find("Brennik/Unlit"))];
        var clone = EngineObject.Instantiate(renderer);
        Assert.Equal(instance, renderer.Material);
        Assert.NotEqual(instance, clone.SharedMaterial);
    }

    [Fact]
    public void Shared_materials_stay_shared_beside_one_that_a_script_has_set()
    {
        Material[] shared = [new(Shader.Find("Brennik/Unlit")), new(Shader.Find("Brennik/Unlit"))];
        var renderer = new GameObject("model").AddComponent<MeshRenderer>();
        renderer.SharedMaterials = shared;
        renderer.Material = new Material(Shader.Find("Brennik/Unlit"));
        renderer.SharedMaterials = shared;
        Assert.Equal(shared, EngineObject.Instantiate(renderer).SharedMaterials);
        Assert.DoesNotContain(renderer.Materials[1], shared);
    }

    [Fact]
    public void An_assigned_material_stays_as_it_was_when_a_renderer_changes_its_own()
    {
        Material[] shared = [new(Shader.Find("Brennik/Unlit")), new(Shader.Find("Brennik/Unlit"))];
        var (first, second) = (new GameObject("first").AddComponent<MeshRenderer>(), new GameObject("second").AddComponent<MeshRenderer>());
        first.Materials = shared;
        second.SharedMaterials = shared;
        second.Material = shared[0];
        foreach (var (renderer, size) in new[] { (first, 1f), (second, 2f) })
        {
            foreach (var material in renderer.Materials)
                material.SetFloat("_Size", size);
        }
        Assert.Equal([1f, 1f, 2f, 2f, 0f, 0f], ((Material[])[.. first.Materials, .. second.Materials, .. shared]).Select(static material => material.GetFloat("_Size")));
    }

    [Fact]
    public void Material_layers_change_whatever_lies_below_them()
    {
        static Material Named(string name) => new(Shader.Find("Brennik/Unlit")) { Name = name };
        var (shared, outline, other) = (Named("own"), Named("outline"), new GameObject("other").AddComponent<MeshRenderer>());
        var renderer = new GameObject("model").AddComponent<MeshRenderer>();
        renderer.SharedMaterials = [shared, shared];
        static Material Mark(Material below, string mark)
        {
            var standIn = Material.StandInFor(below);
            standIn.Name += mark;
            return standIn;
        }
        var window = new MaterialLayer(static (material, _) => Mark(material, " in a window"), MaterialRank.Window);
        var grey = new MaterialLayer(static (material, slot) => slot == 0 ? Mark(material, " grey") : material, MaterialRank.Look);
        window.Set(renderer);
        grey.Set(renderer);
        Assert.Equal(["own grey in a window", "own in a window"], Drawn(renderer));

        var old = renderer.SharedMaterial;
        renderer.SharedMaterial = outline;
        Assert.Equal("outline grey in a window", Drawn(renderer)[0]);
        other.SharedMaterial = old;
        grey.Clear();
        Frame.Run();
        Assert.Equal("outline in a window", Drawn(renderer)[0]);
        renderer.SharedMaterial = old;
        window.Clear();
        Assert.Equal((shared, shared), (renderer.SharedMaterial, other.SharedMaterial));

        window.Set(renderer);
        other.SharedMaterials = [shared, shared];
        window.Set(other);
        Frame.Run();
        Assert.Equal(["own in a window", "own in a window"], Drawn(other));
        // Particles that name no material are drawn with one all the same.
        var sparks = new GameObject("sparks").AddComponent<ParticleSystemRenderer>();
        window.Set(sparks);
        Assert.EndsWith(" in a window", Drawn(sparks)[0]);
        Assert.Null(sparks.Material);
        window.Clear();
        Assert.Null(sparks.SharedMaterial);
    }

    [Fact]
    public void Property_blocks_of_several_owners_merge_by_name()
    {
        var renderer = new GameObject("model").AddComponent<MeshRenderer>();
        renderer.SetPropertyBlock(Block(1f, 1f));
        var (fade, flash) = (new PropertyOverride(), new PropertyOverride());
        fade.Set(renderer, Block(2f, null));
        flash.Set(renderer, Block(3f, 3f));
        Assert.Equal((3f, 3f), Shown(renderer));
        flash.Clear();
        Assert.Equal((2f, 1f), Shown(renderer));

        // The usual way to change one value must not make the others' values one's own.
        var block = new PropertyBlock();
        renderer.GetPropertyBlock(block);
        block.SetFloat(Glow, 5f);
        renderer.SetPropertyBlock(block);
        Assert.Equal((2f, 5f), Shown(renderer));
        fade.Clear();
        Assert.Equal((1f, 5f), Shown(renderer));
    }

    [Fact]
    public void Rendering_layers_of_several_owners_merge()
    {
        var renderer = new GameObject("model").AddComponent<MeshRenderer>();
        renderer.RenderingLayerMask = 0b0101;
        var (far, noShadow) = (new Override<Renderer, RenderingLayers>(Renderer.LayersState), new Override<Renderer, RenderingLayers>(Renderer.LayersState));
        far.Set(renderer, new RenderingLayers(Which: 0b1001, On: 0b1000));
        noShadow.Set(renderer, new RenderingLayers(Which: 0b0100));
        Assert.Equal(0b1000u, renderer.RenderingLayerMask);

        // Changing one layer must not make the others' changes one's own.
        renderer.RenderingLayerMask |= 0b0010;
        Assert.Equal((0b1010u, 0b0111u), (renderer.RenderingLayerMask, EngineObject.Instantiate(renderer).RenderingLayerMask));
        far.Clear();
        Assert.Equal(0b0011u, renderer.RenderingLayerMask);
        far.Set(renderer, new RenderingLayers(Which: 0b1001, On: 0b1000));
        renderer.RenderingLayerMask = 0b0001;
        far.Clear();
        noShadow.Clear();
        Assert.Equal(0b0001u, renderer.RenderingLayerMask);
    }

    [Fact]
    public void A_steady_frame_allocates_nothing()
    {
        var renderer = new GameObject("model").AddComponent<MeshRenderer>();
        var (overrides, block, tint) = (new OverrideSet(), Block(1f, 2f), new PropertyOverride());
        Assert.Equal(0, Allocated(() =>
        {
            overrides.Set(SceneEnvironment.FogStartState, 1f);
            overrides.Set(Renderer.SortingOrderState, renderer, 2);
            overrides.Set(Renderer.LayersState, renderer, new RenderingLayers(Which: 4));
            overrides.SetGlobalFloat(Glow, 3f);
            tint.Set(renderer, block);
            overrides.Clear();
            tint.Clear();
        }));
    }

    private sealed class Opener : Behaviour
    {
        public Action? Open { get; set; }

        protected override void OnEnable() => Open?.Invoke();
    }

    /// <summary>The names of the materials that a renderer is drawn with, which mustn't have ended.</summary>
    private static string[] Drawn(Renderer renderer) =>
        Array.ConvertAll(Renderer.MaterialsState.ShownValue(renderer), static material => material != null ? material.Name : "destroyed");

    private static PropertyBlock Block(float tint, float? glow)
    {
        var block = new PropertyBlock();
        block.SetFloat(Tint, tint);
        if (glow is { } value)
            block.SetFloat(Glow, value);
        return block;
    }

    private static (float Tint, float Glow) Shown(Renderer renderer) =>
        ((float)renderer.Block!.Get(Tint).AsNumber, (float)renderer.Block.Get(Glow).AsNumber);
}
