using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>One renderer's matrix palette, which takes vertices from the bind pose to the renderer's own space, and its bounds.</summary>
internal sealed class SkinPose(SkinnedMeshData data)
{
    public const int RowsPerBone = 3;

    public SkinnedMeshData Data => data;

    /// <summary>The first three rows of each bone's matrix.</summary>
    public Vector4[] Palette { get; } = new Vector4[data.BoneBounds.Length * RowsPerBone];

    /// <summary>Counts the updates that changed the palette, so that a still pose isn't skinned again.</summary>
    public int Version { get; private set; }

    /// <summary>A box in the renderer's space that contains every skinned vertex.</summary>
    public Bounds Bounds { get; private set; }

    /// <param name="bones">The bones; null and missing entries act as the root bone.</param>
    /// <param name="root">The root bone, with its world matrix up to date.</param>
    /// <param name="worldToLocal">The inverse of the renderer's world matrix.</param>
    /// <param name="isInJob">Whether this is a worker thread.</param>
    /// <returns>False if a bone can only be read on the main thread.</returns>
    public bool TryUpdate(Transform?[] bones, Transform root, in Matrix4 worldToLocal, bool isInJob)
    {
        var (bindPoses, boxes) = (data.BindPoses, data.BoneBounds);
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        var hasChanged = false;
        for (var i = 0; i < boxes.Length; i++)
        {
            // Meshes of a character share a skeleton, and each uses few of its bones.
            if (boxes[i] is not { } box)
                continue;
            var matrix = Matrix4.Identity;
            if (i < bindPoses.Length)
            {
                var bone = i < bones.Length && bones[i] != null ? bones[i]! : root;
                if (isInJob && !bone.TryUpdateFromJob())
                {
                    Version++;
                    return false;
                }

                matrix = worldToLocal * (bone.LocalToWorld * bindPoses[i]);
            }

            hasChanged |= Store(matrix, Palette.AsSpan(i * RowsPerBone, RowsPerBone));
            var posed = matrix.TransformBounds(box);
            (min, max) = (Vector3.MinNative(min, posed.Min), Vector3.MaxNative(max, posed.Max));
        }

        Bounds = Bounds.FromMinMax(min, max);
        if (hasChanged)
            Version++;
        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool Store(in Matrix4 matrix, Span<Vector4> rows)
    {
        // Matrices are stored by columns, so the transpose lies in memory as rows.
        var transposed = matrix.Transpose();
        var newRows = MemoryMarshal.Cast<Matrix4, Vector4>(new ReadOnlySpan<Matrix4>(in transposed));
        var hasChanged = !(rows[0].Equals(newRows[0]) && rows[1].Equals(newRows[1]) && rows[2].Equals(newRows[2]));
        (rows[0], rows[1], rows[2]) = (newRows[0], newRows[1], newRows[2]);
        return hasChanged;
    }
}
