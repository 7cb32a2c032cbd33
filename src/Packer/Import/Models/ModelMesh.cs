using System.Numerics;
using System.Runtime.InteropServices;
using SharpGLTF.Schema2;

namespace Packer;

/// <summary>Merges the primitives of a glTF mesh into one mesh with a submesh for each.</summary>
internal static class ModelMesh
{
    public static StoredMesh Convert(SharpGLTF.Schema2.Mesh mesh, Action<string> warn)
    {
        var converted = Merge(mesh.Primitives);
        AddSkin(converted, mesh, warn);
        converted.Complete();
        var name = ModelImporter.NameOf(mesh);
        if (converted.IsInsideOut())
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
        var name = ModelImporter.NameOf(mesh);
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

    private static StoredMesh Merge(IReadOnlyList<MeshPrimitive> primitives)
    {
        var triangles = new List<int>();
        var parts = new List<int>();
        var first = 0;
        foreach (var primitive in primitives)
        {
            var before = triangles.Count;
            foreach (var (a, b, c) in primitive.GetTriangleIndices())
                triangles.AddRange([first + a, first + c, first + b]);
            parts.Add(triangles.Count - before);
            first += primitive.GetVertexAccessor("POSITION").Count;
        }
        return new StoredMesh
        {
            Vertices = Join(primitives, "POSITION", accessor => accessor.AsVector3Array(), ModelImporter.Mirror),
            Normals = Join(primitives, "NORMAL", accessor => accessor.AsVector3Array(), ModelImporter.Mirror),
            Tangents = Join(primitives, "TANGENT", accessor => accessor.AsVector4Array(), MirrorTangent),
            Colors = [.. MemoryMarshal.AsBytes<Color32>(Join(primitives, "COLOR_0", accessor => accessor.AsColorArray(), ToBytes))],
            Uv = Join(primitives, "TEXCOORD_0", accessor => accessor.AsVector2Array(), FlipV),
            Uv2 = Join(primitives, "TEXCOORD_1", accessor => accessor.AsVector2Array(), FlipV),
            Triangles = [.. triangles],
            Parts = [.. parts],
        };
    }

    // The w component is the bitangent's sign, which mirroring flips.
    private static Vector4 MirrorTangent(Vector4 tangent) => new(-tangent.X, tangent.Y, tangent.Z, -tangent.W);

    private static Color32 ToBytes(Vector4 color) => Color32.From(Color.From(color));

    // The UV origin is top-left in glTF and bottom-left here.
    private static Vector2 FlipV(Vector2 uv) => new(uv.X, 1f - uv.Y);

    /// <summary>Concatenates one vertex attribute of all primitives; those that lack it get zeros. Empty if all lack it.</summary>
    private static TTo[] Join<TFrom, TTo>(
        IReadOnlyList<MeshPrimitive> primitives, string channel, Func<Accessor, IEnumerable<TFrom>> read, Func<TFrom, TTo> convert)
    {
        if (primitives.All(primitive => primitive.GetVertexAccessor(channel) is null))
            return [];
        return [.. primitives.SelectMany(primitive => primitive.GetVertexAccessor(channel) is { } accessor
            ? read(accessor).Select(convert)
            : new TTo[primitive.GetVertexAccessor("POSITION").Count])];
    }
}
