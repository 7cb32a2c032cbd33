using SharpGLTF.Schema2;

namespace Generator;

/// <summary>Writes a model as binary glTF: a primitive for each finish.</summary>
public static class ModelFile
{
    private readonly record struct Vertex(Vector3 Position, Vector3 Normal, Vector2 Uv, Vector2 LightmapUv, uint Tint);

    /// <param name="cell">
    /// Large models are cut into squares of so many metres: a part that is out of sight, or that a light doesn't reach, costs nothing.
    /// </param>
    public static void Save(this Model model, string folder, float cell = float.PositiveInfinity)
    {
        var root = ModelRoot.CreateModel();
        foreach (var piece in model.Facets.GroupBy(facet => (MathF.Floor(facet.A.Position.X / cell), MathF.Floor(facet.A.Position.Z / cell))))
        {
            var mesh = root.CreateMesh(model.Name);
            foreach (var part in piece.GroupBy(facet => facet.Finish))
                Write(root, mesh.CreatePrimitive(), part.Key, part);
            root.UseScene(model.Name).CreateNode(model.Name).Mesh = mesh;
        }

        Directory.CreateDirectory(folder);
        root.SaveGLB(Path.Combine(folder, model.Name + ".glb"));
    }

    private static void Write(ModelRoot root, MeshPrimitive primitive, Finish finish, IEnumerable<Facet> facets)
    {
        var numbers = new Dictionary<Vertex, int>();
        var indices = new List<int>();
        foreach (var facet in facets)
        {
            // Front faces run anticlockwise in glTF.
            indices.Add(Number(facet.A));
            indices.Add(Number(facet.C));
            indices.Add(Number(facet.B));
        }

        var vertices = numbers.Keys.ToArray();
        primitive.Material = root.LogicalMaterials.FirstOrDefault(m => m.Name == finish.Name) ?? root.CreateMaterial(finish.Name);
        primitive.SetAttribute("POSITION", vertices.Select(v => v.Position).ToArray(), DimensionType.VEC3);
        primitive.SetAttribute("NORMAL", vertices.Select(v => v.Normal).ToArray(), DimensionType.VEC3);
        primitive.SetAttribute("TANGENT", Tangents(vertices, indices), DimensionType.VEC4);
        primitive.SetAttribute("TEXCOORD_0", vertices.Select(v => v.Uv).ToArray(), DimensionType.VEC2);
        if (facets.Any(facet => facet.A.LightmapUv.LengthSquared() > 0f))
            primitive.SetAttribute("TEXCOORD_1", vertices.Select(v => v.LightmapUv).ToArray(), DimensionType.VEC2);
        primitive.SetAttribute("COLOR_0", vertices.Select(v => v.Tint).ToArray(), DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, true);
        primitive.SetTriangles([.. indices], vertices.Length);

        int Number(Corner corner)
        {
            var uv = corner.Uv / finish.Metres;
            var tint = corner.Tint.ToLinear();
            var vertex = new Vertex(Mirrored(corner.Position), Mirrored(corner.Normal), new Vector2(uv.X, 1f - uv.Y),
                new Vector2(corner.LightmapUv.X, 1f - corner.LightmapUv.Y),
                Byte(tint.R) | Byte(tint.G) << 8 | Byte(tint.B) << 16 | Byte(tint.A) << 24);
            if (!numbers.TryGetValue(vertex, out var number)) numbers[vertex] = number = numbers.Count;
            return number;
        }
    }

    private static Vector3 Mirrored(Vector3 v) => new(-v.X, v.Y, v.Z);

    private static uint Byte(float channel) => (uint)Math.Clamp((int)(channel * 255f + 0.5f), 0, 255);

    /// <summary>For each vertex its tangent, and the bitangent's sign.</summary>
    private static Vector4[] Tangents(Vertex[] vertices, List<int> indices)
    {
        var right = new Vector3[vertices.Length];
        var up = new Vector3[vertices.Length];
        for (var i = 0; i < indices.Count; i += 3)
        {
            var (a, b, c) = (vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
            var (edge1, edge2) = (b.Position - a.Position, c.Position - a.Position);
            // glTF counts textures from the top, normal maps from below.
            var (uv1, uv2) = ((b.Uv - a.Uv) * new Vector2(1f, -1f), (c.Uv - a.Uv) * new Vector2(1f, -1f));
            var area = uv1.X * uv2.Y - uv2.X * uv1.Y;
            if (MathF.Abs(area) < 1e-12f) continue;
            var weight = MathF.Sign(area) * Vector3.Cross(edge1, edge2).Length();
            var faceRight = (edge1 * uv2.Y - edge2 * uv1.Y).Normalized() * weight;
            var faceUp = (edge2 * uv1.X - edge1 * uv2.X).Normalized() * weight;
            for (var corner = 0; corner < 3; corner++)
            {
                right[indices[i + corner]] += faceRight;
                up[indices[i + corner]] += faceUp;
            }
        }

        var result = new Vector4[vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            var normal = vertices[i].Normal;
            var tangent = right[i].ProjectOnPlane(normal).Normalized();
            if (tangent.LengthSquared() < 0.5f) tangent = Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX).Normalized();
            result[i] = new Vector4(tangent, Vector3.Dot(Vector3.Cross(normal, tangent), up[i]) < 0f ? -1f : 1f);
        }

        return result;
    }
}
