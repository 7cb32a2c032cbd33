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
              "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0, "translation": [5, 0, 0] }],
              "meshes": [{ "name": "Roof", "primitives": [{ "attributes": { "POSITION": 0 } }] }],
              "accessors": [{ "bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 0, 1] }],
              "bufferViews": [{ "buffer": 0, "byteLength": 36 }],
              "buffers": [{ "byteLength": 36, "uri": "data:application/octet-stream;base64,{{Convert.ToBase64String(MemoryMarshal.AsBytes<Vector3>(Triangle))}}" }]
            }
            """);
        var models = OpenPackaged(Pack(), "models");

        Assert.Equal(new Vector3(-5, 0, 0), models.Load<GameObject>("roof.gltf")!.Transform.LocalPosition);
        var mesh = models.Load<Mesh>("roof.gltf")!;
        Assert.Equal([new(0, 0, 0), new(0, 0, 1), new(-1, 0, 0)], mesh.Vertices);
        Assert.Equal(Vector3.UnitY, mesh.Normals[0]);
    }
}
