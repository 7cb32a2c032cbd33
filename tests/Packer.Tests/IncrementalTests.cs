using System.Numerics;
using System.Runtime.InteropServices;

namespace Packer.Tests;

public sealed class IncrementalTests : PackerTest
{
    private const string Model = """
        {
          "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0 }],
          "meshes": [{ "name": "Roof", "primitives": [{ "attributes": { "POSITION": 0 } }] }],
          "accessors": [{ "bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 0, 1] }],
          "bufferViews": [{ "buffer": 0, "byteLength": 36 }], "buffers": [{ "byteLength": 36, "uri": "../buffers/roof.bin" }]
        }
        """;

    private const string Shader = "shader \"Toon\"\nproperty texture _MainTex = white\nsurface color\n    fragment\n        void describeSurface(inout Surface s) { }\n    end\n";

    private const string Scene = """
        { "objects": [{ "name": "Ground", "layer": "Walkable", "BoxCollider": { "size": [9, 1, 9] } }, { "template": "yard.prefab" }] }
        """;

    [Fact]
    public void A_pack_after_any_change_gives_what_a_clean_one_gives_and_makes_only_what_the_change_touches()
    {
        Write("pack.json", """{ "bundles": { "scenes": "scenes", "props": "props", "looks": "looks", "models": "models", "spare": "spare", "ground": "ground" } }""");
        Write("scenes/yard.scene", Scene);
        Write("ground/yard.navmesh", """{ "scene": "yard.scene" }""");
        Write("props/yard.prefab", """
            { "name": "Yard", "children": [
              { "template": "lamp.prefab", "children": [{ "name": "Glass" }] },
              { "name": "Roof", "MeshFilter": { "mesh": "roof.gltf#Roof" }, "MeshRenderer": { "materials": ["toon.mat"] } } ] }
            """);
        Write("props/toon.mat", """{ "shader": "Toon", "values": { "_MainTex": "stone.png" } }""");
        Write("models/lamp.prefab", """{ "name": "Lamp", "children": [{ "name": "Glass" }] }""");
        Write("models/roof.gltf", Model);
        Write("buffers/roof.bin", MemoryMarshal.AsBytes<Vector3>(new Vector3[] { new(0, 0, 0), new(0, 0, 1), new(1, 0, 0) }).ToArray());
        Write("looks/toon.shader", Shader);
        Write("looks/stone.png", ImageFile.EncodePng(new ImageData(1, 1, [9, 9, 9, 255])));
        Write("spare/a.txt", "a");
        Write("lua/lib/start.lua", "return 1");
        var shared = Path.Join(Game, "../shared.txt");
        File.WriteAllText(shared, "1");
        File.CreateSymbolicLink(Path.Join(Game, "looks/shared.txt"), shared);
        Assert.Empty(Pack().Warnings);

        // The navigation mesh is baked from the scene with all that it refers to.
        Step(0, () => { });
        Step(3, () => Write("looks/toon.shader", Shader.Replace("Toon", "Renamed")), "There is no shader 'Toon'");
        Step(3, () => Write("looks/toon.shader", Shader));
        Step(2, () => Write("models/roof.gltf", Model.Replace("Roof", "Top")), "there is no Mesh 'roof.gltf#Roof'");
        Step(2, () => Write("models/roof.gltf", Model));
        Step(2, () => Write("buffers/roof.bin", new byte[36]));
        Step(1, () => Write("spare/b.txt", "b"));
        Step(1, () => File.WriteAllText(shared, "2"));
        Step(1, () => Write("spare/stone.png", ImageFile.EncodePng(new ImageData(1, 1, [1, 1, 1, 255]))), "'stone.png' can be looks/stone.png or spare/stone.png");
        Step(0, () => Directory.Delete(Path.Join(Game, "spare"), recursive: true));
        Step(1, () => Write("spare/stone.png", ImageFile.EncodePng(new ImageData(1, 1, [1, 1, 1, 255]))), "'stone.png' can be");
        Step(2, () => Write("props/stone.png", ImageFile.EncodePng(new ImageData(1, 1, [2, 2, 2, 255]))));
        Step(1, () => Write("props/textures.json", """{ "*": { "linear": true } }"""));
        Step(1, () => Directory.Move(Path.Join(Game, "spare"), Path.Join(Game, "models/spare")));
        Step(2, () => Write("scenes/yard.scene", Scene.Replace("[9, 1, 9]", "[5, 1, 5]")));
        Step(1, () => Write("lua/lib/start.lua", "return 2"));
        Step(0, () => File.Delete(Path.Join(Game, "lua/lib/start.lua")));
        Step(3, () => File.Delete(Path.Join(Game, "models/lamp.prefab")), "there is no file 'lamp.prefab'");
    }

    /// <summary>Changes the game and packs it, here and into an empty folder.</summary>
    private void Step(int touched, Action change, string? warning = null)
    {
        change();
        var result = Pack();
        var clean = GamePacker.Pack(new PackOptions(Game, Output + "-clean"));
        Assert.Equal(clean.Warnings, result.Warnings);
        Assert.Equal(Contents(Output + "-clean"), Contents(Output));
        if (warning is null)
            Assert.Empty(result.Warnings);
        else
            Assert.Contains(warning, Assert.Single(result.Warnings));
        Assert.Equal(touched, result.Changed);
        Directory.Delete(Output + "-clean", recursive: true);
    }

    private static IEnumerable<string> Contents(string output) =>
        Directory.GetFiles(output, "*", SearchOption.AllDirectories).Where(static file => Path.GetFileName(file) != "state.txt").Order(StringComparer.Ordinal)
            .Select(file => $"{Path.GetRelativePath(output, file)} {Hash128.Of(File.ReadAllBytes(file))}");
}
