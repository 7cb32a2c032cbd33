/*
 * Builds a crowd from one prototype and times two frames: first with the renderers off, which
 * leaves the animation work, then with the same crowd skinned and drawn through the render
 * pipeline. CreateLayer makes the clips and CreateCharacter the skeleton and mesh; they meet only
 * through bone paths, so PathOf and the parenting in CreateCharacter must describe the same tree.
 * The camera, the light and the pipeline are added only after the first measurement, as they would
 * otherwise count towards it.
 */
using System.Numerics;
using SrpEngine;

namespace Benchmarks;

/// <summary>What it costs to pose, skin and submit 200 characters of 60 bones and 4,000 vertices, each blending two clips.</summary>
internal sealed class AnimatedCrowd : Benchmark
{
    private const int Characters = 200;
    private const int BoneCount = 60;
    private const int BonesPerLimb = 6;
    private const int VertexCount = 4000;
    private const int KeysPerClip = 31;

    /// <summary>
    /// The fixed seed makes the data the same in each run. Noise, RandomWeights and the speeds draw
    /// from this one sequence, so reordering the calls changes the crowd.
    /// </summary>
    private readonly Random random = new(1);

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        Time.Clock = new FixedStepClock(1.0 / 60.0);
        var controller = DataAsset.Create<AnimatorController>();
        controller.Layers = [CreateLayer(1f), CreateLayer(0.5f)];
        var prototype = CreateCharacter(controller);
        var renderers = new List<SkinnedMeshRenderer>();
        for (var i = 0; i < Characters; i++)
        {
            var character = i == 0 ? prototype : EngineObject.Instantiate(prototype);
            // Lays out 20 columns and 10 rows at depth 30: character 45 stands at x = 5 - 10 = -5
            // and y = 2 - 5 = -3.
            character.Transform.Position = new Vector3(i % 20 - 10, i / 20 - 5, 30);
            character.GetComponent<Animator>()!.Speed = 0.5f + random.NextSingle();
            renderers.Add(character.GetComponent<SkinnedMeshRenderer>()!);
        }

        // A frame with nothing to draw, in which the poses are still sampled, blended and written to the transforms.
        renderers.ForEach(static renderer => renderer.Enabled = false);
        Timing.ReportFrame("200 characters of 60 bones, two clips: poses", 0.6);
        renderers.ForEach(static renderer => renderer.Enabled = true);
        new GameObject("camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        new GameObject("sun").AddComponent<Light>().Type = LightType.Directional;
        GraphicsSettings.PipelineAsset = DataAsset.Create<QelRenderPipelineAsset>();
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        Timing.ReportFrame("the same skinned and drawn, whole frame", 2.5);
        if (!renderers.TrueForAll(static renderer => renderer.IsVisible))
            throw new InvalidOperationException("Some characters were culled, so the figure is too low.");
    }

    /// <summary>
    /// Recurses towards the root of the limb, whose number is a multiple of 6: bone 8 gives 6/7/8.
    /// </summary>
    private static string PathOf(int bone) => bone % BonesPerLimb == 0 ? $"{bone}" : $"{PathOf(bone - 1)}/{bone}";

    private GameObject CreateCharacter(AnimatorController controller)
    {
        var character = new GameObject("character");
        var bones = new Transform[BoneCount];
        for (var i = 0; i < BoneCount; i++)
        {
            bones[i] = new GameObject($"{i}").Transform;
            // Ascending order matters, since bone i - 1 must exist before it can be a parent. The
            // result is 10 chains of 6 bones below the character.
            bones[i].Parent = i % BonesPerLimb == 0 ? character.Transform : bones[i - 1];
        }

        var renderer = character.AddComponent<SkinnedMeshRenderer>();
        renderer.Bones = bones;
        renderer.SharedMaterial = new Material(Shader.Find("Brennik/Lit"));
        renderer.SharedMesh = new Mesh
        {
            Vertices = [.. Enumerable.Range(0, VertexCount).Select(_ => new Vector3(Noise(3, 0.2f)))],
            Triangles = [.. Enumerable.Range(0, VertexCount * 6).Select(_ => random.Next(VertexCount))],
            BoneWeights = [.. Enumerable.Range(0, VertexCount).Select(_ => RandomWeights())],
            BindPoses = [.. Enumerable.Repeat(Matrix4.Identity, BoneCount)],
        };
        character.AddComponent<Animator>().Controller = controller;
        return character;
    }

    /// <summary>
    /// The two halves sum to 1, so a vertex follows the mean of two bones; both draws may give the
    /// same bone.
    /// </summary>
    private BoneWeight RandomWeights() => new() { Bone0 = random.Next(BoneCount), Bone1 = random.Next(BoneCount), Weights = new Vector4(0.5f, 0.5f, 0f, 0f) };

    /// <summary>A layer that loops a clip of 30 keys a second, in which every bone moves and rotates.</summary>
    private AnimatorLayer CreateLayer(float weight)
    {
        // Divides by 30, not 31, so that the keys run from 0 to exactly 1 second: key 15 is at
        // 0.5.
        float[] times = [.. Enumerable.Range(0, KeysPerClip).Select(static key => key / (KeysPerClip - 1f))];
        var clip = DataAsset.Create<AnimationClip>();
        clip.Tracks =
        [
            .. Enumerable.Range(0, BoneCount).SelectMany(bone => new ClipTrack[]
            {
                new() { Path = PathOf(bone), Property = TransformProperty.Position, Times = times, Values = Noise(KeysPerClip * 3, 0.1f) },
                new() { Path = PathOf(bone), Property = TransformProperty.Rotation, Times = times, Values = Noise(KeysPerClip * 3, 8f) },
                new() { Path = PathOf(bone), Property = TransformProperty.Scale, Times = [0f], Values = [1f, 1f, 1f] },
            }),
        ];
        return new AnimatorLayer { Weight = weight, States = [new AnimatorState { Name = "loop", Clip = clip, Loop = true }] };
    }

    private float[] Noise(int count, float amplitude) => [.. Enumerable.Range(0, count).Select(_ => random.NextSingle() * amplitude)];
}
