using System.Reflection;
using Game.NavPath;
using Runtime.Tests.Actors;
using SrpEngine;
using SrpEngine.DynLOD;
using SrpEngine.LOD;
using SrpEngine.PinchFace;
using SrpEngine.Terrain;

namespace Runtime.Tests;

/// <summary>What authoring tools store must survive packing, although the game itself reads none of it.</summary>
public sealed class AuthoringDataTests : PresentationTest
{
    protected override Dictionary<string, string> Files => new()
    {
        ["spark.prefab"] = """{ "name": "spark", "Brennik.EffectControl": {} }""",
        ["tool.asset"] = """
            {
              "class": "Runtime.Tests.AuthoringDataTests+ToolData",
              "actor": {
                "actorController": { "projectiles": [{ "Action": "cast" }], "hurts": [{ "HitCount": 3 }], "QualityCtrlList": [{ "QualityLevel": 2 }] },
                "actorTriggers": {
                  "effects": [{ "offsetPosY": 1 }], "halts": [{ "haltTime": 2 }], "sounds": [{ "soundDelay": 3 }], "cameraShakes": [{ "decay": 4 }],
                  "cameraFOVs": [{ "duration": 5 }], "sceneFades": [{ "fadeIn": 6 }], "footsteps": [{ "footStepDust": "spark.prefab" }],
                },
                "TimeLineList": [{ "NormalizedTime": 7 }],
              },
              "face": { "frameDatas": [{ "time": 0.5 }] },
              "costs": { "data": [{ "Key": "oak", "Value": 2 }, { "Key": "pine", "Value": 3 }] },
              "path": { "path": [2, 0] },
              "child": { "indexs": [4] },
              "occlusion": "MultiScaleVolumetricObscurance",
              "lightmap": { "scales": [1, 0.5] },
            }
            """,
        ["look.asset"] = """{ "class": "VolumeProfile", "components": [{ "class": "SrpEngine.TemporalAntiAliasing", "feedback": 0.9 }] }""",
        ["roads.prefab"] = """{ "Game.NavPath.NavPathCreator": { "paths": [{ "point0": 1, "point1": 4 }] } }""",
        ["atlases.asset"] = """{ "class": "Brennik.UIBundleDependChecker", "list": [{ "atlasFloder": "icons" }] }""",
        ["meadow.prefab"] = """{ "SrpEngine.Terrain.TerrainLayerObjectProxy": { "orignalLayerPath": "Main/Grass" } }""",
    };

    private static ToolData Tool => Load("props", "tool.asset").GetObject<ToolData>()!;

    [Fact]
    public void An_actors_description_keeps_its_values_links_and_defaults()
    {
        var actor = Tool.actor;
        var (controller, triggers) = (actor.actorController, actor.actorTriggers);

        Assert.Equal(("cast", 3, 2), (controller.projectiles[0].Action, controller.hurts[0].HitCount, controller.QualityCtrlList[0].QualityLevel));
        Assert.Equal<float>([1, 2, 3, 4, 5, 6, 7],
        [
            triggers.effects[0].offsetPosY, triggers.halts[0].haltTime, triggers.sounds[0].soundDelay, triggers.cameraShakes[0].decay,
            triggers.cameraFOVs[0].duration, triggers.sceneFades[0].fadeIn, actor.TimeLineList[0].NormalizedTime,
        ]);
        Assert.Equal("spark", triggers.footsteps[0].footStepDust!.Name);
        Assert.Equal(2, triggers.cameraShakes[0].numberOfShakes);
    }

    [Fact]
    public void A_dictionary_is_loaded_and_copied_with_its_later_changes()
    {
        var tool = Tool;
        tool.costs.Remove("oak");
        tool.costs["elm"] = 5;
        Assert.Equal(new Dictionary<string, int> { ["pine"] = 3, ["elm"] = 5 }, EngineObject.Instantiate(tool).costs);
    }

    [Fact]
    public void Paths_through_a_scene_compare_by_their_entries()
    {
        var tool = Tool;
        var built = new TransformPath();
        built.Add(2);
        Assert.DoesNotContain(built, new HashSet<TransformPath> { tool.path });
        built.Add(0);
        Assert.Contains(built, new HashSet<TransformPath> { tool.path });
        Assert.Equal((4, 0.5f, 0.5f), (tool.child[0], tool.lightmap.scales[1], tool.face.frameDatas[0].time));
    }

    [Fact]
    public void Volume_settings_that_no_pass_reads_are_loaded_as_overrides()
    {
        Assert.True(Load("props", "look.asset").GetObject<VolumeProfile>()!.Get<TemporalAntiAliasing>()!.IsActive());
        Assert.True(Tool.occlusion is { Value: AmbientOcclusionMode.MultiScaleVolumetricObscurance, IsOverridden: true });
    }

    [Fact]
    public void Fields_tell_editors_which_variables_they_accept()
    {
        var types = Enum.GetValues<UIVariableType>();
        var field = typeof(UIVariableBindAttach).GetField(nameof(UIVariableBindAttach.assetBind), BindingFlags.Instance | BindingFlags.NonPublic)!;
        Assert.Equal([UIVariableType.Asset], types.Where(field.GetCustomAttribute<VariableNameAttribute>()!.IsValid));
        Assert.Equal(types, types.Where(new VariableNameAttribute().IsValid));
    }

    [Fact]
    public void Roads_and_atlas_folders_are_loaded()
    {
        var road = Spawn("roads").GetComponent<NavPathCreator>()!.paths[0];
        Assert.Equal([1, 4], Enumerable.Range(0, 6).Where(road.IsLinkTo));
        Assert.Equal("icons", Load("props", "atlases.asset").GetObject<UIBundleDependChecker>()!.list[0].atlasFloder);
    }

    [Fact]
    public void A_terrain_layers_object_is_found_by_its_old_path_while_it_is_active()
    {
        var meadow = Spawn("meadow");
        Assert.Same(meadow, TerrainLayerObjectProxy.SearchLayerObject("Main/Grass"));
        meadow.SetActive(false);
        Assert.Null(TerrainLayerObjectProxy.SearchLayerObject("Main/Grass"));
    }

    [Fact]
    public void Making_an_asset_file_readable_rewrites_it_without_a_tail()
    {
        var path = User + "/mesh.txt";
        Assert.Throws<FileNotFoundException>(() => SrpFileUti.SaveFile(path, ""));
        File.WriteAllText(path, "isReadable: 0\n\n\n");
        var text = SrpFileUti.OpenFile(path).TrimEnd();
        SrpFileUti.SetReadable(ref text, readable: true);
        SrpFileUti.SaveFile(path, text);
        Assert.Equal("isReadable: 1", File.ReadAllText(path));
    }

    /// <summary>An asset such as a tool would define.</summary>
    public sealed class ToolData : DataAsset
    {
        public PrefabDataConfig actor = new();
        public EAnimData face = new();
        public SerializableDictionary<string, int> costs = [];
        public TransformPath path = new();
        public AmbientOcclusionModeParameter occlusion = new(AmbientOcclusionMode.ScalableAmbientObscurance);
        public ChildIndex child = new();
        public LodScaleInLightMaps lightmap = new();
    }
}
