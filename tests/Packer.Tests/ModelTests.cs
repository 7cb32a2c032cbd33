using System.Numerics;
using System.Runtime.InteropServices;

namespace Packer.Tests;

public sealed class ModelTests : PackerTest
{
    /// <summary>A triangle that faces up, in glTF's space: x to the left, front faces counter-clockwise.</summary>
    private static readonly Vector3[] Triangle = [new(0, 0, 0), new(0, 0, 1), new(1, 0, 0)];

    /// <summary>The model's bounds are rounded, as some exporters do.</summary>
    [Fact]
    public void Models_are_mirrored_and_still_seen_from_their_front()
    {
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/roof.gltf", $$"""
            {
              "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0, "translation": [5, 0, 0] }],
              "meshes": [{ "name": "Roof", "primitives": [{ "attributes": { "POSITION": 0 } }] }],
              "accessors": [{ "bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [0.9999, 0, 0.9999] }],
              "bufferViews": [{ "buffer": 0, "byteLength": 36 }],
              "buffers": [{ "byteLength": 36, "uri": "data:application/octet-stream;base64,{{Convert.ToBase64String(MemoryMarshal.AsBytes<Vector3>(Triangle))}}" }]
            }
            """);
        var models = OpenPackaged(Pack(), "models");

        var mesh = models.Load<Mesh>("roof.gltf")!;
        Assert.Equal([new(-5, 0, 0), new(-5, 0, 1), new(-6, 0, 0)], mesh.Vertices);
        Assert.Equal(Vector3.UnitY, mesh.Normals[0]);
    }

    /// <summary>The game's own position, rotation and scale replace those of a prefab's root, so a model's look mustn't depend on them.</summary>
    [Theory]
    [InlineData(""" "scale": [2, 2, 2] """)]
    [InlineData(""" "rotation": [-0.6, 0, 0, 0.8], "scale": [0.01, 0.01, 0.01] """)]
    [InlineData(""" "scale": [-1, 2, 1] """)]
    [InlineData(""" "scale": [1, 1, 3] """)] // skews the child
    [InlineData(""" "translation": [6, 7, 8] """)]
    [InlineData(""" "translation": [6, 7, 8] """, 0)]
    [InlineData(""" "translation": [6, 7, 8], "rotation": [-0.6, 0, 0, 0.8], "scale": [2, 2, 2] """)]
    public void A_model_with_a_moved_root_stands_as_it_was_made(string root, int childMesh = 1)
    {
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/roof.gltf", $$"""
            {
              "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0] }],
              "nodes": [{ "mesh": 0, "children": [1], {{root}} }, { "mesh": {{childMesh}}, "translation": [3, 4, 5], "rotation": [0, 0.6, 0, 0.8] }],
              "meshes": [{ "primitives": [{ "attributes": { "POSITION": 0 } }] }, { "primitives": [{ "attributes": { "POSITION": 0 } }] }],
              "accessors": [{ "bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 0, 1] }],
              "bufferViews": [{ "buffer": 0, "byteLength": 36 }],
              "buffers": [{ "byteLength": 36, "uri": "data:application/octet-stream;base64,{{Convert.ToBase64String(MemoryMarshal.AsBytes<Vector3>(Triangle))}}" }]
            }
            """);
        var roof = EngineObject.Instantiate(OpenPackaged(Pack(), "models").Load<GameObject>("roof.gltf")!);
        (roof.Transform.LocalPosition, roof.Transform.LocalRotation, roof.Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);

        var nodes = SharpGLTF.Schema2.ModelRoot.Load($"{Game}/models/roof.gltf").LogicalNodes;
        var mirror = new Vector3(-1, 1, 1);
        foreach (var (node, part) in nodes.Zip(roof.GetComponentsInChildren<MeshFilter>(), (node, part) => (node.WorldMatrix, part)))
        {
            var corners = part.SharedMesh!.Vertices.Select(part.Transform.PointToWorld);
            Assert.All(corners.Zip(Triangle), pair => Assert.True(pair.First.IsNear(Vector3.Transform(pair.Second, node) * mirror)));
            Assert.True(part.Transform.DirectionToWorld(part.SharedMesh.Normals[0]).IsNear(Vector3.TransformNormal(Vector3.UnitY, node).Normalized() * mirror));
            Assert.True(part.GameObject == roof || part.Transform.Position.IsNear(node.Translation * mirror), "It turns about another point.");
        }
    }

    [Theory]
    [InlineData(""" "filter": "Point" """, true)]
    [InlineData(""" "sprite": true, "wrap": "Repeat" """, true)]
    [InlineData(""" "wrap": "Clamp" """, false)]
    [InlineData(""" "cube": true """, false)]
    public void A_model_shares_the_texture_of_its_image_file_unless_that_is_made_for_something_else(string settings, bool isShared)
    {
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/textures.json", $$"""{ "*.png": { {{settings}} } }""");
        Write("models/Wood.png", ImageFile.EncodePng(new ImageData(2, 2, new byte[16])));
        WriteTextured("chair", "Wood.png");
        var models = OpenPackaged(Pack(), "models");
        var shown = (Texture2D)models.Load<GameObject>("chair.gltf")!.GetComponent<Renderer>()!.SharedMaterial!.GetTexture("_MainTex")!;
        Assert.Equal(isShared, shown == models.Load<Texture>("wood.png"));
        Assert.True(isShared || shown.WrapMode == TextureWrapMode.Repeat);
    }

    /// <summary>A photo that was taken with the camera held upright: its texture coordinates belong to the texels as they are stored.</summary>
    [Theory]
    [InlineData("")]
    [InlineData(""" "sprite": true, "wrap": "Repeat" """)]
    public void A_photo_is_turned_as_the_camera_was_held_where_it_is_a_sprite_but_not_on_a_model(string settings)
    {
        var jpeg = ImageFile.EncodeJpeg(new ImageData(64, 32, new byte[64 * 32 * 4]));
        byte[] exif = [0xff, 0xe1, 0, 34, .. "Exif\0\0MM\0*"u8, 0, 0, 0, 8, 0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0, 0, 0, 0, 0];
        byte[] photo = [.. jpeg[..2], .. exif, .. jpeg[2..]];
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/textures.json", $$"""{ "*.jpg": { {{settings}} } }""");
        Write("models/bark.jpg", photo);
        WriteTextured("tree", "bark.jpg");
        WriteTextured("trunk", $"data:image/jpeg;base64,{Convert.ToBase64String(photo)}");
        var models = OpenPackaged(Pack(), "models");
        Assert.All(["tree.gltf", "trunk.gltf"], model =>
        {
            var shown = (Texture2D)models.Load<GameObject>(model)!.GetComponent<Renderer>()!.SharedMaterial!.GetTexture("_MainTex")!;
            Assert.Equal((64, 32), (shown.Width, shown.Height));
        });
        var (file, sprite) = (models.Load<Texture2D>("bark.jpg")!, models.Load<Sprite>("bark.jpg"));
        Assert.Equal(sprite == null ? (64, 32) : (32, 64), (file.Width, file.Height));
        Assert.True(sprite == null || sprite.Rect.Size.IsNear(new Vector2(32f, 64f)), "The sprite shows another part.");
    }

    /// <summary>A red texel beside a transparent one, which filters mix in.</summary>
    [Theory]
    [InlineData("MASK", 255)]
    [InlineData("BLEND", 255)]
    [InlineData("OPAQUE", 0)]
    public void Leaves_of_a_model_with_its_image_inside_have_no_dark_edge(string alphaMode, byte hiddenRed)
    {
        var image = Convert.ToBase64String(ImageFile.EncodePng(new ImageData(2, 1, [255, 0, 0, 255, 0, 0, 0, 0])));
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        WriteTextured("leaf", $"data:image/png;base64,{image}", alphaMode: alphaMode);
        var leaf = OpenPackaged(Pack(), "models").Load<GameObject>("leaf.gltf")!.GetComponent<Renderer>()!.SharedMaterial!.GetTexture("_MainTex")!;
        var copy = new RenderTexture(new RenderTextureDescriptor(2, 1));
        DrawCalls.Blit(leaf, copy, null);
        Assert.Equal((TextureWrapMode.Repeat, hiddenRed), (leaf.WrapMode, copy.Read().Rgba[4]));
    }

    [Fact]
    public void An_image_inside_a_model_is_found_by_its_name_also_if_it_becomes_two_textures()
    {
        var image = Convert.ToBase64String(ImageFile.EncodePng(new ImageData(2, 2, new byte[16])));
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/box.gltf", $$"""
            {
              "asset": { "version": "2.0" }, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0 }],
              "meshes": [{ "primitives": [{ "attributes": { "POSITION": 0 }, "material": 0 }, { "attributes": { "POSITION": 0 }, "material": 1 }] }],
              "materials": [{ "pbrMetallicRoughness": { "baseColorTexture": { "index": 0 } } }, { "pbrMetallicRoughness": { "baseColorTexture": { "index": 1 } } }],
              "textures": [{ "source": 0 }, { "source": 0, "sampler": 0 }], "samplers": [{ "magFilter": 9728 }],
              "images": [{ "name": "Wood", "uri": "data:image/png;base64,{{image}}" }],
              "accessors": [{ "bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3" }],
              "bufferViews": [{ "buffer": 0, "byteLength": 36 }],
              "buffers": [{ "byteLength": 36, "uri": "data:application/octet-stream;base64,{{Convert.ToBase64String(MemoryMarshal.AsBytes<Vector3>(Triangle))}}" }]
            }
            """);
        var models = OpenPackaged(Pack(), "models");
        var materials = models.Load<GameObject>("box.gltf")!.GetComponent<Renderer>()!.SharedMaterials;
        Assert.Equal(["Wood", "Wood 2"], materials.Select(static material => material!.GetTexture("_MainTex")!.Name));
    }

    [Theory]
    [InlineData("../shared/my%20wood", true)]
    [InlineData("../../game/shared/my wood", true)]
    [InlineData("../../other/wood", false)]
    [InlineData("..%2F%2e%2e/other/wood", false)]
    [InlineData("ROOT/other/wood", false)]
    [InlineData("file://ROOT/other/wood", false)]
    public void A_model_gets_its_buffers_and_images_from_anywhere_in_the_game_only(string name, bool isRead)
    {
        var image = ImageFile.EncodePng(new ImageData(2, 2, new byte[16]));
        Write("pack.json", """{ "bundles": { "models": "models", "shared": "shared" } }""");
        foreach (var file in new[] { "shared/my wood", "../other/wood" })
        {
            Write(file + ".png", image);
            Write(file + ".bin", MemoryMarshal.AsBytes<Vector3>(Triangle).ToArray());
        }
        name = name.Replace("ROOT", Path.GetDirectoryName(Game));
        WriteTextured("chair", name + ".png");
        var model = File.ReadAllText($"{Game}/models/chair.gltf");
        Write("models/table.gltf", model.Replace(name + ".png", "../shared/my wood.png")
            .Replace("data:application/octet-stream;base64," + Convert.ToBase64String(MemoryMarshal.AsBytes<Vector3>(Triangle)), name + ".bin"));
        if (isRead)
            Assert.Equal(3, OpenPackaged(Pack(), "models").Load<Mesh>("table.gltf")!.Vertices.Length);
        else
            Assert.Equal(2, Assert.Throws<PackException>(() => Pack()).Message.Split("the model can't be read").Length - 1);
    }

    [Fact]
    public void Models_with_the_same_image_inside_store_and_load_it_once()
    {
        var texels = new byte[256 * 256 * 4];
        new Random(1).NextBytes(texels);
        var image = Convert.ToBase64String(ImageFile.EncodePng(new ImageData(256, 256, texels)));
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        string[] names = ["chair", "shelf", "table"];
        foreach (var name in names)
            WriteTextured(name, $"data:image/png;base64,{image}");
        var result = Pack();
        Assert.InRange(result.Bundles.Single().Size, texels.Length / 2, texels.Length * 3 / 2);
        var models = OpenPackaged(result, "models");

        var textures = Array.ConvertAll(names, name => (Texture2D)models.Load<GameObject>(name)!.GetComponent<Renderer>()!.SharedMaterial!.GetTexture("_MainTex")!);
        Assert.Equal(names, textures.Select(static texture => Bundle.NameOf(texture)!.Split('/', '.')[^2]));

        // An upload past all checks shows that they have the same memory.
        textures[2].Upload(0, 0, 1, 1, [255, 0, 255, 255]);
        Assert.Equal(new Color(1f, 0f, 1f), textures[1].ReadPixels()[0]);

        // What is done to one of them leaves the others alone.
        textures[0].FilterMode = FilterMode.Point;
        var expected = textures[1].ReadPixels();
        Assert.True(new TextureCopy(Texture2D.White, 0, 0, textures[0], 0, 0).Run());
        Assert.Equal((Color.White, FilterMode.Trilinear), (textures[0].ReadPixels()[0], textures[1].FilterMode));
        Assert.Equal(expected[^1], textures[0].ReadPixels()[^1]);
        Bundle.Unload(textures[1]);
        EngineObject.DestroyNow(textures[1]);
        GraphicsDevice.DeleteReleased();
        Assert.Equal(expected, textures[2].ReadPixels());
    }

    /// <summary>Two triangles with a common edge and a right angle between them. The other part of the mesh has normals or lacks them, too.</summary>
    [Theory]
    [InlineData("")]
    [InlineData(""", "NORMAL": 2, "TANGENT": 3 """)]
    public void A_part_without_normals_is_flat(string otherAttributes)
    {
        byte[] data =
        [
            .. MemoryMarshal.AsBytes<Vector3>([.. Triangle, Vector3.UnitY]),
            .. MemoryMarshal.AsBytes<Vector3>([Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY]),
            .. MemoryMarshal.AsBytes<Vector4>([new(1, 0, 0, 1), new(1, 0, 0, 1), new(1, 0, 0, 1), new(1, 0, 0, 1)]),
            .. MemoryMarshal.AsBytes<Vector2>([new(0, 0), new(0, 1), new(1, 0), new(1, 1)]),
            0, 1, 2, 0, 3, 1,
        ];
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/fold.bin", data);
        Write("models/fold.gltf", $$"""
            {
              "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0 }],
              "meshes": [{ "name": "Fold", "primitives": [
                { "attributes": { "POSITION": 0, "TEXCOORD_0": 4 {{otherAttributes}} } },
                { "attributes": { "POSITION": 0, "TEXCOORD_0": 4, "TANGENT": 3 }, "indices": 1 }] }],
              "accessors": [
                { "bufferView": 0, "componentType": 5126, "count": 4, "type": "VEC3", "min": [0, 0, 0], "max": [1, 1, 1] },
                { "bufferView": 4, "componentType": 5121, "count": 6, "type": "SCALAR" },
                { "bufferView": 1, "componentType": 5126, "count": 4, "type": "VEC3" },
                { "bufferView": 2, "componentType": 5126, "count": 4, "type": "VEC4" },
                { "bufferView": 3, "componentType": 5126, "count": 4, "type": "VEC2" }],
              "bufferViews": [
                { "buffer": 0, "byteLength": 48 }, { "buffer": 0, "byteOffset": 48, "byteLength": 48 },
                { "buffer": 0, "byteOffset": 96, "byteLength": 64 }, { "buffer": 0, "byteOffset": 160, "byteLength": 32 },
                { "buffer": 0, "byteOffset": 192, "byteLength": 6 }],
              "buffers": [{ "byteLength": 198, "uri": "fold.bin" }]
            }
            """);
        var mesh = OpenPackaged(Pack(), "models").Load<Mesh>("fold.gltf")!;
        foreach (var corners in mesh.GetTriangles(1).Chunk(3))
        {
            var (a, b, c) = (mesh.Vertices[corners[0]], mesh.Vertices[corners[1]], mesh.Vertices[corners[2]]);
            Assert.All(corners, corner => Assert.Equal(Vector3.Cross(b - a, c - a), mesh.Normals[corner]));
            Assert.All(corners, corner => Assert.Equal(0f, Vector3.Dot(mesh.Normals[corner], mesh.Tangents[corner].AsVector3())));
        }
    }

    /// <summary>Two triangles, one above the other, with a material each. Only the first has vertex colours.</summary>
    [Fact]
    public void Each_part_of_a_model_has_its_vertices_and_its_look()
    {
        byte[] data =
        [
            .. MemoryMarshal.AsBytes<Vector3>([.. Triangle, .. Triangle.Select(static corner => corner + Vector3.UnitY)]),
            .. MemoryMarshal.AsBytes<Vector2>([new(0f, 0.25f), new(1f, 0f), new(0f, 1f)]),
            .. new byte[12],
            .. MemoryMarshal.AsBytes<Vector3>([Vector3.UnitY, Vector3.UnitY, Vector3.UnitY]),
            .. MemoryMarshal.AsBytes<Vector4>([new(1, 0, 0, 1), new(1, 0, 0, 1), new(1, 0, 0, 1)]),
        ];
        var image = ImageFile.EncodePng(new ImageData(2, 2, new byte[16]));
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/my tree.bin", data);
        Write("models/textures/my bark.png", image);
        Write("models/tree.gltf", $$"""
            {
              "asset": { "version": "2.0" }, "extensionsUsed": ["KHR_texture_transform"],
              "scene": 0, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0 }],
              "meshes": [{ "name": "Tree", "primitives": [
                { "attributes": { "POSITION": 0, "TEXCOORD_0": 2, "TEXCOORD_1": 2, "COLOR_0": 3, "NORMAL": 4, "TANGENT": 5 }, "material": 0 },
                { "attributes": { "POSITION": 1 }, "material": 1 }] }],
              "materials": [
                { "name": "Bark", "pbrMetallicRoughness": { "metallicFactor": 0, "baseColorTexture": { "index": 0 } } },
                { "name": "Leaf", "doubleSided": true, "alphaMode": "BLEND", "pbrMetallicRoughness": { "metallicFactor": 0, "baseColorTexture": {
                  "index": 1, "extensions": { "KHR_texture_transform": { "scale": [0.5, 0.25], "offset": [0.125, 0.25] } } } } }],
              "textures": [{ "source": 0 }, { "sampler": 0, "source": 1 }], "samplers": [{ "wrapS": 33071, "wrapT": 33071, "magFilter": 9728 }],
              "images": [{ "uri": "textures/my%20bark.png" }, { "uri": "data:image/png;base64,{{Convert.ToBase64String(image)}}" }],
              "accessors": [
                { "bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 0, 1] },
                { "bufferView": 0, "byteOffset": 36, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 1, 0], "max": [1, 1, 1] },
                { "bufferView": 1, "componentType": 5126, "count": 3, "type": "VEC2" },
                { "bufferView": 2, "componentType": 5121, "normalized": true, "count": 3, "type": "VEC4" },
                { "bufferView": 3, "componentType": 5126, "count": 3, "type": "VEC3" },
                { "bufferView": 4, "componentType": 5126, "count": 3, "type": "VEC4" }],
              "bufferViews": [
                { "buffer": 0, "byteLength": 72 }, { "buffer": 0, "byteOffset": 72, "byteLength": 24 }, { "buffer": 0, "byteOffset": 96, "byteLength": 12 },
                { "buffer": 0, "byteOffset": 108, "byteLength": 36 }, { "buffer": 0, "byteOffset": 144, "byteLength": 48 }],
              "buffers": [{ "byteLength": 192, "uri": "my%20tree.bin" }]
            }
            """);
        var result = Pack();

        Assert.Empty(result.Warnings);
        var models = OpenPackaged(result, "models");
        var tree = models.Load<GameObject>("tree.gltf")!;
        var mesh = tree.GetComponent<MeshFilter>()!.SharedMesh!;
        Assert.Equal([0f, 0f, 0f, 1f, 1f, 1f], mesh.Triangles.Select(index => mesh.Vertices[index].Y));
        Assert.Equal([new Vector2(0f, 0.75f), new Vector2(0f, 0.75f)], [mesh.Uv[0], mesh.Uv2[0]]);
        Assert.Equal(new Vector4(-1, 0, 0, -1), mesh.Tangents[0]);
        Assert.Equal([default, Color32.White], [mesh.Colors[0], mesh.Colors[3]]);
        var (bark, leaf) = (tree.GetComponent<Renderer>()!.SharedMaterials[0]!, tree.GetComponent<Renderer>()!.SharedMaterials[1]!);
        Assert.Same(models.Load<Texture2D>("my bark.png"), bark.GetTexture("_MainTex"));
        Assert.Equal((0f, 3000, 10), (leaf.GetFloat("_CullMode"), leaf.RenderQueue, leaf.GetInt("_DstBlend")));
        Assert.Equal((TextureWrapMode.Clamp, FilterMode.Point), (leaf.GetTexture("_MainTex")!.WrapMode, leaf.GetTexture("_MainTex")!.FilterMode));
        Assert.Equal(new Vector4(0.5f, 0.25f, 0.125f, 0.5f), leaf.GetVector("_MainTex_ST"));
    }

    [Theory]
    [InlineData(33071, 10497)]
    [InlineData(10497, 33071)]
    public void A_texture_that_repeats_in_one_direction_only_still_repeats(int horizontal, int vertical)
    {
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        var image = Convert.ToBase64String(ImageFile.EncodePng(new ImageData(2, 2, new byte[16])));
        WriteTextured("wall", $"data:image/png;base64,{image}", $$"""{ "wrapS": {{horizontal}}, "wrapT": {{vertical}} }""");
        var result = Pack();
        Assert.Contains("gets the same wrap mode, Repeat", Assert.Single(result.Warnings));
        var wall = OpenPackaged(result, "models").Load<GameObject>("wall.gltf")!;
        Assert.Equal(TextureWrapMode.Repeat, wall.GetComponent<Renderer>()!.SharedMaterial!.GetTexture("_MainTex")!.WrapMode);
    }

    [Theory]
    [InlineData(""" "baseColorFactor": [0.8, 0.8, 0.8, 1] """, 1)]
    [InlineData(""" "baseColorFactor": [0.8, 0.8, 0.8, 0.5] """, 0)]
    [InlineData(""" "baseColorTexture": { "index": 0 } """, 0)]
    [InlineData(""" "baseColorTexture": { "index": 0 } """, 1, 255)]
    [InlineData(""" "baseColorTexture": { "index": 0 } """, 0, 255, """, "COLOR_0": 1 """)]
    public void An_opaque_model_hides_its_far_side_also_if_it_is_marked_as_blended(string color, int depthWrite, byte alpha = 254, string attributes = "")
    {
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/fur.png", ImageFile.EncodePng(new ImageData(2, 1, [0, 0, 0, 255, 0, 0, 0, alpha])));
        WriteTextured("hare", "fur.png", color: color, alphaMode: "BLEND", attributes: attributes);
        var hare = OpenPackaged(Pack(), "models").Load<GameObject>("hare.gltf")!.GetComponent<Renderer>()!.SharedMaterial!;
        Assert.Equal((depthWrite, depthWrite == 0), (hare.GetInt("_ZWrite"), hare.IsKeywordEnabled("ENABLE_VERTEX_ALPHA")));
    }

    [Fact]
    public void A_cut_out_model_is_cut_by_its_vertex_colours_too()
    {
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/fur.png", ImageFile.EncodePng(new ImageData(1, 1, [0, 0, 0, 255])));
        WriteTextured("hare", "fur.png", alphaMode: "MASK", attributes: """, "COLOR_0": 1 """);
        var hare = OpenPackaged(Pack(), "models").Load<GameObject>("hare.gltf")!.GetComponent<Renderer>()!.SharedMaterial!;
        Assert.Equal(["ENABLE_ALPHA_TEST", "ENABLE_VERTEX_ALPHA"], hare.EnabledKeywords.Order(StringComparer.Ordinal));
    }

    /// <summary>A triangle that faces up, with the same normal at all corners, and two materials of one name.</summary>
    [Theory]
    [InlineData("", "", 1, "")]
    [InlineData(""" "translation": [0, 9, 0] """, "", 1, "")]                           // hangs from something
    [InlineData(""" "translation": [1, 0, 0] """, "", 1, "")]
    [InlineData(""" "translation": [0, 1, -20.5] """, "", 1, "its only object stands 20 m beside the origin")]
    [InlineData("", "", -1, "the triangles of 'Blade' face away from their normals")]
    [InlineData("", "", -0.1f, "")]                                                     // the normals of grass
    [InlineData("", """ "doubleSided": true """, -1, "")]
    [InlineData("", """ "pbrMetallicRoughness": { "metallicFactor": 1, "roughnessFactor": 0.5 } """, 1, "the material 'Iron' is imported without Metallic;")]
    public void What_a_model_loses_or_hides_is_said_once(string node, string material, float up, string warning)
    {
        material = material.Contains("metallic") ? material : $$""" "pbrMetallicRoughness": { "metallicFactor": 0 } {{(material.Length > 0 ? "," : "")}} {{material}} """;
        var normal = new Vector3(1f, up, 0f) * new Vector3(1f - MathF.Abs(up), 1f, 0f);
        byte[] data = [.. MemoryMarshal.AsBytes<Vector3>([.. Triangle, normal, normal, normal])];
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/blade.gltf", $$"""
            {
              "asset": { "version": "2.0" }, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0 {{(node.Length > 0 ? "," : "")}} {{node}} }],
              "meshes": [{ "name": "Blade", "primitives": [
                { "attributes": { "POSITION": 0, "NORMAL": 1 }, "material": 0 }, { "attributes": { "POSITION": 0, "NORMAL": 1 }, "material": 1 }] }],
              "materials": [{ "name": "Iron", {{material}} }, { "name": "Iron", {{material}} }],
              "accessors": [
                { "bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 0, 1] },
                { "bufferView": 0, "byteOffset": 36, "componentType": 5126, "count": 3, "type": "VEC3" }],
              "bufferViews": [{ "buffer": 0, "byteLength": 72 }],
              "buffers": [{ "byteLength": 72, "uri": "data:application/octet-stream;base64,{{Convert.ToBase64String(data)}}" }]
            }
            """);
        Assert.Equal(warning.Length > 0 ? 1 : 0, Pack().Warnings.Count(found => found.Contains("blade.gltf: " + warning)));
        Assert.Equal(warning.Length > 0 ? 1 : 0, Pack().Warnings.Count);
    }

    [Fact]
    public void A_model_that_was_scaled_flat_keeps_its_normals()
    {
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/glaze.png", ImageFile.EncodePng(new ImageData(1, 1, new byte[4])));
        WriteTextured("plate", "glaze.png", attributes: """, "NORMAL": 0 """, node: """, "scale": [1, 0, 1] """);
        Assert.Equal(Vector3.UnitZ, OpenPackaged(Pack(), "models").Load<Mesh>("plate.gltf")!.Normals[1]);
    }

    /// <summary>A model with an image for its colours.</summary>
    private void WriteTextured(string name, string image, string sampler = "{}", string color = """ "baseColorTexture": { "index": 0 } """,
        string alphaMode = "OPAQUE", string attributes = "", string node = "") => Write($"models/{name}.gltf", $$"""
        {
          "asset": { "version": "2.0" }, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0 {{node}} }],
          "meshes": [{ "primitives": [{ "attributes": { "POSITION": 0 {{attributes}} }, "material": 0 }] }],
          "materials": [{ "alphaMode": "{{alphaMode}}", "pbrMetallicRoughness": { "metallicFactor": 0, {{color}} } }],
          "textures": [{ "source": 0, "sampler": 0 }], "samplers": [{{sampler}}], "images": [{ "uri": "{{image}}" }],
          "accessors": [
            { "bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 0, 1] },
            { "bufferView": 1, "componentType": 5121, "normalized": true, "count": 3, "type": "VEC4" }],
          "bufferViews": [{ "buffer": 0, "byteLength": 36 }, { "buffer": 1, "byteLength": 12 }],
          "buffers": [{ "byteLength": 36, "uri": "data:application/octet-stream;base64,{{Convert.ToBase64String(MemoryMarshal.AsBytes<Vector3>(Triangle))}}" },
            { "byteLength": 12, "uri": "data:application/octet-stream;base64,{{Convert.ToBase64String(new byte[12])}}" }]
        }
        """);
}
