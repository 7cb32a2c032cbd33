/*
 * Builds a small skinned and animated glTF model, packs it and compares the engine's result with
 * what SharpGLTF computes from the same model. WriteArm writes the model and pack.json, so it has
 * to run before Pack; OpenPackaged then gives the bundle to load from. LargestError plays a clip
 * at several times and measures how far WorldVertices, from the engine, are from ExpectedVertices,
 * from the library. Other tests look at the packer's log, its warnings and the converted material.
 */
using System.Numerics;
using SharpGLTF.Schema2;
using Mesh = Engine.Mesh;

namespace Packer.Tests;

public sealed class AnimatedModelTests : PackerTest
{
    [Theory]
    [InlineData("Step")]
    [InlineData("Linear")]
    [InlineData("Cubic")]
    public void Skinned_vertices_agree_with_the_gltf_library(string clip)
    {
        var model = WriteArm();
        var models = OpenPackaged(Pack(), "models");
        Assert.InRange(LargestError(model, models, "arm.glb", model.LogicalAnimations.Single(animation => animation.Name == clip)), 0f, 1e-4f);
    }

    [Fact]
    public void Packing_logs_no_errors_whichever_thread_used_the_engine_first()
    {
        WriteArm();
        // The claiming thread has ended before Pack starts, so packing runs on a thread other than
        // the one that claimed to be the main thread.
        var worker = new Thread(MainThread.Claim);
        worker.Start();
        worker.Join();
        Pack();
        Assert.Empty(TakeErrors());
    }

    [Fact]
    public void A_material_without_a_file_is_converted_and_what_is_left_out_or_misspelled_is_named()
    {
        WriteArm();
        Write("models/arm.asset", """
            { "class": "AnimatorController", "layers": [{ "name": "Base", "states": [
              { "name": "bend", "clip": "arm.glb#Linaer", "transitions": [{ "to": "rest" }] }] }] }
            """);
        Write("models/arm.prefab", """{ "MeshFilter": { "mesh": "arm.glb" }, "Animation": { "clip": "arm.glb", "clib": 1 } }""");
        var result = Pack();
        Assert.Collection(result.Warnings,
            warning => Assert.EndsWith("arm.asset:2: the layer 'Base' has no state 'rest'", warning),
            warning => Assert.EndsWith("arm.asset:2: there is no AnimationClip 'arm.glb#Linaer', but 'Step', 'Linear', 'Cubic'", warning),
            warning => Assert.Contains("'skin' is imported without Metallic;", warning),
            warning => Assert.EndsWith("arm.prefab:1: Animation has no field 'clib'", warning));
        var material = OpenPackaged(result, "models").Load<GameObject>("arm.glb")!.GetComponentInChildren<Renderer>(includeInactive: true)!.SharedMaterial!;
        // glTF gives base colours in linear light, so the engine's colour is made linear before
        // its green is compared with the 0.2 from CreateMaterial.
        Assert.Equal(0.2f, material.GetColor("_MainColor").ToLinear().G, 1e-4f);
        Assert.Equal(2, material.GetTexture("_MainTex")!.Width);
        // The keyword stems from the material's alpha mode, MASK.
        Assert.True(material.IsKeywordEnabled("ENABLE_ALPHA_TEST"));
    }

    /// <summary>How far any vertex gets from where the library puts it, over the course of a clip and beyond its end.</summary>
    internal static float LargestError(ModelRoot model, Bundle bundle, string asset, SharpGLTF.Schema2.Animation animation)
    {
        var actor = EngineObject.Instantiate(bundle.Load<GameObject>(asset)!);
        var player = actor.AddComponent<Engine.Animation>();
        // Picks the clip by its index in the model, so this relies on LoadAll returning the clips
        // in the order of the file.
        player.Clip = (AnimationClip)bundle.LoadAll(asset, typeof(AnimationClip))[animation.LogicalIndex];
        var nodes = new ModelNodes(model.DefaultScene, actor.Name);
        var largest = 0f;
        for (var step = 0; step < 12; step++)
        {
            // The last of the twelve steps is 11 × 0.0973, about 1.07 times the duration, so the
            // pose held after the end is compared too.
            var time = animation.Duration * step * 0.0973f;
            player.Play();
            // Setting the time by hand and posing at once keeps the sample independent of how long
            // a frame takes.
            player.DefaultState!.Time = time;
            player.PoseNow();
            foreach (var node in model.LogicalNodes.Where(node => node.Mesh is not null))
            {
                var actual = WorldVertices(actor.Transform.Find(nodes.PathOf(node)!)!);
                // Vertices are paired by index, so packing has to keep their order. Appending the
                // old maximum carries it over and keeps Max from throwing on an empty sequence.
                largest = ExpectedVertices(node, animation, time).Zip(actual, Vector3.Distance).Append(largest).Max();
            }
        }

        EngineObject.DestroyNow(actor);
        return largest;
    }

    private static IEnumerable<Vector3> WorldVertices(Transform node)
    {
        var skinned = node.GetComponent<SkinnedMeshRenderer>();
        if (skinned == null)
            return node.GetComponent<MeshFilter>()!.SharedMesh!.Vertices.Select(node.PointToWorld);
        var baked = new Mesh();
        skinned.BakeMesh(baked);
        // Baked vertices are turned and then moved, not put through PointToWorld as those of a
        // plain mesh are; swapping the two could change the result on a scaled node.
        return baked.Vertices.Select(vertex => node.Position + node.DirectionToWorld(vertex));
    }

    private static IEnumerable<Vector3> ExpectedVertices(Node node, SharpGLTF.Schema2.Animation animation, float time)
    {
        var world = node.GetWorldMatrix(animation, time);
        // For each joint, the inverse bind matrix takes a vertex into the joint's space and the
        // joint's world matrix takes it back out. System.Numerics multiplies row vectors, so the
        // one applied first stands on the left. Without a skin the palette is empty.
        var palette = Enumerable.Range(0, node.Skin?.JointsCount ?? 0).Select(index => node.Skin!.GetJoint(index))
            .Select(bone => bone.InverseBindMatrix * bone.Joint.GetWorldMatrix(animation, time)).ToArray();
        foreach (var primitive in node.Mesh.Primitives)
        {
            var positions = primitive.GetVertexAccessor("POSITION").AsVector3Array();
            var joints = primitive.GetVertexAccessor("JOINTS_0")?.AsVector4Array();
            var weights = primitive.GetVertexAccessor("WEIGHTS_0")?.AsVector4Array();
            for (var i = 0; i < positions.Count; i++)
            {
                // A skinned vertex starts from a zero matrix that the weighted joints add up to;
                // the node's own transform plays no part, as glTF prescribes.
                var matrix = node.Skin is null ? world : default;
                // Weights are divided by their sum: 0.4 and 0.59 make 0.99, so the first counts as
                // about 0.404 and the shares add up to 1.
                for (var influence = 0; influence < 4 && node.Skin is not null; influence++)
                    matrix += palette[(int)joints![i][influence]] * (weights![i][influence] / Vector4.Sum(weights[i]));
                // The engine's x axis points the other way from glTF's, so the expected vertex is
                // mirrored before it is compared.
                yield return Vector3.Transform(positions[i], matrix) * new Vector3(-1, 1, 1);
            }
        }
    }

    /// <summary>A triangle on two sibling bones of one name, with weights that don't add up to 1.</summary>
    private ModelRoot WriteArm()
    {
        var model = ModelRoot.CreateModel();
        var root = (model.DefaultScene = model.UseScene(0)).CreateNode("Arm/Root");
        // With two bones of one name and a slash in the root's name, plain names can't single out
        // a node by path; LargestError gets its paths from ModelNodes instead.
        var (upper, lower, body) = (root.CreateNode("Bone"), root.CreateNode("Bone"), root.CreateNode("Body"));
        lower.LocalTransform = Matrix4x4.CreateRotationY(0.5f) * Matrix4x4.CreateTranslation(1, 2, 3);
        body.Mesh = model.CreateMesh("Arm");
        body.Skin = model.CreateSkin();
        // The order matters: joint 0 is the upper bone and joint 1 the lower, and JOINTS_0 refers
        // to them by these numbers.
        body.Skin.BindJoints(upper, lower);
        var primitive = body.Mesh.CreatePrimitive();
        AddAttribute<float>(primitive, "POSITION", DimensionType.VEC3, EncodingType.FLOAT, [0, 0, 0, 1, 2, 0, 0, 3, 1]);
        // Four indices per vertex: with the weights below, the first vertex follows the upper
        // bone, the second both and the third the lower one.
        AddAttribute<byte>(primitive, "JOINTS_0", DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, [0, 0, 0, 0, 0, 1, 0, 0, 1, 0, 0, 0]);
        AddAttribute<float>(primitive, "WEIGHTS_0", DimensionType.VEC4, EncodingType.FLOAT, [1, 0, 0, 0, 0.4f, 0.59f, 0, 0, 1, 0, 0, 0]);
        primitive.Material = CreateMaterial(model);

        // A negated quaternion is the same rotation, so interpolation towards the last key has to
        // cope with the change of sign.
        var turns = new Dictionary<float, Quaternion> { [0f] = Quaternion.Identity, [0.5f] = Rotations.Euler(70, 40, 0), [2f] = -Rotations.Euler(0, 90, 60) };
        // These keys begin later and end earlier than the turns, so a clip is also sampled where
        // this channel has no key before or after the time.
        var moves = new Dictionary<float, Vector3> { [0.3f] = Vector3.One, [1.5f] = new(3, 1, 2) };
        foreach (var (name, isLinear) in new[] { ("Step", false), ("Linear", true) })
        {
            var animation = model.CreateAnimation(name);
            animation.CreateRotationChannel(lower, turns, isLinear);
            animation.CreateTranslationChannel(root, moves, isLinear);
            animation.CreateScaleChannel(upper, moves, isLinear);
        }

        // The library doesn't scale tangents by the time between keys, as glTF prescribes, so these keys are a second apart.
        var cubic = model.CreateAnimation("Cubic");
        var tangent = new Quaternion(0.1f, 0.2f, -0.3f, 0f);
        // Index replaces the key times with 0, 1 and 2 seconds. Each tuple holds the incoming
        // tangent, the value and the outgoing tangent.
        cubic.CreateRotationChannel(lower, turns.Values.Index().ToDictionary(key => (float)key.Index, key => (tangent, key.Item, -tangent)));
        cubic.CreateTranslationChannel(upper, moves.Values.Index().ToDictionary(key => (float)key.Index, key => (Vector3.UnitX, key.Item, new Vector3(2, -1, 0))));
        Write("pack.json", """{ "bundles": { "models": "models" } }""");
        // Validation is skipped, so that weights that don't add up to 1 can be written.
        Write("models/arm.glb", [.. model.WriteGLB(new WriteSettings { Validation = SharpGLTF.Validation.ValidationMode.Skip })]);
        return model;
    }

    private static SharpGLTF.Schema2.Material CreateMaterial(ModelRoot model)
    {
        var material = model.CreateMaterial("skin");
        // Has to come first, since it gives the material the BaseColor channel that is looked up
        // below.
        material.InitializePBRMetallicRoughness();
        material.Alpha = AlphaMode.MASK;
        var baseColor = material.FindChannel("BaseColor")!.Value;
        baseColor.Color = new Vector4(1f, 0.2f, 0f, 1f);
        // Four texels of four bytes make the 16; the test checks the width of 2 after packing.
        baseColor.SetTexture(0, model.UseImage(ImageFile.EncodePng(new ImageData(2, 2, new byte[16]))));
        return material;
    }

    /// <summary>
    /// Stores the values as raw bytes in a buffer view of their own. The count is fixed at 3
    /// vertices, so the array must hold three times the components of the dimension, and T must
    /// have the size of the encoding.
    /// </summary>
    private static void AddAttribute<T>(MeshPrimitive primitive, string name, DimensionType dimensions, EncodingType encoding, T[] values) where T : unmanaged
    {
        var model = primitive.LogicalParent.LogicalParent;
        var accessor = model.CreateAccessor();
        var view = model.UseBufferView(System.Runtime.InteropServices.MemoryMarshal.AsBytes<T>(values).ToArray(), target: BufferMode.ARRAY_BUFFER);
        accessor.SetVertexData(view, 0, 3, new SharpGLTF.Memory.AttributeFormat(dimensions, encoding, false));
        primitive.SetVertexAccessor(name, accessor);
    }
}
