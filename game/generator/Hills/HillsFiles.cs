using System.Runtime.InteropServices;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Generator;

/// <summary>The generated files of the tour's terrain stop: the terrain asset, its textures and models, and the scenery on it.</summary>
public static class HillsFiles
{
    private const int PatchSize = 32;
    private const int ControlPixels = 1024;

    private static readonly JsonSerializerOptions Json = new()
    {
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static void Write(string folder)
    {
        var land = new Landscape();
        ImageFiles.Save(Path.Join(folder, "hills-height.png"), Landscape.Resolution, Landscape.Resolution,
            (x, z) => new Color((land.Sample(x, z) >> 8) / 255f, (land.Sample(x, z) & 255) / 255f, 0f));
        ImageFiles.Save(Path.Join(folder, "hills-control.jpg"), ControlPixels, ControlPixels, (x, z) =>
        {
            var cover = land.Cover((new Vector2(x + 0.5f, z + 0.5f) / ControlPixels - new Vector2(0.5f)) * Landscape.Size);
            return new Color(cover.X, cover.Y, cover.Z);
        });
        GroundCover.DryGrass().SaveColor(Path.Join(folder, "ground-dry.jpg"));
        GroundCover.Rock().SaveColor(Path.Join(folder, "ground-rock.jpg"));
        GroundCover.SaveTufts(folder);

        // Distant tufts of short grass, of which there are thousands, have fewer cards.
        Model[] models =
        [
            GroundCover.Tuft("short-grass", "short-grass", 0.95f, 0.48f, 1f, 0.72f, 0.45f),
            GroundCover.Tuft("short-grass-far", "short-grass", 0.95f, 0.48f, 1f, 0.72f),
            GroundCover.Tuft("short-grass-farthest", "short-grass", 0.95f, 0.48f, 1f),
            GroundCover.Tuft("tall-grass", "tall-grass", 0.9f, 1.05f, 1f, 1f, 1f),
            Stones.Small("small-stone", new Finish("small-stone"), new Vector3(0.36f, 0.2f, 0.28f), seed: 6),
        ];
        foreach (var model in models)
        {
            model.Smooth();
            model.Save(folder);
        }
        File.WriteAllText(Path.Join(folder, "hills-terrain.asset"), TerrainAsset(land));
        var colliders = new Colliders();
        File.WriteAllText(Path.Join(folder, "hills-scenery.prefab"), Scenery(land, colliders));
        colliders.Save(Path.Join(folder, "hills-colliders.prefab"));
    }

    private static string TerrainAsset(Landscape land)
    {
        var random = new Random(8);
        var shortGrass = Scatter(random, 3f, point => Paint.Ramp(1.3f, 2.4f, Landscape.PathDistance(point)) * Lushness(point));
        var tallGrass = Scatter(random, 1.1f, point =>
            Paint.Ramp(2.2f, 3.5f, Landscape.PathDistance(point)) * Paint.Ramp(0.15f, 0.5f, Landscape.Patches(point, 14f, 2, 21)) * Lushness(point));
        var stones = Scatter(random, 0.7f, point => Paint.Ramp(0.8f, 0.2f, MathF.Abs(Landscape.PathDistance(point) - 1.4f)));
        return $$"""
            // Made by the generator.
            {
              "class": "SrpEngine.Terrain.SRPTerrainData",
              "terrainSize": [{{Landscape.Size}}, {{Landscape.HeightRange}}, {{Landscape.Size}}],
              "patchSize": [{{PatchSize}}, {{PatchSize}}],
              "heightmap": { "heightImage": "hills-height.png" },
              "terrainSplats": {
                "splatItemList": [
                  { "splatTexture": "textures/meadow.jpg", "splatUV": [160, 160, 0, 0] },
                  { "splatTexture": "ground-dry.jpg", "splatUV": [140, 140, 0, 0] },
                  { "splatTexture": "textures/trail.jpg", "splatUV": [160, 160, 0, 0] },
                  { "splatTexture": "ground-rock.jpg", "splatUV": [40, 40, 0, 0] },
                ],
              },
              "terrainLayers": [{ "layerPath": "Hills", "drawDrivenType": "GPUDriven", "splatControlTexture": "hills-control.jpg", "terrainTransition": 0.8 }],
              "detailLayers": [{
                "layerPath": "Hills",
                "layerDrivenType": "CPUDriven",
                "detailObjs": [
                  {{Detail("short-grass", shortGrass, 0.7f, 1.25f, hasLods: true)}},
                  {{Detail("tall-grass", tallGrass, 0.7f, 1.2f)}},
                  {{Detail("small-stone", stones, 0.4f, 1.3f, needNormal: true)}},
                ],
              }],
              "patchBakeInfos": {{JsonSerializer.Serialize(BakePatches(land), Json)}},
            }

            """;

        // Tufts grow along the first stretch of the path only, which keeps this file small.
        float Lushness(Vector2 point) => Paint.Ramp(36f, 10f, Landscape.PathDistance(point)) * Paint.Ramp(210f, 130f, point.Y)
            * Paint.Ramp(4f, 7f, point.Y) * (1f - land.Cover(point).Z);

        string Detail(string model, List<Vector2> points, float minScale, float maxScale, bool needNormal = false, bool hasLods = false)
        {
            Console.WriteLine($"{model}: {points.Count} instances");
            var corner = new Vector3(-Landscape.Size / 2f, 0f, -Landscape.Size / 2f);
            var positions = points.Select(point => Coarse(new Vector3(point.X, land.Height(point), point.Y) - corner));
            var turns = points.Select(_ => (byte)random.Next(256));
            var scales = points.Select(_ => MathF.Round(float.Lerp(minScale, maxScale, random.NextSingle()) * 16f) / 16f);
            return JsonSerializer.Serialize(new
            {
                prefab = $"{model}.glb",
                meshLod1 = hasLods ? $"{model}-far.glb#{model}-far" : null,
                meshLod2 = hasLods ? $"{model}-farthest.glb#{model}-farthest" : null,
                needNormal,
                positions = Pack("float32", positions),
                rotaionsOffsetY = Pack("uint8", turns),
                scales = Pack("float32", scales),
            }, Json);
        }
    }

    /// <summary>Random points along the path: so many on a square metre where the chance is 1.</summary>
    private static List<Vector2> Scatter(Random random, float density, Func<Vector2, float> chance)
    {
        var area = new Rect(-70f, 0f, 140f, 210f);
        var points = new List<Vector2>();
        for (var i = 0; i < area.Width * area.Height * density; i++)
        {
            var point = new Vector2(area.X + area.Width * random.NextSingle(), area.Y + area.Height * random.NextSingle());
            if (random.NextSingle() < chance(point))
                points.Add(point);
        }
        return points;
    }

    private static IEnumerable<object> BakePatches(Landscape land)
    {
        const int patches = (int)Landscape.Size / PatchSize;
        const float samplesPerPatch = (Landscape.Resolution - 1f) / patches;
        for (var patch = 0; patch < patches * patches; patch++)
        {
            var heights = Samples(patch / patches).SelectMany(z => Samples(patch % patches).Select(x => land.SampleHeight(x, z))).ToList();
            yield return new { heightOS = new[] { MathF.Floor(heights.Min()), MathF.Ceiling(heights.Max()) } };
        }

        static IEnumerable<int> Samples(int patch) => Enumerable.Range((int)(patch * samplesPerPatch), (int)samplesPerPatch + 3);
    }

    private static string Scenery(Landscape land, Colliders colliders)
    {
        var random = new Random(15);
        var children = new List<string>();
        Place("models/gate.glb", Vector2.Zero, turn: 180f);
        Place("models/pagoda.glb", new Vector2(38f, 128f), scale: 0.9f, sink: 1.2f, castsShadow: false);
        (string Model, float Z, float Aside, float Scale)[] roadside =
        [
            ("maple", 33f, -5.5f, 1.35f), ("pine", 44f, 9f, 1.5f), ("maple", 66f, 7f, 1.4f), ("pine", 80f, -10f, 1.6f), ("maple", 104f, -8f, 1.5f),
            ("stone-lantern", 25f, 2.6f, 1f), ("stone-lantern", 56f, -2.8f, 1f), ("rock", 30f, -3.8f, 1f), ("tall-rock", 43f, 6.5f, 1.1f), ("rock", 62f, 5f, 1.5f),
        ];
        foreach (var (model, z, aside, scale) in roadside)
            Place($"models/{model}.glb", new Vector2(Landscape.PathX(z) + aside, z), random.Next(360), scale);

        for (var i = 0; i < 4300; i++)
        {
            var point = new Vector2(random.Next(-230, 230), random.Next(-140, 320));
            var isWood = Landscape.Patches(point, 60f, 2, 31) > 0.22f && Landscape.PathDistance(point) > 26f;
            if (isWood && land.Slope(point) < 0.7f && Vector2.Distance(point, new Vector2(38f, 128f)) > 16f)
                Place("models/fir.glb", point, random.Next(360), 0.6f + random.Next(7) / 10f, sink: 0.6f, castsShadow: false);
        }
        return $"// Made by the generator.\n{{\n  \"children\": [\n{string.Concat(children.Select(static child => $"    {child},\n"))}  ],\n}}\n";

        void Place(string template, Vector2 point, float turn = 0f, float scale = 1f, float sink = 0.05f, bool castsShadow = true)
        {
            colliders.Add(template, new Vector3(point.X, land.Height(point) - sink, point.Y), turn, scale);
            children.Add(JsonSerializer.Serialize(new
            {
                template,
                position = new[] { MathF.Round(point.X, 1), MathF.Round(land.Height(point) - sink, 2), point.Y },
                rotation = new[] { 0f, turn, 0f },
                scale = Enumerable.Repeat(MathF.Round(scale, 2), 3),
                MeshRenderer = castsShadow ? null : new { shadowCasting = "Off" },
            }, Json));
        }
    }

    /// <summary>Rounds to a 64th of a metre, so that the numbers compress well.</summary>
    private static Vector3 Coarse(Vector3 position) => Vector3.Round(position * 64f) / 64f;

    private static string Pack<T>(string type, IEnumerable<T> values) where T : unmanaged =>
        $"{type}:{Convert.ToBase64String(MemoryMarshal.AsBytes<T>(values.ToArray()))}";
}
