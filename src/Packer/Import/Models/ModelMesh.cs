using System.Numerics;
using System.Runtime.InteropServices;
using SharpGLTF.Schema2;

namespace Packer;

/// <summary>Merges the primitives of a glTF mesh into one mesh with a submesh for each.</summary>
internal static class ModelMesh
{
    public static StoredMesh Convert(SharpGLTF.Schema2.Mesh mesh, Matrix4x4 place, Action<string> warn)
    {
        var converted = Merge(mesh.Primitives, place * Matrix4x4.CreateScale(-1f, 1f, 1f));
        AddSkin(converted, mesh, warn);
        converted.Complete();
        // Copies share a line, which bears the name that the author knows.
        var name = ModelImporter.TitleOf(mesh);
        if (!mesh.Primitives.All(static primitive => primitive.Material?.DoubleSided == true) && converted.IsInsideOut())
            warn($"the triangles of '{name}' face away from their normals, so it shows its inside");
        if (mesh.Primitives.Any(primitive => primitive.MorphTargetsCount > 0))
            warn($"the morph targets of '{name}' are left out");
        if (converted.Parts.Contains(0))
            warn($"the points and lines of '{name}' are left out");
        return converted;
    }

    private static void AddSkin(StoredMesh converted, SharpGLTF.Schema2.Mesh mesh, Action<string> warn)
    {
        var skins = mesh.VisualParents.Select(node => node.Skin).OfType<Skin>().ToArray();
        if (skins.Length == 0)
            return;
        var name = ModelImporter.TitleOf(mesh);
        converted.BindPoses = BindPosesOf(skins[0]);
        converted.BoneWeights = Join(mesh.Primitives, "WEIGHTS_0", accessor => accessor.AsVector4Array(), weights => weights);
        converted.BoneIndices =
        [
            .. Join(mesh.Primitives, "JOINTS_0", accessor => accessor.AsVector4Array(), joints => joints)
                .SelectMany(joints => new[] { (ushort)joints.X, (ushort)joints.Y, (ushort)joints.Z, (ushort)joints.W }),
        ];
        if (skins.Any(skin => !BindPosesOf(skin).SequenceEqual(converted.BindPoses)))
            warn($"'{name}' is used with skins of different bind poses, and gets those of the first");
        if (mesh.Primitives.Any(primitive => primitive.GetVertexAccessor("JOINTS_1") is not null))
            warn($"only the first four bones of each vertex of '{name}' are used");
    }

    private static Matrix4[] BindPosesOf(Skin skin) =>
        [.. Enumerable.Range(0, skin.JointsCount).Select(joint => ModelImporter.Mirror(skin.GetJoint(joint).InverseBindMatrix))];

    private static StoredMesh Merge(IReadOnlyList<MeshPrimitive> primitives, Matrix4x4 change)
    {
        // Mirroring flips the triangles' winding, and the bitangent's sign in the w component of tangents.
        var sign = MathF.Sign(change.GetDeterminant());
        Matrix4x4.Invert(Matrix4x4.Transpose(change), out var normalChange);
        var triangles = new List<int>();
        var parts = new List<int>();
        var first = 0;
        foreach (var primitive in primitives)
        {
            var before = triangles.Count;
            foreach (var (a, b, c) in primitive.GetTriangleIndices())
                triangles.AddRange(sign < 0 ? [first + a, first + c, first + b] : [first + a, first + b, first + c]);
            parts.Add(triangles.Count - before);
            first += primitive.GetVertexAccessor("POSITION").Count;
        }
        return new StoredMesh
        {
            Vertices = Join(primitives, "POSITION", accessor => accessor.AsVector3Array(), point => Vector3.Transform(point, change)),
            Normals = Join(primitives, "NORMAL", accessor => accessor.AsVector3Array(), normal => Vector3.TransformNormal(normal, normalChange).Normalized()),
            Tangents = Join(primitives, "TANGENT", accessor => accessor.AsVector4Array(),
                tangent => new Vector4(Vector3.TransformNormal(tangent.AsVector3(), change).Normalized(), sign * tangent.W)),
            Colors = [.. MemoryMarshal.AsBytes<Color32>(Join(primitives, "COLOR_0", accessor => accessor.AsColorArray(), ToBytes, Color32.White))],
            Uv = Join(primitives, "TEXCOORD_0", accessor => accessor.AsVector2Array(), FlipV),
            Uv2 = Join(primitives, "TEXCOORD_1", accessor => accessor.AsVector2Array(), FlipV),
            Triangles = [.. triangles],
            Parts = [.. parts],
        };
    }

    private static Color32 ToBytes(Vector4 color) => Color32.From(Color.From(color));

    // The UV origin is top-left in glTF and bottom-left here.
    private static Vector2 FlipV(Vector2 uv) => new(uv.X, 1f - uv.Y);

    /// <summary>Concatenates one vertex attribute of all primitives, with a default for those that lack it. Empty if all lack it.</summary>
    private static TTo[] Join<TFrom, TTo>(IReadOnlyList<MeshPrimitive> primitives, string channel,
        Func<Accessor, IEnumerable<TFrom>> read, Func<TFrom, TTo> convert, TTo missing = default)
        where TTo : struct
    {
        if (primitives.All(primitive => primitive.GetVertexAccessor(channel) is null))
            return [];
        return [.. primitives.SelectMany(primitive => primitive.GetVertexAccessor(channel) is { } accessor
            ? read(accessor).Select(convert)
            : Enumerable.Repeat(missing, primitive.GetVertexAccessor("POSITION").Count))];
    }
}
