using System.Numerics;
using System.Reflection;
using SrpEngine;

namespace Runtime.Tests.Render;

/// <summary>What a map has done to the surroundings, the quality or the shaders must not show in the next one.</summary>
public sealed class MapChangeTests : PipelineTest
{
    private static readonly PropertyInfo[] Settable =
    [
        .. typeof(Component).Assembly.GetExportedTypes().SelectMany(static type => type.GetProperties(BindingFlags.Static | BindingFlags.Public))
            .Where(static property => property.SetMethod is { IsPublic: true } && (property.IsDefined(typeof(ScriptMemberAttribute))
                || property.DeclaringType == typeof(SceneEnvironment) || property.DeclaringType == typeof(QualitySettings))),
    ];

    /// <summary>The sky, and the box that every map has.</summary>
    private static readonly Vector2[] Points = [new(0.1f, 0.9f), new(0.5f, 0.5f)];

    private static readonly Color Violet = new(0.3f, 0.1f, 0.7f);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_component_changes_the_next_map(bool isHiddenFirst)
    {
        var classes = typeof(GameRoot).Assembly.GetExportedTypes().Concat(typeof(Component).Assembly.GetExportedTypes()).Append(typeof(Careless))
            .Where(static type => type is { IsAbstract: false, IsGenericType: false }).Except(DefaultComponentTests.Hosts).ToArray();
        Pipeline.srpFeaturesSetting = DataAsset.Create<SrpFeaturesProfile>();
        Pipeline.srpFeaturesSetting.components.AddRange(classes.Where(static type => type.IsSubclassOf(typeof(SrpFeaturesComponent))).Select(DataAsset.Create).Cast<SrpFeaturesComponent>());
        Pipeline.MarkDirty();
        Array.ForEach(["DAYNIGHT_ON", "ONLY_POINT_LIGHTS"], Shader.EnableKeyword); // the second counts only while there are lights
        EngineObject.DestroyNow(Camera.GameObject);
        _ = Scheduler.Instance;
        Visit(null);
        var expected = Shared();

        var changes = new List<string>();
        foreach (var type in classes.Where(static type => type.IsSubclassOf(typeof(Component))))
        {
            Visit(type);
            if (isHiddenFirst)
                GameObject.Find(type.Name).OrNull()?.SetActive(false);
            SceneEnvironment.AmbientSky = Violet; // as a script does
            Visit(null);
            changes.AddRange(Shared().Except(expected).Select(change => $"{type}: {change}"));
            expected = Shared();
        }

        TakeErrors(); // of components that lack an asset
        Assert.True(changes.Count == 0, string.Join('\n', changes));
    }

    [Fact]
    public void A_restart_takes_back_what_scripts_have_set()
    {
        GameSession.End();
        Frame.Run();
        var expected = Shared();
        foreach (var property in Settable)
        {
            if (property.PropertyType.IsPrimitive || property.PropertyType == typeof(Color))
                property.SetValue(null, Map.Changed(property.GetValue(null), property.PropertyType, sun: null!));
        }
        Shader.EnableKeyword("SNOW");

        GameSession.End();
        Frame.Run();

        var left = Shared().Except(expected).ToArray();
        Assert.True(left.Length == 0, string.Join('\n', left));
    }

    private static void Visit(Type? type)
    {
        Scenes.Load(new Map(type));
        RunFrames(4);
    }

    /// <summary>What scripts can read and shaders can see beside the objects. Values that only count with a keyword are left out.</summary>
    private static string[] Shared() =>
    [
        .. Settable.Select(static property => $"{property.DeclaringType!.Name}.{property.Name} = {property.GetValue(null)}"),
        "image: " + string.Join(' ', Points.Select(static point => At(Display.Screen, point.X, point.Y))),
        "keywords: " + string.Join(' ', KeywordSet.NamesOf(ShaderValues.GlobalKeywords.Has)),
        "overridden: " + string.Join(' ', Overridable.Overridden),
        "lightmaps: " + ShaderValues.Global.Get(Shader.Id("_LightMapIntensity")).Vector,
        "day and night: " + ShaderValues.Global.Get(Shader.Id("_DayNightColor")).Vector,
    ];

    /// <summary>A sun, a main camera, and maybe an object with one component, none of whose simple fields has its default.</summary>
    private sealed class Map(Type? type) : SceneAsset
    {
        public override IReadOnlyList<GameObject> Build()
        {
            GameObject camera = GameObject.CreateInert("camera"), sun = GameObject.CreateInert("sun"), user = GameObject.CreateInert(type?.Name ?? "nothing");
            camera.Tag = Camera.MainTag;
            camera.AddComponent<Camera>().BackgroundColor = new Color(0.1f, 0.1f, 0.2f);
            sun.AddComponent<Light>().Type = LightType.Directional;
            sun.AddComponent<Surroundings>();
            sun.AddComponent<MeshFilter>().SharedMesh = BuiltInMeshes.Cube;
            sun.AddComponent<MeshRenderer>().SharedMaterials = [Lit(new Color(0.2f, 0.2f, 0.2f))];
            camera.Transform.Position = new Vector3(0f, 0f, -2f);
            if (type is null)
                return [camera, sun];
            var component = user.AddComponent(type);
            foreach (var field in type.GetFields())
            {
                if (!field.IsInitOnly && !field.IsLiteral && !field.IsStatic && Changed(field.GetValue(component), field.FieldType, sun) is { } value)
                    field.SetValue(component, value);
            }
            return [camera, sun, user];
        }

        public static object? Changed(object? value, Type type, GameObject sun) => value switch
        {
            float number => number * 0.7f + 0.2f,
            int number => number + 1,
            bool => true,
            Color => Violet,
            _ when type == typeof(Gradient) => new Gradient { ColorKeys = [new ColorKey(Violet, 0f)] },
            _ => type == typeof(Light) ? sun.GetComponent<Light>() : null,
        };
    }
}
