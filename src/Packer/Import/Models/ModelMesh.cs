using System.Numerics;
using System.Runtime.InteropServices;
using SharpGLTF.Schema2;

namespace Packer;

/// <summary>Merges the primitives of a glTF mesh into one mesh with a submesh for each.</summary>
internal static class ModelMesh
{
    public static StoredMesh Convert(SharpGLTF.Schema2.Mesh mesh, Matrix4x4 place, Action<string> warn)
    {
        Part[] parts = [.. mesh.Primitives.Select(static primitive => new Part(primitive))];
        var converted = Merge(parts, place * Matrix4x4.CreateScale(-1f, 1f, 1f));
        AddSkin(converted, mesh, parts, warn);
        converted.Complete();
        // Without the numbers that tell copies apart, their warnings are the same, and shown once.
        var name = ModelImporter.TitleOf(mesh);
        if (!mesh.Primitives.All(static primitive => primitive.Material?.DoubleSided == true) && converted.IsInsideOut())
            warn($"the triangles of '{name}' face away from their normals, so it shows its inside");
        if (mesh.Primitives.Any(primitive => primitive.MorphTargetsCount > 0))
            warn($"the morph targets of '{name}' are left out");
        if (converted.Parts.Contains(0))
            warn($"the points and lines of '{name}' are left out");
        return converted;
    }

    private static void AddSkin(StoredMesh converted, SharpGLTF.Schema2.Mesh mesh, Part[] parts, Action<string> warn)
    {
        var skins = mesh.VisualParents.Select(node => node.Skin).OfType<Skin>().ToArray();
        if (skins.Length == 0)
            return;
        var name = ModelImporter.TitleOf(mesh);
        converted.BindPoses = BindPosesOf(skins[0]);
        converted.BoneWeights = Join(parts, "WEIGHTS_0", accessor => accessor.AsVector4Array(), weights => weights);
        converted.BoneIndices =
        [
            .. Join(parts, "JOINTS_0", accessor => accessor.AsVector4Array(), joints => joints)
                .SelectMany(joints => new[] { (ushort)joints.X, (ushort)joints.Y, (ushort)joints.Z, (ushort)joints.W }),
        ];
        if (skins.Any(skin => !BindPosesOf(skin).SequenceEqual(converted.BindPoses)))
            warn($"'{name}' is used with skins of different bind poses, and gets those of the first");
        if (mesh.Primitives.Any(primitive => primitive.GetVertexAccessor("JOINTS_1") is not null))
            warn($"only the first four bones of each vertex of '{name}' are used");
    }

    private static Matrix4[] BindPosesOf(Skin skin) =>
        [.. Enumerable.Range(0, skin.JointsCount).Select(joint => ModelImporter.Mirror(skin.GetJoint(joint).InverseBindMatrix))];

    private static StoredMesh Merge(Part[] parts, Matrix4x4 change)
    {
        // Mirroring flips the triangles' winding, and the bitangent's sign in the w component of tangents.
        var sign = MathF.Sign(change.GetDeterminant());
        Matrix4x4.Invert(Matrix4x4.Transpose(change), out var normalChange);
        var triangles = new List<int>();
        var first = 0;
        foreach (var part in parts)
        {
            foreach (var corners in part.Triangles.Chunk(3))
                triangles.AddRange(sign < 0 ? [first + corners[0], first + corners[2], first + corners[1]] : [first + corners[0], first + corners[1], first + corners[2]]);
            first += part.Vertices.Length;
        }
        return new StoredMesh
        {
            Vertices = Join(parts, "POSITION", accessor => accessor.AsVector3Array(), point => Vector3.Transform(point, change)),
            Normals = Join(parts, "NORMAL", accessor => accessor.AsVector3Array(), normal => Vector3.TransformNormal(normal, normalChange).Normalized()),
            Tangents = Join(parts, "TANGENT", accessor => accessor.AsVector4Array(),
                tangent => new Vector4(Vector3.TransformNormal(tangent.AsVector3(), change).Normalized(), sign * tangent.W)),
            Colors = [.. MemoryMarshal.AsBytes<Color32>(Join(parts, "COLOR_0", accessor => accessor.AsColorArray(), ToBytes, Color32.White))],
            Uv = Join(parts, "TEXCOORD_0", accessor => accessor.AsVector2Array(), FlipV),
            Uv2 = Join(parts, "TEXCOORD_1", accessor => accessor.AsVector2Array(), FlipV),
            Triangles = [.. triangles],
            Parts = [.. parts.Select(static part => part.Triangles.Length)],
        };
    }

    private static Color32 ToBytes(Vector4 color) => Color32.From(Color.From(color));

    // The UV origin is top-left in glTF and bottom-left here.
    private static Vector2 FlipV(Vector2 uv) => new(uv.X, 1f - uv.Y);

    /// <summary>Concatenates one vertex attribute of all primitives, with a default for those that lack it. Empty if all lack it.</summary>
    private static TTo[] Join<TFrom, TTo>(Part[] parts, string channel, Func<Accessor, IEnumerable<TFrom>> read, Func<TFrom, TTo> convert, TTo missing = default)
        where TTo : struct
    {
        if (Array.TrueForAll(parts, part => part.Find(channel) is null))
            return [];
        return [.. parts.SelectMany(part =>
        {
            if (part.Find(channel) is not { } accessor)
                return Enumerable.Repeat(missing, part.Vertices.Length);
            TFrom[] values = [.. read(accessor)];
            return part.Vertices.Select(vertex => convert(values[vertex]));
        })];
    }

    /// <summary>A primitive with the vertices that the mesh gets of it.</summary>
    private sealed class Part
    {
        private readonly MeshPrimitive primitive;
        private readonly bool isFlat;

        public Part(MeshPrimitive primitive)
        {
            this.primitive = primitive;
            Triangles = [.. primitive.GetTriangleIndices().SelectMany(static corners => new[] { corners.A, corners.B, corners.C })];
            Vertices = [.. Enumerable.Range(0, primitive.GetVertexAccessor("POSITION").Count)];
            // What comes without normals has flat triangles, which can't share their vertices.
            isFlat = Triangles.Length > 0 && Find("NORMAL") is null;
            if (isFlat)
                (Vertices, Triangles) = (Triangles, [.. Enumerable.Range(0, Triangles.Length)]);
        }

        /// <summary>The primitive's vertex for each of the mesh.</summary>
        public int[] Vertices { get; }

        /// <summary>Three of <see cref="Vertices"/> for each triangle.</summary>
        public int[] Triangles { get; }

        /// <summary>An attribute of the primitive's vertices. Tangents mean nothing without normals.</summary>
        public Accessor? Find(string channel) => isFlat && channel == "TANGENT" ? null : primitive.GetVertexAccessor(channel);
    }
}
