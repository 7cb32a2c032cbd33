using System.Numerics;
using System.Runtime.InteropServices;

namespace Packer.Tests;

public sealed class ModelTests : PackerTest
{
    /// <summary>A triangle that faces up, in glTF's space: x to the left, front faces counter-clockwise.</summary>
    private static readonly Vector3[] Triangle = [new(0, 0, 0), new(0, 0, 1), new(1, 0, 0)];

    [Fact]
    public void Models_are_mirrored_and_still_seen_from_their_front()
    {
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/roof.gltf", $$"""
            {
              "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0, "translation": [5, 0, 0], "scale": [2, 2, 2] }],
              "meshes": [{ "name": "Roof", "primitives": [{ "attributes": { "POSITION": 0 } }] }],
              "accessors": [{ "bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 0, 1] }],
              "bufferViews": [{ "buffer": 0, "byteLength": 36 }],
              "buffers": [{ "byteLength": 36, "uri": "data:application/octet-stream;base64,{{Convert.ToBase64String(MemoryMarshal.AsBytes<Vector3>(Triangle))}}" }]
            }
            """);
        var models = OpenPackaged(Pack(), "models");

        var roof = models.Load<GameObject>("roof.gltf")!.Transform;
        Assert.Equal((new Vector3(-5, 0, 0), Vector3.One), (roof.LocalPosition, roof.LocalScale));
        var mesh = models.Load<Mesh>("roof.gltf")!;
        Assert.Equal([new(0, 0, 0), new(0, 0, 2), new(-2, 0, 0)], mesh.Vertices);
        Assert.Equal(Vector3.UnitY, mesh.Normals[0]);
    }

    /// <summary>Two triangles, one above the other, with a material each.</summary>
    [Fact]
    public void Each_part_of_a_model_has_its_vertices_and_its_look()
    {
        byte[] data =
        [
            .. MemoryMarshal.AsBytes<Vector3>([.. Triangle, .. Triangle.Select(static corner => corner + Vector3.UnitY)]),
            .. MemoryMarshal.AsBytes<Vector2>([new(0f, 0.25f), new(1f, 0f), new(0f, 1f)]),
        ];
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        Write("models/tree.gltf", $$"""
            {
              "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0 }],
              "meshes": [{ "name": "Tree", "primitives": [{ "attributes": { "POSITION": 0, "TEXCOORD_0": 2 } }, { "attributes": { "POSITION": 1 }, "material": 0 }] }],
              "materials": [{ "name": "Leaf", "doubleSided": true, "pbrMetallicRoughness": { "metallicFactor": 0, "baseColorTexture": { "index": 0 } } }],
              "textures": [{ "sampler": 0, "source": 0 }], "samplers": [{ "wrapS": 33071 }],
              "images": [{ "uri": "data:image/png;base64,{{Convert.ToBase64String(ImageFile.EncodePng(new ImageData(2, 2, new byte[16])))}}" }],
              "accessors": [
                { "bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 0, 1] },
                { "bufferView": 0, "byteOffset": 36, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 1, 0], "max": [1, 1, 1] },
                { "bufferView": 1, "componentType": 5126, "count": 3, "type": "VEC2" }],
              "bufferViews": [{ "buffer": 0, "byteLength": 72 }, { "buffer": 0, "byteOffset": 72, "byteLength": 24 }],
              "buffers": [{ "byteLength": 96, "uri": "data:application/octet-stream;base64,{{Convert.ToBase64String(data)}}" }]
            }
            """);
        var tree = OpenPackaged(Pack(), "models").Load<GameObject>("tree.gltf")!;

        var mesh = tree.GetComponent<MeshFilter>()!.SharedMesh!;
        Assert.Equal([0f, 0f, 0f, 1f, 1f, 1f], mesh.Triangles.Select(index => mesh.Vertices[index].Y));
        Assert.Equal(new Vector2(0f, 0.75f), mesh.Uv[0]);
        var leaf = tree.GetComponent<Renderer>()!.SharedMaterials[1]!;
        Assert.Equal((0f, TextureWrapMode.Clamp), (leaf.GetFloat("_CullMode"), leaf.GetTexture("_MainTex")!.WrapMode));
    }
}
