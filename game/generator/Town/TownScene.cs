/*
 * Lays out a town from a seeded random generator and gives it as scene text, together with
 * matching colliders. The constructor places houses, loose rocks, the ground and two walled yards
 * and keeps their text in lists; ToText joins these lists and places the kerbstones, walkers and
 * braziers while it fills in the text. Place writes an object's text and adds its collider in one
 * step. All random values come from one sequence, so the order of the calls decides the layout.
 * Call ToText once, and before using Colliders: each call adds its objects again.
 */
using System.Globalization;

namespace Generator;

/// <summary>Lays out the town on a grid of plots, with two main streets that cross in its middle, and writes it as a scene file.</summary>
public sealed class TownScene
{
    /// <summary>
    /// 16 / 2 * 13 + 3 = 107: eight plots and half a street from the middle to the edge.
    /// </summary>
    public const float HalfSize = PlotsPerSide / 2 * PlotSize + HalfStreet;
    public const float YardSize = 20f;

    private const int PlotsPerSide = 16, LodObjectCount = 300, InstancedRockCount = 200, WalkerCount = 30, FireCount = 20;
    private const float PlotSize = 13f, HalfStreet = 3f;
    private const float MeadowWidth = 20f;

    // town.visibility has its areas in these yards.
    private static readonly Vector3[] Yards = [new(-16f, 0f, -16f), new(42f, 0f, 42f)];
    /// <summary>
    /// The hall is listed twice, so it is drawn for half of the houses on average.
    /// </summary>
    private static readonly string[] HouseModels = ["cottage", "hall", "hall", "inn"];

    private static readonly string[] WalkerPrefabs = ["walker.prefab", "russet-walker.prefab", "sage-walker.prefab"];

    /// <summary>
    /// The fixed seed repeats the same town on each run. A draw that is added, removed or moved
    /// changes everything that is drawn after it.
    /// </summary>
    private readonly Random random = new(7);
    /// <summary>
    /// Six houses go to clustered, those with X at 9.5, 22.5 or 35.5 and Z at 9.5 or 22.5; the
    /// other houses go to models.
    /// </summary>
    private readonly List<string> models = [], clustered = [], trees = [];

    public TownScene()
    {
        // The box is 1 high with its centre at -0.5, which puts its top at ground height. It is 2
        // * (107 + 20) = 254 wide, so it reaches 20 past the town.
        Colliders.AddBox("Walkable", new Vector3(0f, -0.5f, 0f), new Vector3(2f * (HalfSize + MeadowWidth), 1f, 2f * (HalfSize + MeadowWidth)));
        for (var plot = 0; plot < PlotsPerSide * PlotsPerSide; plot++)
            AddHouse(new Vector3(PlotCenter(plot % PlotsPerSide), 0f, PlotCenter(plot / PlotsPerSide)));
        // Rocks fill up what the houses leave. Of 256 plots the yards take 8 and the clusters 6,
        // so 242 houses are in the list and 58 rocks follow. The ground and the yard walls come
        // after the loop and aren't part of the 300.
        while (models.Count < LodObjectCount)
        {
            // A plot reaches 6.5 from its centre, so 5.8 is just inside its corner. For index 7
            // that gives -9.5 + 5.8 = -3.7, right beside a main street, and the test below drops
            // it and draws again.
            var corner = new Vector3(PlotCenter(random.Next(PlotsPerSide)) + 5.8f, 0f, PlotCenter(random.Next(PlotsPerSide)) + 5.8f);
            if (MathF.Abs(corner.X) > 6f && MathF.Abs(corner.Z) > 6f)
                models.Add(Place(models.Count % 2 == 0 ? "models/rock.glb" : "models/tall-rock.glb", corner, Between(0f, 360f)));
        }
        models.Add(Place("town-ground.glb", Vector3.Zero, 0f, NoShadow));
        foreach (var yard in Yards)
        {
            models.Add(Place("yard-walls.glb", yard, 180f));
            // Each wall stands 10 from the middle of the yard and runs across its direction.
            // Squaring drops the sign: for both X sides the size is (0.7, 4, 20.7). The extra 0.7
            // of length closes the corners.
            foreach (var side in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
                Colliders.AddBox("BigBuilding", yard + side * YardSize / 2f + Vector3.UnitY * 2f, new Vector3(0.7f, 4f, 0.7f) + (YardSize * new Vector3(side.Z * side.Z, 0f, side.X * side.X)));
            trees.Add(Place("models/maple.glb", yard + new Vector3(3f, 0f, 4f), 0f));
            trees.Add(Place("models/pine.glb", yard + new Vector3(-5f, 0f, 5f), 40f));
            trees.Add(Place("models/stone-lantern.glb", yard + new Vector3(-1f, 0f, 2f), 0f));
        }
    }

    /// <summary>What stands in the way of a walker. It is complete once the scene has been written.</summary>
    public Colliders Colliders { get; } = new();

    /// <summary>
    /// Starts with a comma because it is appended to the last property of an object.
    /// </summary>
    private static string NoShadow => """, "MeshRenderer": { "shadowCasting": "Off" }""";

    /// <summary>
    /// The holes are filled from top to bottom, so kerbstones draw their random values first and
    /// walkers after them. The text has a comment and trailing commas, which its reader must
    /// accept.
    /// </summary>
    public string ToText() => $$"""
        // Written by the generator; town.visibility bakes its LOD meshes, cells and clusters.
        {
          "objects": [
            { "name": "Camera", "tag": "MainCamera", "position": [7, 19, -76], "rotation": [14, -2, 0], "Camera": { "fieldOfView": 50, "near": 0.3, "far": 1200 } },
            { "name": "Sun", "rotation": [27, 62, 0], "Light": { "type": "Directional", "color": "#ffc590", "intensity": 3.6, "shadows": "Soft" } },
            {
              "name": "Surroundings",
              "Surroundings": {
                "sky": "materials/dusk-sky.mat", "ambientSky": "#8890c4", "ambientEquator": "#8a80a0", "ambientGround": "#5a4d50",
                "fog": true, "fogColor": "#b98678", "fogStart": 30, "fogEnd": 420,
              },
            },
            { "name": "Hills", "template": "models/hills.glb", "scale": [2.5, 2.5, 2.5]{{NoShadow}} },
            {
              "name": "Town",
              "SrpEngine.SRPScene": {
                "sceneData": "town.visibility#Objects", "modelsRoot": "./Models", "sceneLOD": "/Town",
                "instances": [
                  {{InstancedRocks(InstancedRockCount * 3 / 4, isMirrored: false)}},
                  {{InstancedRocks(InstancedRockCount / 4, isMirrored: true)}},
                ],
              },
              "SrpEngine.LOD.SRPSceneLOD": { "lodCullingRoot": "./Models", "lodData": "town.visibility#Lods", "srpSceneData": "town.visibility#Objects" },
              "SrpEngine.PVS.SRPSceneOcclusionCulling": { "data": "town.visibility#Cells" },
              "SrpEngine.Cluster.SRPCluster": { "clusterData": "town.visibility#Clusters" },
              "SrpEngine.DynLOD.DynLODAnimatorSRPScene": {
                "dynLodAniCullingRoot": "./Animation", "dynLodAniCullingRootBack": "./Parked",
                "sceneLODsData": "town.visibility#Animators", "sceneData": "town.visibility#Objects",
              },
              "SrpEngine.DynLOD.DynLODEffectSRPScene": {
                "dynLodEffectCullingRoot": "./Effect", "dynLodEffectCullingRootBack": "./Parked",
                "sceneLODsData": "town.visibility#Effects", "sceneData": "town.visibility#Objects",
              },
              "children": [
                { "name": "Parked", "active": false },
                {{Group("Models", models)}},
                {{Group("Clusters", clustered)}},
                {{Group("Animation", Enumerable.Range(0, WalkerCount).Select(Walker))}},
                {{Group("Effect", Enumerable.Range(0, FireCount).Select(Fire))}},
                {{Group("Trees", trees)}},
                { "name": "Colliders", "template": "town-colliders.prefab" },
              ],
            },
          ],
        }

        """;

    /// <summary>
    /// Indices 0 to 15 give -100.5 to 100.5. Neighbours are 13 apart, but 7 and 8 lie at -9.5 and
    /// 9.5, which leaves room for a street 6 wide between their plots.
    /// </summary>
    private static float PlotCenter(int index) => (index - (PlotsPerSide - 1) / 2f) * PlotSize + (index < PlotsPerSide / 2 ? -HalfStreet : HalfStreet);

    /// <summary>
    /// Adding zero turns a negative zero into a plain one, so -0.004 is written as "0" and not
    /// "-0". The invariant culture keeps the decimal point on every machine.
    /// </summary>
    private static string Numbers(params IEnumerable<float> values) =>
        string.Join(", ", values.Select(value => (MathF.Round(value, 2) + 0f).ToString(CultureInfo.InvariantCulture)));

    /// <summary>
    /// The children may be a lazy query, and then their Place calls run here. It is enumerated just
    /// once, so nothing is placed twice.
    /// </summary>
    private static string Group(string name, IEnumerable<string> children) =>
        $"{{ \"name\": \"{name}\", \"children\": [\n{string.Concat(children.Select(child => $"          {child},\n"))}        ] }}";

    /// <summary>
    /// The text gets the position rounded to two decimals, the collider the exact one. What is
    /// passed as more has to start with a comma.
    /// </summary>
    private string Place(string template, Vector3 position, float turn, string more = "")
    {
        Colliders.Add(template, position, turn);
        return $$"""{ "template": "{{template}}", "position": [{{Numbers(position.X, position.Y, position.Z)}}], "rotation": [0, {{Numbers(turn)}}, 0]{{more}} }""";
    }

    /// <summary>Along both sides of the street that runs north.</summary>
    private string Fire(int index) => Place("brazier.prefab", new Vector3(index % 2 == 0 ? -3.6f : 3.6f, 0f, (index / 2 - 3) * PlotSize - HalfStreet), 0f);

    private float Between(float low, float high) => float.Lerp(low, high, random.NextSingle());

    /// <summary>Two in three walk the street that runs north, the others the one that crosses it.</summary>
    private string Walker(int index)
    {
        // The remainder of index / 3 picks the street below, so the prefab goes by the quotient.
        // Walkers 0 to 2 share one prefab, 3 to 5 the next, and each outfit is seen on both
        // streets.
        var prefab = WalkerPrefabs[index / 3 % WalkerPrefabs.Length];
        var (along, across) = (Between(-42f, 60f), Between(-2.4f, 2.4f));
        return index % 3 == 0 ? Place(prefab, new Vector3(along, 0f, across), 90f) : Place(prefab, new Vector3(across, 0f, along), 0f);
    }

    private void AddHouse(Vector3 plot)
    {
        // Each yard lies where four plots meet: -16 is midway between -22.5 and -9.5. Those four
        // are 6.5 away on both axes and stay empty, while the next ones are at least 19.5 away on
        // one axis.
        if (Yards.Any(yard => MathF.Abs(plot.X - yard.X) < PlotSize && MathF.Abs(plot.Z - yard.Z) < PlotSize))
            return;
        var model = HouseModels[random.Next(HouseModels.Length)] + ".glb";
        var position = plot + new Vector3(Between(-0.7f, 0.7f), 0f, Between(-0.7f, 0.7f));
        var facesMainStreet = MathF.Abs(plot.X) < PlotSize;
        // Only the columns at -9.5 and 9.5 get a fixed turn, -90 or 90 degrees. The others draw a
        // quarter turn, so the two kinds of house use up different numbers of random values.
        var turn = facesMainStreet ? MathF.Sign(plot.X) * 90f : random.Next(4) * 90f;

        // Clusters cast no shadows, so their renderers stay for that.
        if (plot is { X: > 0f and < 3f * PlotSize, Z: > 0f and < 2f * PlotSize })
            clustered.Add(Place(model, position, turn, """, "MeshRenderer": { "shadowCasting": "ShadowsOnly" }"""));
        else
            models.Add(Place(model, position, turn));
    }

    /// <summary>Kerbstones along the main streets.</summary>
    private string InstancedRocks(int count, bool isMirrored)
    {
        // The query is lazy: the stones are drawn and their colliders added when the return
        // statement joins the lines. Enumerating it a second time would place them again.
        var matrices = Enumerable.Range(0, count).Select(index =>
        {
            // The last factor is -1 or 1 and picks the side of the street. The stones begin at
            // 3.6, outside the half width of 3.
            var (along, across) = (Between(-HalfSize, HalfSize), Between(3.6f, 4.6f) * (random.Next(2) * 2 - 1));
            var position = index % 2 == 0 ? new Vector3(across, 0f, along) : new Vector3(along, 0f, across);
            var (size, turn) = (Between(0.5f, 1.1f), Between(0f, 360f));
            Colliders.Add("kerbstone", position, turn, size);
            // A negative X scale mirrors the stone and reverses the winding of its triangles. The
            // flag for that holds for a whole batch, so mirrored stones need their own.
            var matrix = Matrix4.FromTrs(position, Rotations.Euler(0f, turn, 0f), new Vector3(isMirrored ? -1f : 1f, 1f, 1f) * size);
            // The first index runs fastest: element 6 is matrix[2, 1].
            return $"            {Numbers(Enumerable.Range(0, 16).Select(element => matrix[element % 4, element / 4]))},\n";
        });
        var mirrored = isMirrored ? "true" : "false";
        return $$"""{ "mesh": "kerbstone.glb#kerbstone", "material": "materials/granite.mat", "oddNegativeScaling": {{mirrored}}, "matrices": [{{"\n" + string.Concat(matrices)}}          ] }""";
    }
}
