/*
 * Prepares workloads that make things in growing numbers. A case's Prepare takes a count and
 * returns an action; what a helper does before returning is preparation, and what stands in the
 * returned lambda is repeated whenever the action runs. Objects, Handles and Children cover things
 * made by a function of their index, and the other helpers add a setup of their own. SetUp fills
 * the static fields that the makers read, so it must run before a case is prepared.
 */
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using Brennik;
using Scripting;
using SrpEngine;
using SrpEngine.Cluster;
using SrpEngine.Modules;
using SrpEngine.Terrain;

namespace Benchmarks;

// What is made in growing numbers. A new thing is a line in the table.
internal sealed partial class Growth
{
    private const int Frames = 3;

    /// <summary>
    /// The lambdas read the static fields only when they are called, so the table itself may be
    /// initialised before SetUp has run.
    /// </summary>
    private static readonly (string Things, int Count, Func<int, Action> Prepare)[] Cases =
    [
        ("objects", 5000, static n => Objects(n, static _ => new GameObject("object"))),
        ("children that are switched off and on", 2000, static n => Children(n, static _ => new GameObject("child"), SwitchOffAndOn)),
        ("meshes in view", 2000, static n => Objects(n, Model)),
        ("moving meshes", 2000, static n => Objects(n, Model, static (model, frame) => model.Transform.Position += Vector3.UnitY * 0.01f)),
        ("meshes with a material of their own", 1000, static n => Objects(n, ModelWithMaterial)),
        ("point lights", 250, static n => Objects(n, static i => Light(i, LightType.Point, LightShadows.None))),
        ("spot lights with shadows", 250, static n => Objects(n, static i => Light(i, LightType.Spot, LightShadows.Soft))),
        ("blob shadows", 500, static n => Objects(n, BlobShadow)),
        ("overrides of as many properties", 2000, static n => Overrides(Enumerable.Range(0, n).Select(Model).ToArray(), n)),
        ("overrides of one property", 500, static n => Overrides([Model(0)], n)),
        ("tufts of grass", 50_000, static n => Terrains(1, patches: 4, tufts: n, isGpuDriven: true)),
        ("tufts of grass without compute shaders", 50_000, static n => Terrains(1, patches: 4, tufts: n, isGpuDriven: false)),
        ("tiles of a terrain", 2500, static n => Terrains(1, n, tufts: 0, isGpuDriven: true)),
        ("tiles of a terrain without compute shaders", 2500, static n => Terrains(1, n, tufts: 0, isGpuDriven: false)),
        ("terrains", 20, static n => Terrains(n, patches: 4, tufts: 500, isGpuDriven: true)),
        ("triangle clusters", 2000, static n => Clusters(n, batches: 1)),
        ("batches of triangle clusters", 200, static n => Clusters(n, n)),
        ("spread colliders", 2000, static n => Colliders(n, static i => new Vector3(i % 100, 0f, i / 100) * 3f)),
        ("colliders at one place", 2000, static n => Colliders(n, static _ => Vector3.Zero)),
        ("colliders around one place", 2000, static n => Colliders(n, static i => new Vector3(i * 7 % 13, 0f, i * 5 % 11) * 0.03f)),
        ("colliders of some sizes at one place", 2000, static n => Colliders(n, static _ => Vector3.Zero, static i => 1f + i * 31 % 7 * 0.2f)),
        ("colliders in a row", 2000, static n => Colliders(n, static i => Vector3.UnitX * i)),
        ("obstacles on one polygon, one of which moves", 100, static n => Obstacles(n, 1)),
        ("obstacles on many polygons, one of which moves", 100, static n => Obstacles(n, 20)),
        ("images", 1000, static n => Objects(n, Ui<Image>)),
        ("images below a mask", 1000, static n => Children(n, Ui<Image>, static parent => parent.GetOrAddComponent<RectMask>())),
        ("texts", 500, static n => Objects(n, Label)),
        ("lines in a layout", 500, static n => Children(n, Ui<Image>, static parent => parent.GetOrAddComponent<VerticalLayoutGroup>())),
        ("characters of a chat that gets longer", 4000, Chat),
        ("tweens", 5000, static n => Handles(n, static _ => Tweens.Run(static (float _) => { }, 0f, 1f, 100f), static tween => tween.Stop())),
        ("coroutines that are stopped", 2000, static n => Script(n, "Wait.Run(function() Wait.Seconds(1000) end)", "Wait.Stop(made)")),
        ("functions of a beat", 2000, static n => Script(n, "function() end UpdateBeat:Add(made)", "UpdateBeat:Remove(made)")),
        ("methods in a beat", 2000, static n => Script(n, "{} UpdateBeat:Add(method, made)", "UpdateBeat:Remove(method, made)")),
        ("files in a bundle", 1000, static n => OpenBundle(n, static i => $"file{i}.txt")),
        ("files of one name", 1000, static n => OpenBundle(n, static i => $"folder{i}/file.txt")),
        ("files of one name in nested folders", 2000, static n => OpenBundle(n, static i => $"folder{i / 2}/{(i % 2 == 0 ? "a/" : "")}file.txt")),
        ("messages that wait to be sent", 2500, Messages),
    ];

    private static string folder = "";
    private static Mesh mesh = null!;
    private static Material material = null!;
    private static Canvas canvas = null!;
    private static QelRenderPipelineAsset pipeline = null!;
    private static ScriptState scripts = null!;

    /// <summary>
    /// The order matters: the pipeline asset is chosen and its clusters are switched on before the
    /// engine's initialisation method runs, and the canvas must exist before it becomes the host of
    /// the script state.
    /// </summary>
    private static void SetUp(string dataFolder)
    {
        folder = dataFolder;
        Log.Filter = LogKind.Error;
        Application.Start(new ApplicationInfo { PersistentDataFolder = dataFolder });
        GraphicsSettings.PipelineAsset = pipeline = DataAsset.Create<QelRenderPipelineAsset>();
        pipeline.clusterSetting.useCluster = true;
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        Crowd.Create(1, materialCount: 1);
        (mesh, material) = (Crowd.Ring(3), new Material(Shader.Find("Brennik/Lit")));
        canvas = new GameObject("canvas", typeof(GraphicRaycaster)).GetComponent<Canvas>()!;
        scripts = new ScriptState(new NoScripts()) { WaitHost = canvas };
        scripts.Bind();
        scripts.Start();
    }

    private static Action Objects(int count, Func<int, GameObject> make, Action<GameObject, int>? step = null) =>
        Handles(count, make, EngineObject.DestroyNow, step);

    /// <summary>Makes things, draws some frames and ends the things one by one in another order.</summary>
    private static Action Handles<T>(int count, Func<int, T> make, Action<T> end, Action<T, int>? step = null) => () =>
    {
        var things = new T[count];
        for (var i = 0; i < count; i++)
            things[i] = make(i);
        for (var frame = 0; frame < Frames; frame++)
        {
            for (var i = 0; i < count && step is not null; i++)
                step(things[i], frame);
            Frame.Run();
        }
        // Ending things in the order they were made, or the reverse, could hide a slow search for
        // one in the middle. The fixed seed keeps the order the same for a given count.
        new Random(1).Shuffle(things);
        Array.ForEach(things, end);
        Frame.Run();
    };

    private static Action Children(int count, Func<int, GameObject> make, Action<GameObject> step) => () =>
    {
        // The step is applied to this one parent once a frame, not to its children. Makers such as
        // Ui first put a thing below the canvas, and SetParent then moves it here. Destroying the
        // parent is the only clean-up at the end, so the children must stay below it.
        var parent = Ui<RectTransform>(0);
        for (var i = 0; i < count; i++)
            make(i).Transform.SetParent(parent.Transform);
        for (var frame = 0; frame < Frames; frame++)
        {
            step(parent);
            Frame.Run();
        }
        EngineObject.DestroyNow(parent);
    };

    private static void SwitchOffAndOn(GameObject parent)
    {
        parent.SetActive(false);
        parent.SetActive(true);
    }

    private static GameObject Model(int index)
    {
        var model = new GameObject("model", typeof(MeshRenderer));
        model.GetComponent<MeshFilter>()!.SharedMesh = mesh;
        model.GetComponent<MeshRenderer>()!.SharedMaterial = material;
        // A grid of 100 by 100 places with 7 depths: index 250 is at x = 0, y = -48, z = 5.
        model.Transform.Position = new Vector3(index % 100 - 50, index / 100 % 100 - 50, index % 7);
        return model;
    }

    private static GameObject ModelWithMaterial(int index)
    {
        var model = Model(index);
        // Goes through Material, since a change to SharedMaterial would reach all the models that
        // share the static one.
        model.GetComponent<MeshRenderer>()!.Material!.SetFloat("_Cutoff", 0.5f);
        return model;
    }

    private static GameObject Light(int index, LightType type, LightShadows shadows)
    {
        var light = new GameObject("light").AddComponent<Light>();
        (light.Type, light.Shadows, light.Range) = (type, shadows, 5f);
        light.Transform.Position = new Vector3(index % 40 - 20, index / 40 % 40 - 20, -3f);
        return light.GameObject;
    }

    private static GameObject BlobShadow(int index)
    {
        var actor = Model(index);
        actor.AddComponent<SimpleShadow>().ShadowMaterial = material;
        return actor;
    }

    private static Action Overrides(GameObject[] targets, int count)
    {
        // With one target, all overrides land on the same property; with as many targets as
        // overrides, i % Length gives each its own. The targets are made while the case is
        // prepared, so the action only sets and clears overrides around its frames.
        var renderers = Array.ConvertAll(targets, static target => target.GetComponent<Renderer>()!);
        return Handles(count, i =>
        {
            var hold = new Override<Renderer, Views>(Renderer.HiddenState);
            hold.Set(renderers[i % renderers.Length], Views.Main);
            return hold;
        }, static hold => hold.Clear());
    }

    private static Action Terrains(int count, int patches, int tufts, bool isGpuDriven)
    {
        const int patchSize = 32;
        const int resolution = 65;
        // These static switches are set while the case is prepared, not in the action, so the
        // action has to run before a case with the other value is prepared.
        TerrainPaths.IsGroundGpuDriven = TerrainPaths.AreDetailsGpuDriven = isGpuDriven;
        var heights = new float[resolution * resolution];
        return Objects(count, i =>
        {
            var data = DataAsset.Create<SRPTerrainData>();
            // The side grows with the root, so the area holds the wanted number of patches: 4
            // patches give 64 by 64, 2,500 give 1,600 by 1,600. The height stays 10.
            data.terrainSize = new Vector3(1f, 0f, 1f) * patchSize * MathF.Sqrt(patches) + 10f * Vector3.UnitY;
            data.heightmap.SetData(heights, resolution);
            data.terrainSplats.splatItemList.Add(new TerrainSplatItem { splatTexture = Texture2D.Gray });
            data.terrainLayers.Add(new TerrainLayer { layerPath = "terrain", drawDrivenType = TerrainDrawDrivenType.GPUDriven });
            var layer = new TerrainDetailLayer(TerrainDrawDrivenType.GPUDriven) { layerPath = "terrain" };
            var detail = new TerrainDetailObj { prefab = Tuft };
            // Spreads the tufts over 0 to 63.99 in both directions, which fits the 64 units of a
            // terrain of 4 patches: tuft 200 is at x = 10, z = 42. The places repeat after 6,400
            // tufts.
            for (var tuft = 0; tuft < tufts; tuft++)
                detail.positions.Add(new Vector3(tuft * 37 % 6400, 0f, tuft * 53 % 6400) * 0.01f);
            layer.detailObjs.Add(detail);
            data.detailLayers.Add(layer);
            var terrain = new GameObject("terrain").AddComponent<SRPTerrain>();
            terrain.Transform.Position = new Vector3(i % 10 * 100f - 200f, -10f, i / 10 * 100f);
            terrain.terrainData = data;
            return terrain.GameObject;
        });
    }

    private static GameObject? Tuft
    {
        get
        {
            if (field != null)
                return field;
            // Made on first use and shared by the terrains. It is switched off, so that the
            // prototype isn't drawn as an object itself, and gets its own material, which leaves
            // the static one of the other models alone.
            field = Model(0);
            field.SetActive(false);
            field.GetComponent<MeshRenderer>()!.SharedMaterial = new Material(Shader.Find("SrpEngine/TerrainDetail"));
            return field;
        }
    }

    private static Action Clusters(int count, int batches)
    {
        // The division must leave no remainder: 10 clusters in 4 batches would give a size of 2,
        // and cluster 9 would name batch 4, which isn't in the list. The table uses 1 batch or as
        // many as there are clusters.
        var size = count / batches;
        // All indices are 0, so the corners of a triangle coincide and it covers no area; the cost
        // lies in the number of clusters and batches.
        var blob = new TextAsset(ClusterFileStreamReader.Write(new int[ClusterCore.ClusterIndicesCount], new uint[ClusterCore.WordsPerVertex], 1f, 1f));
        return Objects(1, _ =>
        {
            var data = DataAsset.Create<ClusterData>();
            data.textAsset = blob;
            for (var i = 0; i < count; i++)
            {
                data.clusterDataCSList.Add(new() { id = i, objectIndex = i, batchIndex = i / size, batchSlot = i % size });
                data.clusterPerObjectDataCSList.Add(new() { clusterBufferOffset = i });
                data.clusterPerObjectDataVSList.Add(new() { clusterBufferOffset = i });
            }
            for (var i = 0; i < batches; i++)
                data.clusterBatchList.Add(new() { batchIndex = i, bufferOffset = i * size, batchClusterCount = size, shader = Shader.Find("Brennik/Lit_Cluster") });
            data.UnSerialize();
            if (!data.IsValid())
                throw new InvalidDataException("The clusters aren't drawn.");
            var cluster = new GameObject("clusters").AddComponent<SRPCluster>();
            cluster.clusterData = data;
            return cluster.GameObject;
        });
    }

    /// <summary>
    /// Handles calls the step for each collider in each frame, so 2,000 colliders mean 2,000 rays a
    /// frame, though the ray is the same for all. It falls at x = 0, z = 50, beside the boxes: in
    /// the spread layout these stand at multiples of 3, and the nearest reach up to 48.5 and begin
    /// at 50.5.
    /// </summary>
    private static Action Colliders(int count, Func<int, Vector3> position, Func<int, float>? size = null) => Objects(count, i =>
    {
        var box = new GameObject("collider").AddComponent<BoxCollider>();
        box.Transform.Position = position(i);
        // Edges are 1 unless a size is given; 1 + i * 31 % 7 * 0.2 gives seven sizes from 1 to
        // 2.2, such as 1.6 for i = 1.
        box.Size = new Vector3(size?.Invoke(i) ?? 1f);
        return box.GameObject;
    }, static (_, _) => Physics.Raycast(new Vector3(0f, 1000f, 50f), -Vector3.UnitY, out _));

    private static Action Obstacles(int count, int rows)
    {
        const float side = 200f;
        return () =>
        {
            NavMesh.RemoveAll();
            // Cuts the same square of 200 into rows * rows quads: 20 rows give 400 polygons with
            // sides of 10, and polygon 21 starts at (10, 0, 10).
            Vector3[] corners = [Vector3.Zero, new(0f, 0f, side / rows), new(side / rows, 0f, side / rows), new(side / rows, 0f, 0f)];
            NavMesh.AddData(new NavMeshData
            {
                Vertices = [.. Enumerable.Range(0, rows * rows).SelectMany(i => corners.Select(corner => corner + new Vector3(i % rows, 0f, i / rows) * side / rows))],
                VertexCounts = [.. Enumerable.Repeat(4, rows * rows)],
                Areas = new int[rows * rows],
            });
            var obstacles = Enumerable.Range(0, count).Select(static _ => new GameObject("obstacle").AddComponent<NavMeshObstacle>()).ToArray();
            for (var i = 0; i < count; i++)
                obstacles[i].Transform.Position = new Vector3(i * 37 % 200, 0f, i * 53 % 199);
            var path = new NavMeshPath();
            for (var step = 0; step < 20; step++)
            {
                // Only the first obstacle moves, along a line that stays inside the square: step
                // 19 puts it at x = 176.7, z = 134.9. The path between opposite corners is asked
                // for after each move, with no frame between.
                obstacles[0].Transform.Position = new Vector3(step * 9.3f, 0f, step * 7.1f);
                NavMesh.CalculatePath(new Vector3(1.3f, 0f, 1.2f), new Vector3(side - 1.3f, 0f, side - 1.2f), NavAreas.All, path);
            }
            Array.ForEach(obstacles, static obstacle => EngineObject.DestroyNow(obstacle.GameObject));
        };
    }

    private static GameObject Ui<T>(int index) where T : Component
    {
        var rect = (RectTransform)new GameObject("ui", typeof(RectTransform)).Transform;
        rect.SetParent(canvas.Transform, keepWorldTransform: false);
        rect.SizeDelta = new Vector2(60f, 20f);
        rect.AnchoredPosition = new Vector2(index * 37 % 1200 - 600, index * 17 % 700 - 350);
        rect.GameObject.GetOrAddComponent<T>();
        return rect.GameObject;
    }

    private static GameObject Label(int index)
    {
        var label = Ui<Text>(index);
        label.GetComponent<Text>()!.Content = "Name";
        return label;
    }

    /// <summary>A text in a scroll view, to which a line is added in each frame.</summary>
    private static Action Chat(int length)
    {
        const string line = "some words of a chat\n";
        // Whole lines only: 4,000 / 21 = 190 lines, which are 3,990 characters. They are built
        // once, outside the action.
        var content = string.Concat(Enumerable.Repeat(line, length / line.Length));
        return () =>
        {
            var view = Ui<RectMask>(0);
            ((RectTransform)view.Transform).SizeDelta = new Vector2(500f, 600f);
            var text = Ui<Text>(0).GetComponent<Text>()!;
            text.Transform.SetParent(view.Transform, keepWorldTransform: false);
            text.RectTransform.SizeDelta = new Vector2(500f, 600f);
            text.VerticalOverflow = VerticalOverflow.Overflow;
            text.Content = content;
            // The line is added after the frame, so the first frame shows the initial text, and
            // the tenth addition is destroyed undrawn.
            for (var frame = 0; frame < 10; frame++)
            {
                Frame.Run();
                text.Content += line;
            }
            EngineObject.DestroyNow(view);
        };
    }

    /// <summary>A script makes things and ends them in another order, with an update after each.</summary>
    private static Action Script(int count, string make, string end)
    {
        // Puts the two snippets into a function that is compiled once; the first must begin with
        // an expression, to which made is set, and may go on with statements. The index i * 7919 %
        // n + 1 fills each slot once as long as n isn't a multiple of the prime 7919: for n =
        // 2000, thing 1 goes to slot 1920.
        var run = (ScriptFunction)scripts.Run($$"""
            local function method() end
            return function(n)
              local all = {}
              for i = 1, n do
                local made = {{make}}
                all[i * 7919 % n + 1] = made
              end
              return function()
                for i = 1, n do
                  local made = all[i]
                  {{end}}
                end
              end
            end
            """)!;
        return () =>
        {
            using var finish = run.Get<ScriptFunction>(count);
            scripts.StepUpdate(0.01f, 0.01f);
            finish.Call();
            scripts.StepUpdate(0.01f, 0.01f);
        };
    }

    private static Action OpenBundle(int count, Func<int, string> name)
    {
        // The file is written while the case is prepared, so the action only opens and queries it.
        // The random name keeps bundles of other counts in the same folder apart.
        var path = Path.Join(folder, Guid.NewGuid().ToString());
        var writer = new BundleWriter("files");
        for (var i = 0; i < count; i++)
            writer.Add($"assets/{name(i)}", "text", "file", [(byte)i]);
        File.WriteAllBytes(path, writer.ToBytes());
        return () =>
        {
            var bundle = Bundle.Open(path)!;
            foreach (var file in bundle.AssetNames)
                _ = bundle.Contains(file);
            bundle.Close(destroyObjects: true);
        };
    }

    private static Action Messages(int count) => () =>
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var (client, isConnected) = (new SrpEngine.Modules.NetClient(), false);
        client.Connect("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port, _ => isConnected = true);
        // Waits until the connection has arrived. The client's callback still has to set
        // isConnected, so frames are run until it does.
        using var server = listener.AcceptSocket();
        while (!isConnected)
            Frame.Run();
        // No frame runs between the calls, so the messages can pile up before the client
        // disconnects.
        for (var i = 0; i < count; i++)
            client.SendMsg([1, 2, 3]);
        client.Disconnect();
    };

    private sealed class NoScripts : ScriptLoader
    {
        /// <summary>
        /// Names are looked up among the base scripts only; the cases bring their own code as text.
        /// </summary>
        public override byte[]? Read(string name) => BaseScripts.Read(name);
    }
}
