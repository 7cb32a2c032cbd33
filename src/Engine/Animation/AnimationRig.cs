namespace Engine;

/// <summary>
/// The transforms that one player animates, and the clips to blend into them this frame. Each transform has three channels:
/// position, rotation and scale. A channel is written only while a clip drives it; afterwards it returns to its earlier value.
/// </summary>
internal sealed partial class AnimationRig(GameObject root)
{
    private const int ChannelsPerBone = 3;
    private const int Unbound = -1;

    private readonly List<Transform> bones = [];
    private readonly Dictionary<string, int> boneIndices = [];
    private readonly Dictionary<(AnimationClip Clip, string[]? Mask), int[]> bindings = [];
    private readonly List<Sample> samples = [];
    private int layer;

    /// <summary>Whether <see cref="Evaluate"/> may run on a worker thread.</summary>
    public bool AllowsJobs { get; private set; } = true;

    public void Clear()
    {
        samples.Clear();
        layer = 0;
    }

    /// <summary>Ends a layer. Clips within one are mixed by weight; what their weights leave to 1 comes from the layers below.</summary>
    public void EndLayer() => layer++;

    /// <param name="clip">The clip to sample.</param>
    /// <param name="time">Seconds into the clip.</param>
    /// <param name="weight">Its weight within the layer.</param>
    /// <param name="mask">Names of the bones that, with their descendants, the clip may move; null for all.</param>
    public void Add(AnimationClip clip, float time, float weight, string[]? mask = null)
    {
        if (weight <= 0f)
            return;
        if (!bindings.TryGetValue((clip, mask), out var channels))
            bindings[(clip, mask)] = channels = Bind(clip, mask);
        samples.Add(new Sample(clip.Curves, channels, time, weight, layer));
    }

    /// <summary>Evaluates the pose on the main thread.</summary>
    public void Apply()
    {
        Evaluate();
        NotifyMoved();
    }

    /// <summary>Puts all driven channels back to the values they had before they were animated.</summary>
    public void Release()
    {
        Clear();
        Apply();
    }

    /// <summary>Maps each curve of a clip to a channel.</summary>
    private int[] Bind(AnimationClip clip, string[]? mask)
    {
        var curves = clip.Curves;
        var channels = new int[curves.Length];
        var missing = new List<string>();
        if (mask is not null && !bindings.Keys.Any(bound => bound.Mask == mask))
            ReportUnknownBones(mask, curves);
        for (var i = 0; i < curves.Length; i++)
        {
            var path = curves[i].Path;
            var bone = mask is null || path.Split('/').Any(mask.Contains) ? FindBone(path, missing) : Unbound;
            channels[i] = bone == Unbound ? Unbound : bone * ChannelsPerBone + (int)curves[i].Property;
        }

        if (missing.Count > 0)
        {
            var others = missing.Count > 1 ? $" and {missing.Count - 1} more" : "";
            Log.Warning($"The clip '{clip.Name}' animates '{missing[0]}'{others}, which '{root.Name}' doesn't have.", root);
        }

        Array.Resize(ref restValues, bones.Count * ChannelsPerBone);
        Array.Resize(ref isDriven, bones.Count * ChannelsPerBone);
        return channels;
    }

    /// <summary>A mask that hits nothing switches its layer off.</summary>
    private void ReportUnknownBones(string[] mask, TransformCurve[] curves)
    {
        var bones = root.GetComponentsInChildren<Transform>(includeInactive: true);
        foreach (var name in mask)
        {
            if (!curves.Any(curve => curve.Path.Split('/').Contains(name)) && !bones.Any(bone => bone != root.Transform && bone.Name == name))
                Log.Warning($"A layer's mask names '{name}', which '{root.Name}' doesn't have.", root);
        }
    }

    /// <summary>A path is looked up once, so a missing bone is reported for the first clip only.</summary>
    private int FindBone(string path, List<string> missing)
    {
        if (boneIndices.TryGetValue(path, out var index))
            return index;
        var bone = path.Length == 0 ? root.Transform : root.Transform.Find(path);
        if (bone == null)
        {
            missing.Add(path);
            return boneIndices[path] = Unbound;
        }

        AllowsJobs &= bone.AllowsJobs;
        bones.Add(bone);
        return boneIndices[path] = bones.Count - 1;
    }

    private readonly record struct Sample(TransformCurve[] Curves, int[] Channels, float Time, float Weight, int Layer);
}
