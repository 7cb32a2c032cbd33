/*
 * Loads prefabs from bundles made of inline JSON and checks the objects that come out, both as
 * loaded templates and as instances. Lantern and Night feed OpenLantern, and Check compares a
 * loaded or copied lantern with every value expected from them. The tests in between cover what a
 * prefab says about another one it uses as its template: which pieces its renderer settings and
 * layer reach, and how its children are matched by name. The last test covers members that are
 * marked as saved but cannot be.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class PrefabTests : BundleTest
{
    /// <summary>
    /// Leaves out "speed" and gives "nested" only a label, so that Check can tell values kept from
    /// the field initializers from values that were read. The comment and the trailing comma are
    /// part of the test too.
    /// </summary>
    private const string Lantern = """
        {
          // A lantern with a child that holds a light.
          "name": "Lantern",
          "position": [1, 2, 3],
          "rotation": [0, 90, 0],
          "Engine.Tests.Everything": {
            "flag": true, "small": 200, "bits": 4294967295, "large": -9007199254740993, "largest": 18446744073709551615,
            "exact": 0.1, "text": null, "options": "Hidden, DontSave", "flat": [0.5, 1], "place": [1, 2, 3],
            "color": "#ff8000", "tint": "#01020304", "frame": [1, 2, 3, 4], "turn": [0, 90, 0],
            "curve": { "keys": [[0, 0], [24, 1]], "after": "Loop" },
            "gradient": { "colors": { "0": "#000", "1": "#fff" }, "alphas": { "0": 1, "1": 0 } },
            "numbers": [], "heights": "float32:AACAPwAAAEA=", "points": [[1, 2, 3], [4, 5, 6]], "names": ["a", null], "kinds": ["Hidden", 4],
            "entry": { "bundle": "ui" }, "nested": { "label": "x" }, "list": [{ "below": [{ "depth": 1 }] }, {}],
            "target": "./Lamp", "part": "./Lamp:Engine.Tests.Recorder", "bones": [".", "/Lantern/Lamp", null],
            "settings": "night.asset", "oldName": 5, "words": ["b", "c"], "sizes": [3, 4], "title": "Lamps",
          },
          "children": [{ "name": "Lamp", "tag": "Light", "layer": 3, "Engine.Tests.Recorder": {} }],
        }
        """;

    private const string Night = """{ "class": "Engine.Tests.Settings", "level": 3 }""";

    private Bundle OpenLantern() => Open("props", ("assets/props/lantern.prefab", Lantern), ("assets/night.asset", Night));

    /// <summary>
    /// Runs on the template and on its copy, so it may only expect what holds for both. The lamp is
    /// taken from the object passed in, which makes the reference checks below demand that a copy
    /// points at its own child and not at the template's.
    /// </summary>
    private static void Check(GameObject lantern)
    {
        var all = lantern.GetComponent<Everything>()!;
        var lamp = lantern.Transform.GetChild(0).GameObject;
        Assert.Equal((true, 200, uint.MaxValue, -9007199254740993, ulong.MaxValue), (all.flag, all.small, all.bits, all.large, all.largest));
        Assert.Equal((1.5f, 0.1, null, HideFlags.Hidden | HideFlags.DontSave), (all.speed, all.exact, all.text, all.options));
        Assert.Equal((new Vector2(0.5f, 1f), new Vector3(1, 2, 3), new Rect(1, 2, 3, 4)), (all.flat, all.place, all.frame));
        Assert.Equal((new Color(1f, 128 / 255f, 0f), new Color32(1, 2, 3, 4)), (all.color, all.tint));
        Assert.True(all.turn.IsNear(Rotations.Euler(new Vector3(0, 90, 0))));
        // The keys run from 0 at time 0 to 1 at time 24. Time -6 lies before the first key and
        // gives 0, time 6 gives 6 / 24 = 0.25, and time 30 loops round to 6 and gives 0.25 again.
        Assert.Equal([0f, 0.25f, 0.25f], [all.curve.Evaluate(-6f), all.curve.Evaluate(6f), all.curve.Evaluate(30f)]);
        // A quarter of the way from black to white is 0.25 in each colour, while alpha has gone
        // from 1 down to 0.75.
        Assert.True(all.gradient.Evaluate(0.25f).ToVector().IsNear(new Vector4(0.25f, 0.25f, 0.25f, 0.75f)));
        Assert.Empty(all.numbers!);
        Assert.Equal([1f, 2f], all.heights!);
        Assert.Equal([new Vector3(1, 2, 3), new Vector3(4, 5, 6)], all.points!);
        Assert.Equal(["a", null], all.names);
        Assert.Equal([HideFlags.Hidden, HideFlags.DontSaveInEditor], all.kinds);
        Assert.Equal(("ui", ""), (all.entry.bundle, all.entry.asset));
        // The file sets only the label, so depth keeps the 7 of the field initializer.
        Assert.Equal((7, "x"), (all.nested.depth, all.nested.label));
        Assert.Equal([1, 0], all.list.Select(item => item.below.Count));
        Assert.Equal(5, all.oldName);
        Assert.Equal(["b", "c"], all.Words);
        Assert.Equal([3, 4], all.Sizes);
        Assert.Equal("Lamps", all.Title);
        // OnAfterLoad joins text and depth with a space. The null text from the file leaves
        // nothing before the space, which shows that the callback ran after the fields were
        // filled; earlier it would have seen "default".
        Assert.Equal(" 7", all.AfterLoad);
        Assert.Same(lamp, all.target);
        Assert.Same(lamp.GetComponent<Recorder>(), all.part);
        Assert.Equal([lantern.Transform, lamp.Transform, null], all.bones);
        Assert.Equal(("Light", 3), (lamp.Tag, lamp.Layer));
        Assert.Equal(3, all.settings!.level);
        Assert.True(lantern.Transform.LocalPosition.IsNear(new Vector3(1, 2, 3)));
        // A turn of 90 degrees about Y takes forward to +X.
        Assert.True(lantern.Transform.Forward.IsNear(Vector3.UnitX));
    }

    [Fact]
    public void A_prefab_without_a_name_is_called_after_its_file() =>
        Assert.Equal("spark", Open("props", ("assets/spark.prefab", "{}")).Load<GameObject>("spark")!.Name);

    [Fact]
    public void What_a_scene_says_about_the_renderer_of_a_model_in_pieces_holds_for_each_piece()
    {
        var prefab = Open("props",
            ("assets/floor.prefab", """{ "children": [{ "name": "slab", "MeshRenderer": {} }, { "name": "edge", "children": [{ "name": "slab", "MeshRenderer": {} }] }] }"""),
            ("assets/knight.prefab", """{ "children": [{ "name": "body", "SkinnedMeshRenderer": {} }, { "name": "sword", "MeshRenderer": {} }] }"""),
            ("assets/deer.prefab", """{ "children": [{ "name": "body", "SkinnedMeshRenderer": {} }] }"""),
            ("assets/yard.prefab", """
                {
                  "children": [
                    { "template": "floor.prefab", "MeshRenderer": { "lightmapIndex": 3 } },
                    { "template": "deer.prefab", "MeshRenderer": { "lightmapIndex": 4 } },
                    { "template": "deer.prefab", "MeshFilter": {}, "MeshRenderer": { "lightmapIndex": 5 } },
                    { "template": "knight.prefab", "MeshRenderer": { "lightmapIndex": 6 } },
                    { "template": "knight.prefab", "MeshFilter": {}, "MeshRenderer": { "lightmapIndex": 7 } },
                    { "template": "knight.prefab", "SkinnedMeshRenderer": { "lightmapIndex": 8 } },
                    { "template": "knight.prefab", "SkinnedMeshRenderer": { "lightmapIndex": 9, "mesh": null } },
                    { "template": "knight.prefab", "SkinnedMeshRenderer": {} }
                  ]
                }
                """)).Load<GameObject>("yard")!;
        // Children in order: 3 reaches both slabs of the floor, even the deeper one, and 4 reaches
        // the deer's skinned body although the file says MeshRenderer. With a MeshFilter the block
        // makes a renderer on the root instead, so 5 is followed by an untouched -1, and 7 by two.
        // A plain MeshRenderer block sets both knight pieces to 6. The skinned block sets only the
        // body to 8, but with a "mesh" entry it makes a root renderer with 9. The last, empty
        // block also makes one, hence three times -1.
        Assert.Equal([3, 3, 4, 5, -1, 6, 6, 7, -1, -1, 8, -1, 9, -1, -1, -1, -1, -1], EngineObject.Instantiate(prefab).GetComponentsInChildren<Renderer>().Select(piece => piece.LightmapIndex));
    }

    /// <summary>A room has two doors, a floor in two pieces, of which one is in a layer of its own, and a table.</summary>
    [Fact]
    public void An_instance_keeps_what_its_file_says_about_the_prefab_apart_from_what_it_adds()
    {
        var hall = Open("props",
            ("assets/room.prefab", """
                {
                  "children": [
                    { "name": "Door" }, { "name": "Door" }, { "name": "Floor", "MeshRenderer": {} }, { "name": "Rug", "layer": 3, "MeshRenderer": {} },
                    { "name": "Table", "MeshRenderer": {}, "BoxCollider": {} },
                    { "name": "Shelf", "children": [{ "name": "Box" }] }
                  ]
                }
                """),
            ("assets/chair.prefab", """{ "MeshRenderer": {}, "children": [{ "name": "Cushion" }] }"""),
            ("assets/hall.prefab", """
                {
                  "template": "room.prefab",
                  "children": [
                    { "name": "Chair", "template": "chair.prefab", "position": [1, 0, 0] }, { "name": "Chair", "template": "chair.prefab", "position": [2, 0, 0] },
                    { "name": "Door", "position": [3, 0, 0] }, { "name": "Door", "position": [4, 0, 0] }, { "name": "Door", "position": [5, 0, 0] },
                    { "name": "Floor", "BoxCollider": {} }, { "name": "Shelf/Box", "position": [6, 0, 0] }, { "name": "Chair/Cushion", "position": [7, 0, 0] }
                  ],
                  "MeshRenderer": { "lightmapIndex": 7 },
                  "layer": 9
                }
                """)).Load<GameObject>("hall")!;
        // Children with a template of their own are added; the others are matched by name in
        // order. The first two doors move the room's doors to 3 and 4, and the third finds none
        // left and is added. The room's children keep their order and the added ones follow. Layer
        // 9 reaches Floor, but not Rug, which has layer 3, nor Table, which has a collider in the
        // room's own file. The collider that the hall gives to Floor does not hold the layer back.
        Assert.Equal(
            ["Door 3 0", "Door 4 0", "Floor 0 9", "Rug 0 3", "Table 0 0", "Shelf 0 0", "Chair 1 0", "Chair 2 0", "Door 5 0"],
            Enumerable.Range(0, hall.Transform.ChildCount).Select(hall.Transform.GetChild).Select(static child => $"{child.Name} {child.LocalPosition.X} {child.GameObject.Layer}"));
        // A name with slashes is a path: it reaches into the room's Shelf and also into a Chair
        // that this same file adds.
        Assert.Equal((6f, 7f), (hall.Transform.Find("Shelf/Box")!.LocalPosition.X, hall.Transform.Find("Chair/Cushion")!.LocalPosition.X));
        // The lightmap index reaches Floor, Rug and Table, which come from the room, but not the
        // two added chairs.
        Assert.Equal([7, 7, 7, -1, -1], hall.GetComponentsInChildren<MeshRenderer>(includeInactive: true).Select(static renderer => renderer.LightmapIndex));
    }

    [Fact]
    public void A_prefab_and_its_instances_have_all_saved_values()
    {
        // Empties the record, so that the next Take shows only what this test causes.
        Recorder.Take();
        var template = OpenLantern().Load<GameObject>("lantern")!;
        Check(template);
        Frame.Run();
        // A loaded template stays inert: its Recorder notes nothing, even after a frame has run.
        // Only the instance below is created and enabled.
        Assert.Equal("", Recorder.Take());

        var copy = EngineObject.Instantiate(template);
        Assert.Equal("Lamp.create Lamp.enable", Recorder.Take());
        Assert.Equal("Lantern(Clone)", copy.Name);
        Check(copy);
        var (first, second) = (template.GetComponent<Everything>()!, copy.GetComponent<Everything>()!);
        // An asset is shared between template and copy. The arrays, lists and nested objects
        // changed next belong to the copy alone, which the second check of the template proves.
        Assert.Same(first.settings, second.settings);
        second.heights![0] = 9f;
        second.nested.depth = 9;
        second.list[0].below.Clear();
        second.names.Add("b");
        Check(template);
        Assert.Empty(TakeWarnings());
    }

    [Fact]
    public void What_is_marked_as_saved_and_cannot_be_is_an_error()
    {
        Assert.Equal(5, SavedData.Read<Unsavable>(DataText.Parse("""{ "kept": 5 }"""u8.ToArray()).Data).kept);
        // Each message starts with the type and member, so the second piece after splitting at
        // dots and spaces is the member's name. Ordinal order puts the capital T before the small
        // letters. The unmarked delegate "handler" causes no error.
        Assert.Equal(["Twice", "action", "shared"], TakeErrors().Select(static error => error.Split('.', ' ')[1]).Order(StringComparer.Ordinal));
    }
}
