using System.Globalization;
using System.Numerics;
using Brennik;
using Runtime.Tests.Atmosphere;
using SrpEngine;
using SrpEngine.Feature;

namespace Runtime.Tests.Render;

/// <summary>Every shader for materials, with the switches that matter, looks the same in situations that make the pipeline draw it otherwise.</summary>
public sealed class GalleryTests : AtmosphereTest
{
    private const string Blended = "_SrcBlend=5 _DstBlend=10 _ZWrite=0 +ENABLE_ALPHA_BLEND queue=3000";
    private const string Additive = "_SrcBlend=5 _DstBlend=1 _ZWrite=0 queue=3000";
    private const string Opaque = "_SrcBlend=1 _DstBlend=0 _ZWrite=1 _CullMode=2 queue=2000";
    private const string CutOut = "_MainTex=holes _CullMode=0 +ENABLE_ALPHA_TEST queue=2450";
    private const string Paint = "_MainColor=#c09060";
    private const string Gold = "_MainColor=#ffc860 _Metallic=1";
    private const string Glass = "_MainColor=#ff404080";
    private const string Spark = "_MainTex=soft";

    /// <summary>A new shader needs a line here, and one for each switch that changes how or when it is drawn.</summary>
    private static readonly Row[] Rows =
    [
        new("Brennik/Lit", Body.Ball, Paint),
        new("Brennik/Lit", Body.Ball, Gold),
        new("Brennik/Lit", Body.BallInRoom, Gold),
        new("Brennik/Lit", Body.LightmappedBall, Gold),
        new("Brennik/Lit", Body.CardFromBehind, Paint, "_CullMode=0"),
        new("Brennik/Lit", Body.Ball, Glass, Blended),
        new("Brennik/Lit", Body.Ball, Glass, Additive),
        new("Brennik/Lit", Body.Card, CutOut),
        new("Brennik/Lit", Body.Particle, Spark, Blended),
        new("Brennik/Lit", Body.Particle, Spark, Blended, "_CullMode=0"),
        new("Brennik/Unlit", Body.Ball, Glass),
        new("Brennik/Unlit", Body.Ball, Glass, "_DstBlend=1"),
        new("Brennik/Unlit", Body.Ball, "_MainTex=alpha", Opaque),
        new("Brennik/Particle", Body.Particle, Spark),
        new("Brennik/Particle", Body.Particle, Spark, "_Additive=1"),
        new("Brennik/Particle", Body.Particle, Spark, "+SOFT_PARTICLES"),
        new("QZSRP/Standard/QZMap_Pbr", Body.Ball, "_MainTex=check"),
        new("QZSRP/Standard/QZMap_Pbr", Body.Ball, "_MainTex=check _Metallic=1"),
        new("QZSRP/Standard/QZMap_Phong", Body.Ball, "_MainTex=check"),
        new("QZSRP/Standard/QZVelt_Pbr", Body.Ball, "_Splat0=check"),
        new("SrpEngine/TerrainDetail", Body.Card, CutOut, "_Sway=0 _Bend=0"),
        new("QZSRP/Standard/QZRole_Phong", Body.Ball, "_MainTex=check"),
        new("QZSRP/Standard/QZRole_Phong", Body.Ball, Glass, Blended),
        new("QZSRP/Standard/QZRole_Pbr", Body.Ball, "_MainTex=check"),
        new("QZSRP/Standard/QZRole_Pbr", Body.Ball, Gold),
        new("QZSRP/Standard/QZRole_Face", Body.Ball, "_MainTex=check"),
        new("QZSRP/Standard/QZRole_Eye", Body.Ball, "_MainTex=check"),
        new("QZSRP/Standard/QZEffect", Body.Ball, Glass),
        new("QZSRP/Standard/QZEffect", Body.Ball, Glass, "_DstBlend=1"),
        new("QZSRP/Standard/QZEffect", Body.Ball, "_MainTex=alpha", Opaque),
        new("QZSRP/Standard/QZEffect", Body.Particle, Spark, "_CullMode=2"),
        new("Game/Ghost", Body.Ball),
        new("Game/RoleFadeout", Body.Ball, "_MainTex=check _MainColor=#ffffff80"),
        new("Game/BlobShadow", Body.Card),
        new("Game/Footprint", Body.Card),
        new("Brennik/ToonCloud", Body.Card, "_MainTex=check _Duration=1000 _PlayOffset=-500"),
        new("Brennik/ReflectiveWater", Body.Ball, "_RippleHeight=0"),
        new("Brennik/Bubble", Body.Ball),
        new("SrpEngine/Reflective", Body.Ball, Paint),
        new("Brennik/Mirror", Body.Ball, Paint),
    ];

    private const int RowsInLine = 14;
    private const float Spacing = 1.3f;

    /// <summary>The smallest difference between mean colours that counts, of 255. Cheaper passes have no highlights, and mirrors no shadows.</summary>
    private const float VisibleDifference = 12f, VisibleDifferenceOfCheaperPasses = 25f;

    private static readonly Color Background = new(0.35f, 0.45f, 0.4f);

    private readonly Dictionary<string, Texture2D> textures;
    private readonly GameObject gallery, wall;
    private readonly Mesh ball, card;

    public GalleryTests()
    {
        TestDisplay.Resize(480, 272);
        (gallery, ball, card) = (new GameObject("gallery"), MakeBall(), MakeCard());
        textures = new()
        {
            ["white"] = Texture2D.White,
            ["check"] = Squares(static (x, y) => (x + y) % 2 == 0 ? new Color(0.9f, 0.7f, 0.4f) : new Color(0.5f, 0.5f, 0.4f)),
            ["holes"] = Squares(static (x, y) => new Color(0.3f, 0.8f, 0.3f, (x + y) % 2)),
            ["alpha"] = Squares(static (_, y) => new Color(0.8f, 0.6f, 0.3f, y % 2 * 0.6f)),
            ["soft"] = Squares(static (x, y) => new Color(1f, 0.7f, 0.3f, Math.Clamp(1.4f - Vector2.Distance(new(x, y), new(3.5f)) / 3f, 0f, 1f))),
        };
        Pipeline.quality.isHDR = Pipeline.shadow.isSupportShadow = Pipeline.shadow.isSupportSoftShadow = true;
        Pipeline.shadow.shadowDistance = 60;
        SceneEnvironment.AmbientSky = new Color(0.4f, 0.4f, 0.4f);
        (Sun.Shadows, Sun.Intensity, Sun.Transform.EulerAngles) = (LightShadows.Soft, 0.8f, new Vector3(35f, 25f, 0f));
        (Camera.BackgroundColor, Camera.FieldOfView) = (Background, 15.75f);
        Camera.Transform.SetPositionAndRotation(new Vector3(0f, 4f, -40f), Rotations.Euler(5.7f, 0f, 0f));
        wall = Box(new Vector3(0f, 0f, 2f), new Vector3(60f, 60f, 0.1f), Flat(Background));
        wall.GetComponent<Renderer>()!.RenderingLayerMask = (uint)(RenderingLayerMask.Default | RenderingLayerMask.Reflection);
        for (var i = 0; i < Rows.Length; i++)
            Put(Rows[i], PlaceOf(i));
    }

    [Theory]
    [InlineData("middle quality")]
    [InlineData("low quality")]
    [InlineData("cheaper pass")]
    [InlineData("smaller transparents")]
    [InlineData("grey world")]
    [InlineData("portrait")]
    [InlineData("mirror of a lake")]
    [InlineData("mirror of a plane")]
    [InlineData("mirror without a pipeline")]
    public void Every_shader_looks_right(string situation)
    {
        var isMirror = situation.StartsWith("mirror", StringComparison.Ordinal);
        var isDiffuseOnly = situation is "low quality" or "cheaper pass" or "mirror of a lake" or "mirror of a plane";
        RunFrames(3);
        var expected = MeanColors(Display.Screen.Read());
        Begin(situation);
        RunFrames(4);
        var image = Display.Screen.Read();
        var found = MeanColors(image, isMirror);
        var wrong = new List<string>();
        for (var i = 0; i < Rows.Length; i++)
        {
            // Mirrors see water from below, and cheaper passes don't reflect a room.
            if ((isMirror && Rows[i].Shader == "Brennik/ReflectiveWater") || (isDiffuseOnly && Rows[i].Body == Body.BallInRoom))
                continue;
            if (situation == "grey world")
                expected[i] = new Vector3(Vector3.Dot(found[i], Vector3.One) / 3f);
            var difference = Vector3.Abs(found[i] - expected[i]);
            if (Math.Max(difference.X, Math.Max(difference.Y, difference.Z)) > (isMirror || isDiffuseOnly ? VisibleDifferenceOfCheaperPasses : VisibleDifference))
                wrong.Add($"{Rows[i]}: {found[i]:0} instead of {expected[i]:0}");
        }
        if (wrong.Count == 0)
            return;
        var file = Path.Combine(Path.GetTempPath(), $"gallery, {situation}.png");
        File.WriteAllBytes(file, ImageFile.EncodePng(image));
        Assert.Fail($"{string.Join('\n', wrong)}\nSee {file}");
    }

    /// <summary>These shaders fill the view or lie behind everything else.</summary>
    [Theory]
    [InlineData("Brennik/CloudDome", Body.Ball, "_MainTex=white _SkyColor=#ffffff _TexTiling=1 _AlphaSaturation=2")]
    [InlineData("Brennik/MarchedCloudDome", Body.Ball, "_MainTex=white")]
    [InlineData("Brennik/Stars", Body.Ball, "_MainTex=white")]
    [InlineData("Brennik/Moon", Body.Card, "_MainTex=white")]
    public void A_lake_mirrors_the_sky(string shader, Body body, string values)
    {
        const int size = 48;
        TestDisplay.Resize(size, size);
        (Camera.FieldOfView, Camera.Transform.EulerAngles) = (60f, Vector3.Zero);
        gallery.SetActive(false);
        // It hides the sky behind the lake, which is translucent.
        wall.Transform.Position = new Vector3(0f, -30f, 2f);
        Begin("mirror of a lake");
        RunFrames(3);
        var before = Display.Screen.Read().Rgba;
        var sky = Put(new Row(shader, body, values), new Vector3(0f, 100f, 500f)).Transform;
        sky.SetParent(null);
        sky.LocalScale = new Vector3(80f);
        RunFrames(2);
        var after = Display.Screen.Read().Rgba;
        var changes = before.Zip(after, static (a, b) => Math.Abs(a - b)).ToArray();
        Assert.True(changes[(changes.Length / 2)..].Max() > 30, "The sky doesn't show it.");
        Assert.True(changes[..(changes.Length * 3 / 8)].Max() > 30, "The lake doesn't mirror it.");
    }

    /// <summary>It is farther away than the gallery and nearer than the wall.</summary>
    [Fact]
    public void Smaller_transparents_leave_the_rain_where_it_is()
    {
        Put(new Row("Brennik/Rain", Body.Ball, "_RainTex=white _Range=41 _RainColor=#ffffff80 _RainTntensity=#ffffff _RainDepth=#ffffff"), Vector3.Zero);
        Camera.DepthTextureMode = DepthTextureMode.Depth;
        RunFrames(3);
        var expected = MeanColors(Display.Screen.Read());
        Begin("smaller transparents");
        RunFrames(2);
        var found = MeanColors(Display.Screen.Read());
        // Its edges are softer, but it doesn't cover the gallery.
        Assert.All(expected.Zip(found), static pair => Assert.InRange(Vector3.Distance(pair.First, pair.Second), 0f, 60f));
    }

    [Fact]
    public void Every_shader_for_materials_is_in_the_gallery()
    {
        // These need a component or a cover.
        string[] elsewhere = ["Brennik/Projector", "SrpEngine/Terrain", "Game/RoleOcclusion"];
        var page = File.ReadAllText(Path.Join(Repository.Folder, "src/Scripting.Reference/Data/built-in-shaders.md"));
        var listed = page[..page.IndexOf("## Skies", StringComparison.Ordinal)].Split('\n')
            .Where(static line => line.StartsWith("{{", StringComparison.Ordinal)).Select(static line => line.Trim('{', '}', '\r')).ToList();
        Assert.Contains("Brennik/Lit", listed);
        Assert.Empty(listed.Except(elsewhere).Except(Rows.Select(static row => row.Shader)));
    }

    private void Begin(string situation)
    {
        switch (situation)
        {
            case "middle quality":
                Pipeline.quality.shaderQuality = ShaderQuality.Mid;
                break;
            case "low quality":
                Pipeline.quality.shaderQuality = ShaderQuality.Low;
                break;
            case "cheaper pass":
                Pipeline.optimizeSetting.forceUseShaderMid = true;
                break;
            case "smaller transparents":
                Pipeline.quality.mainCameraTransparentResolution = RtDimensionSize.Percent50;
                break;
            case "grey world":
                Pipeline.srpFeaturesSetting.components.Add(DataAsset.Create<SrpSceneEffectGradientSetting>());
                var ring = Add<SceneEffectGradientSetting>(static ring => (ring.edgeMoveSpeed, ring.sceneColor) = (0f, Color.White));
                Frame.Run();
                ring.isReverse = true;
                break;
            case "portrait":
                ShowPortrait();
                break;
            case "mirror of a lake":
                var settings = DataAsset.Create<QZFeaturesSettings>();
                settings.waterReflection!.enable = true;
                Pipeline.featuresSetting = settings;
                MakeMirror("Brennik/ReflectiveWater", "_RippleHeight=0 _Distortion=0").AddComponent<WaterReflection>();
                break;
            case "mirror of a plane":
                var entry = DataAsset.Create<SRPScenePlanarReflectionsSetting>();
                entry.useReflectionTex.Value = true;
                Pipeline.srpFeaturesSetting.components.Add(entry);
                var plane = MakeMirror("SrpEngine/Reflective");
                plane.AddComponent<SRPScenePlanarReflections>().AddPlanar(plane, isCull: true);
                break;
            case "mirror without a pipeline":
                GraphicsSettings.PipelineAsset = null;
                MakeMirror("Brennik/Mirror").AddComponent<PlanarReflection>().renderTextureScale = 1f;
                break;
            default:
                throw new ArgumentException(situation);
        }
    }

    private GameObject MakeMirror(string shader, string values = "") =>
        Box(new Vector3(0f, 0f, -18f), new Vector3(40f, 0.001f, 36f), MaterialOf(new Row(shader, Body.Card, "_Reflectivity=1 _MainColor=#000000", values)));

    /// <summary>Shows the gallery in an image of the UI, over the colour that was behind it.</summary>
    private void ShowPortrait()
    {
        const int uiLayer = 5;
        Camera.CullingMask = 0;
        var ui = AddCamera("UICamera", depth: 1, CameraClear.Depth);
        ui.CullingMask = 1 << uiLayer;
        var canvas = new GameObject("canvas") { Layer = uiLayer }.AddComponent<Canvas>();
        (canvas.Mode, canvas.WorldCamera) = (CanvasMode.Camera, ui);
        var image = new GameObject("portrait", typeof(RectTransform)) { Layer = uiLayer }.AddComponent<RawImage>();
        image.RectTransform.SetParent(canvas.Transform, keepWorldTransform: false);
        (image.RectTransform.AnchorMin, image.RectTransform.AnchorMax) = (Vector2.Zero, Vector2.One);
        (image.RectTransform.SizeDelta, image.RectTransform.AnchoredPosition) = (Vector2.Zero, Vector2.Zero);

        var display = image.GameObject.AddComponent<UI3DDisplay>();
        display.displayLayer = GameLayers.UIScene;
        display.FitScaleRoot = new GameObject("stage").Transform;
        display.DisplayCamera = AddCamera("", depth: -1, CameraClear.Color);
        display.DisplayCamera.BackgroundColor = Color.Clear;
        display.DisplayCamera.Transform.SetParent(display.FitScaleRoot);
        display.Display(gallery, Camera);
    }

    private static Vector3 PlaceOf(int row) => new((row % RowsInLine - (RowsInLine - 1) / 2f) * Spacing, 1f + row / RowsInLine * Spacing, 0f);

    /// <summary>The mean colour of each row's part of the image, or of its mirror image in the ground.</summary>
    private Vector3[] MeanColors(ImageData image, bool isMirrored = false)
    {
        const int reach = 10;
        var means = new Vector3[Rows.Length];
        for (var row = 0; row < means.Length; row++)
        {
            var place = PlaceOf(row) * (isMirrored ? new Vector3(1f, -1f, 1f) : Vector3.One);
            var center = Camera.WorldToViewport(place) * new Vector3(image.Width, image.Height, 0f);
            for (var i = 0; i < 4 * reach * reach; i++)
            {
                var (x, y) = ((int)center.X - reach + i % (2 * reach), (int)center.Y - reach + i / (2 * reach));
                var texel = image.Rgba.AsSpan((y * image.Width + x) * 4, 3);
                means[row] += new Vector3(texel[0], texel[1], texel[2]) / (4 * reach * reach);
            }
        }
        return means;
    }

    private GameObject Put(Row row, Vector3 place)
    {
        var material = MaterialOf(row);
        var isCard = row.Body is Body.Card or Body.CardFromBehind;
        var shown = row.Body == Body.Particle ? MakeParticle() : Box(Vector3.Zero, new Vector3(isCard ? 0.5f : 1f), material);
        shown.GetComponent<MeshFilter>().OrNull()?.SharedMesh = isCard ? card : ball;
        var renderer = shown.GetComponent<Renderer>()!;
        (renderer.SharedMaterials, renderer.RenderingLayerMask) = ([material], (uint)(RenderingLayerMask.Default | RenderingLayerMask.Reflection));
        shown.Transform.SetParent(gallery.Transform);
        shown.Transform.SetPositionAndRotation(place, Rotations.Euler(0f, row.Body == Body.CardFromBehind ? 180f : 0f, 0f));
        if (row.Body == Body.LightmappedBall)
            renderer.LightmapIndex = LightmapTable.Append([new Lightmap { Color = Squares(static (_, _) => new Color(0.4f, 0.4f, 0.4f)), Range = 1 }]);
        if (row.Body == Body.BallInRoom)
        {
            var probe = shown.AddComponent<ReflectionProbe>();
            (probe.Texture, probe.Size) = (new Cubemap(new ImageData(2, 1, [230, 60, 40, 255, 230, 60, 40, 255])), new Vector3(1.2f));
        }
        return shown;
    }

    private static GameObject MakeParticle()
    {
        var particle = new GameObject("particle");
        var system = particle.AddComponent<ParticleSystem>();
        (system.StartSpeed, system.StartLifetime, system.MaxParticles, system.SimulationSpeed) = (0f, 1000f, 1, 0f);
        system.Emit(1);
        return particle;
    }

    /// <summary>Its second texture coordinates are the time at which a footprint has faded, and how long that takes.</summary>
    private static Mesh MakeCard() => new()
    {
        Vertices = BuiltInMeshes.FullScreen.Vertices,
        Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, 4)],
        Uv = BuiltInMeshes.FullScreen.Uv,
        Uv2 = [.. Enumerable.Repeat(new Vector2(1000f, 1f), 4)],
        Triangles = BuiltInMeshes.FullScreen.Triangles,
    };

    private static Mesh MakeBall()
    {
        const int rings = 12, sides = 24;
        var normals = new List<Vector3>();
        var triangles = new List<int>();
        for (var i = 0; i < (rings + 1) * (sides + 1); i++)
        {
            var (ring, side) = (i / (sides + 1), i % (sides + 1));
            var (down, around) = (MathF.PI * ring / rings, 2f * MathF.PI * side / sides);
            normals.Add(new Vector3(MathF.Sin(down) * MathF.Cos(around), MathF.Cos(down), MathF.Sin(down) * MathF.Sin(around)));
            if (ring < rings && side < sides)
                triangles.AddRange([i, i + 1, i + sides + 1, i + 1, i + sides + 2, i + sides + 1]);
        }
        return new Mesh
        {
            Vertices = [.. normals.Select(static normal => normal * 0.5f)],
            Normals = [.. normals],
            Uv = [.. normals.Select(static normal => new Vector2(normal.X, normal.Y))],
            Triangles = [.. triangles],
        };
    }

    private static Texture2D Squares(Func<int, int, Color> paint)
    {
        const int size = 8;
        var texture = new Texture2D(size, size);
        texture.SetPixels([.. Enumerable.Range(0, size * size).Select(i => paint(i % size, i / size))]);
        texture.Apply();
        return texture;
    }

    private Material MaterialOf(Row row)
    {
        var material = MaterialOf(row.Shader);
        foreach (var value in row.Values.SelectMany(static values => values.Split(' ', StringSplitOptions.RemoveEmptyEntries)))
        {
            if (value.Split('=') is not [var name, var text])
                material.SetKeyword(value.TrimStart('+'), true);
            else if (name == "queue")
                material.RenderQueue = int.Parse(text, CultureInfo.InvariantCulture);
            else if (Color.TryParse(text, out var color))
                material.SetColor(name, color);
            else if (textures.TryGetValue(text, out var texture))
                material.SetTexture(name, texture);
            else
                material.SetFloat(name, float.Parse(text, CultureInfo.InvariantCulture));
        }
        return material;
    }

    public enum Body { Ball, BallInRoom, LightmappedBall, Card, CardFromBehind, Particle }

    /// <param name="Shader">The shader's name.</param>
    /// <param name="Body">What it is drawn on.</param>
    /// <param name="Values">What the material sets, a keyword with a plus.</param>
    private sealed record Row(string Shader, Body Body, params string[] Values)
    {
        public override string ToString() => $"{Shader} on a {Body} with {string.Join(' ', Values)}";
    }
}
