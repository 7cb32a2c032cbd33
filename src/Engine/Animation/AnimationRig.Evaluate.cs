using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

// Sampling, blending and writing a pose. This runs on worker threads and allocates nothing.
internal sealed partial class AnimationRig
{
    /// <summary>Scratch space that stays in the worker's cache from one rig to the next.</summary>
    [ThreadStatic]
    private static ChannelBlend[]? scratch;

    private readonly List<Transform> moved = [];
    private Vector4[] restValues = [];
    private bool[] isDriven = [];

    public void Evaluate()
    {
        if (scratch is null || scratch.Length < isDriven.Length)
            scratch = new ChannelBlend[isDriven.Length];
        var blends = scratch.AsSpan(0, isDriven.Length);
        blends.Clear();
        var all = CollectionsMarshal.AsSpan(samples);
        for (var i = 0; i < all.Length; i++)
        {
            Accumulate(all[i], blends);
            if (i + 1 == all.Length || all[i + 1].Layer != all[i].Layer)
                ResolveLayer(blends);
        }

        for (var bone = 0; bone < bones.Count; bone++)
            Write(bones[bone], bone * ChannelsPerBone, blends);
    }

    /// <summary>Tells renderers, colliders and the like that <see cref="Evaluate"/> has moved them. Main thread only.</summary>
    public void NotifyMoved()
    {
        foreach (var transform in moved)
            transform.NotifyMoveListeners();
        moved.Clear();
    }

    private static void Accumulate(in Sample sample, Span<ChannelBlend> blends)
    {
        var curves = sample.Curves;
        var channels = sample.Channels;
        float[]? times = null;
        KeySpan keys = default;
        for (var i = 0; i < curves.Length; i++)
        {
            if (channels[i] == Unbound)
                continue;
            ref readonly var curve = ref curves[i];

            // Curves with the same key times are adjacent and share the array, and so one search.
            if (!ReferenceEquals(curve.Times, times))
            {
                times = curve.Times;
                keys = KeySpan.Find(times, sample.Time);
            }

            blends[channels[i]].Add(curve.Evaluate(keys), sample.Weight, curve.Property == TransformProperty.Rotation);
        }
    }

    private void ResolveLayer(Span<ChannelBlend> blends)
    {
        for (var channel = 0; channel < blends.Length; channel++)
        {
            ref var blend = ref blends[channel];
            if (blend.Weight <= 0f)
                continue;
            var property = (TransformProperty)(channel % ChannelsPerBone);
            if (!isDriven[channel])
            {
                restValues[channel] = Read(bones[channel / ChannelsPerBone], property) - AnchorOf(channel);
                isDriven[channel] = true;
            }

            if (blend.Weight < 1f)
                blend.Add(blend.HasValue ? blend.Value : restValues[channel] + AnchorOf(channel), 1f - blend.Weight, property == TransformProperty.Rotation);
            blend.Value = blend.Sum / (property == TransformProperty.Rotation ? blend.Sum.Length() : blend.Weight);
            blend.HasValue = true;
            blend.Sum = default;
            blend.Weight = 0f;
        }
    }

    private void Write(Transform bone, int first, Span<ChannelBlend> blends)
    {
        var (position, rotation, scale) = (first, first + 1, first + 2);
        if (!isDriven[position] && !isDriven[rotation] && !isDriven[scale])
            return;
        var movesPosition = isDriven[position];
        var newPosition = movesPosition ? Take(position, blends).AsVector3() : bone.LocalPosition;
        var newRotation = isDriven[rotation] ? Take(rotation, blends).AsQuaternion() : bone.LocalRotation;
        var newScale = isDriven[scale] ? Take(scale, blends).AsVector3() : bone.LocalScale;
        if (AllowsJobs)
        {
            bone.SetLocalFromJob(newPosition, newRotation, newScale, moved);
            return;
        }

        if (movesPosition)
            bone.LocalPosition = newPosition;
        bone.LocalRotation = newRotation;
        bone.LocalScale = newScale;
    }

    /// <summary>The blended value of a channel or, once no clip drives it any more, its rest value for one last write.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private Vector4 Take(int channel, Span<ChannelBlend> blends)
    {
        if (blends[channel].HasValue)
            return blends[channel].Value;
        isDriven[channel] = false;
        return restValues[channel] + AnchorOf(channel);
    }

    /// <summary>
    /// What the rest position of a rectangle is relative to, since its parent's size may change meanwhile, as it does in a pool. Zero for
    /// everything else.
    /// </summary>
    private Vector4 AnchorOf(int channel)
    {
        if (AllowsJobs || (TransformProperty)(channel % ChannelsPerBone) != TransformProperty.Position || bones[channel / ChannelsPerBone] is not RectTransform bone)
            return default;
        var position = bone.LocalPosition;
        return new Vector4(position.X - bone.AnchoredPosition.X, position.Y - bone.AnchoredPosition.Y, 0f, 0f);
    }

    private static Vector4 Read(Transform bone, TransformProperty property) => property switch
    {
        TransformProperty.Position => new Vector4(bone.LocalPosition, 0f),
        TransformProperty.Rotation => bone.LocalRotation.AsVector4(),
        _ => new Vector4(bone.LocalScale, 0f),
    };

    private struct ChannelBlend
    {
        /// <summary>The weighted sum of the current layer.</summary>
        public Vector4 Sum;

        /// <summary>The result of the layers below.</summary>
        public Vector4 Value;
        public float Weight;
        public bool HasValue;

        /// <summary>Rotations are blended by normalized lerp, each in the hemisphere of the sum so far.</summary>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public void Add(Vector4 value, float weight, bool isRotation)
        {
            Sum += value * (isRotation && Vector4.Dot(Sum, value) < 0f ? -weight : weight);
            Weight += weight;
        }
    }
}
