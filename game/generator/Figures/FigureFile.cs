/*
 * Turns a skeleton, its skinned parts and its clips into one glTF model, mirroring x on the way.
 * Save creates a node for each joint first, because the skins and the animation channels look
 * their nodes up by joint. Each part then gets a mesh and a skin, and each clip is sampled into
 * poses at even steps that become keyframes. Positions, normals and rotations go through the
 * Mirrored overloads, so mesh, bind pose and animation agree.
 */
using SharpGLTF.Schema2;
using SharpGLTF.Transforms;

namespace Generator;

/// <summary>An animation clip: a function that poses the figure for each phase from 0 to 1.</summary>
public sealed record Clip(string Name, float Seconds, Action<Pose, float> Sample);

/// <summary>Writes a skeleton with its skinned parts and clips as binary glTF, whose x axis is the engine's mirrored.</summary>
public static class FigureFile
{
    private const float KeysPerSecond = 40f;

    public static void Save(string path, Skeleton skeleton, SkinnedPart[] parts, params Clip[] clips)
    {
        var root = ModelRoot.CreateModel();
        var scene = root.UseScene(Path.GetFileNameWithoutExtension(path));
        var nodes = new Dictionary<Joint, Node>();
        foreach (var joint in skeleton.Joints)
        {
            // The parent's node is looked up here, so the skeleton must list parents before their
            // children.
            var node = nodes[joint] = joint.Parent is null ? scene.CreateNode(joint.Name) : nodes[joint.Parent].CreateNode(joint.Name);
            // Joint positions are in model space, but a node's offset is in its parent's axes, so
            // the parent's bind rotation is undone.
            var position = joint.Parent is { } parent ? Vector3.Transform(joint.Position - parent.Position, Quaternion.Conjugate(parent.Rotation)) : joint.Position;
            node.LocalTransform = new AffineTransform(Vector3.One, Mirrored(new Pose(skeleton).LocalRotation(joint)), Mirrored(position));
        }

        foreach (var part in parts)
        {
            var joints = part.OwnJoints ?? [.. skeleton.Joints];
            var node = part.OwnJoints is null ? scene.CreateNode(part.Name) : nodes[joints[0]].CreateNode(part.Name);
            node.Mesh = root.CreateMesh(part.Name);
            Write(root, node.Mesh.CreatePrimitive(), part, joints);
            var skin = root.CreateSkin();
            // Binding uses the mesh node's world matrix, so the node must already hang in its
            // place in the tree.
            skin.BindJoints(node.WorldMatrix, [.. joints.Select(joint => nodes[joint])]);
            node.Skin = skin;
        }
        foreach (var clip in clips)
            Write(root.CreateAnimation(clip.Name), clip, skeleton, nodes);
        root.SaveGLB(path);
    }

    private static void Write(ModelRoot root, MeshPrimitive primitive, SkinnedPart part, Joint[] joints)
    {
        var origin = part.OwnJoints?[0].Position ?? Vector3.Zero;
        // Drops negligible weights, merges entries that name the same joint and keeps the four
        // strongest, as one JOINTS_0 and WEIGHTS_0 pair holds four. A vertex needs at least one
        // weight above 0.001, or Weights divides by zero.
        var influences = part.Vertices.Select(vertex => vertex.Influences.Where(influence => influence.Weight > 1e-3f)
            .GroupBy(influence => influence.Joint, (joint, same) => new Influence(joint, same.Sum(influence => influence.Weight)))
            .OrderByDescending(influence => influence.Weight).Take(4).ToArray()).ToArray();
        primitive.Material = root.CreateMaterial(part.Material);
        primitive.SetAttribute("POSITION", part.Vertices.Select(vertex => Mirrored(vertex.Position - origin)).ToArray(), DimensionType.VEC3);
        primitive.SetAttribute("NORMAL", part.Vertices.Select(vertex => Mirrored(vertex.Normal)).ToArray(), DimensionType.VEC3);
        primitive.SetAttribute("TEXCOORD_0", part.Vertices.Select(vertex => vertex.Uv with { Y = 1f - vertex.Uv.Y }).ToArray(), DimensionType.VEC2);
        primitive.SetAttribute("JOINTS_0", influences.Select(Joints).ToArray(), DimensionType.VEC4, EncodingType.UNSIGNED_BYTE);
        primitive.SetAttribute("WEIGHTS_0", influences.Select(Weights).ToArray(), DimensionType.VEC4);
        // Front faces run anticlockwise in glTF.
        primitive.SetTriangles([.. Enumerable.Reverse(part.Indices)], part.Vertices.Count);

        // Packs the indices into one byte each, the strongest lowest: joints 2 and 5 give 2 + (5
        // << 8) = 1282. Every influence must name a joint in the list, since a miss yields -1.
        int Joints(Influence[] strongest) => strongest.Select((influence, i) => Array.FindIndex(joints, joint => joint.Name == influence.Joint) << (8 * i)).Sum();

        // The zeros pad one to four weights to at least the four that Vector4 reads. Dividing
        // makes up for dropped influences: 0.6 and 0.3 become 0.667 and 0.333.
        static Vector4 Weights(Influence[] strongest) =>
            new Vector4([.. strongest.Select(influence => influence.Weight), 0f, 0f, 0f]) / strongest.Sum(influence => influence.Weight);
    }

    private static void Write(SharpGLTF.Schema2.Animation animation, Clip clip, Skeleton skeleton, Dictionary<Joint, Node> nodes)
    {
        // A 3 second clip would need 120 steps and is held to 40; one of 0.9 seconds gets 36. The
        // loop adds a key at phase 1.
        var steps = Math.Clamp((int)(clip.Seconds * KeysPerSecond), 8, 40);
        var poses = new Dictionary<float, Pose>();
        for (var step = 0; step <= steps; step++)
            clip.Sample(poses[clip.Seconds * step / steps] = new Pose(skeleton), (float)step / steps);

        var root = skeleton.Joints[0];
        animation.CreateTranslationChannel(nodes[root], poses.ToDictionary(key => key.Key, key => Mirrored(root.Position + key.Value.Offset)));
        // The joints posed at phase 0 decide which get a channel, so a clip must pose the same
        // joints at every phase.
        foreach (var joint in poses[0f].Posed)
            animation.CreateRotationChannel(nodes[joint], poses.ToDictionary(key => key.Key, key => Mirrored(key.Value.LocalRotation(joint))));
    }

    private static Vector3 Mirrored(Vector3 v) => new(-v.X, v.Y, v.Z);

    /// <summary>
    /// Mirroring x keeps the x part of a rotation's axis and reverses the turns about y and z.
    /// </summary>
    private static Quaternion Mirrored(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);
}
