using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

/// <summary>The input of a culling pass; taken from a camera and adjusted as needed.</summary>
public struct CullingParameters
{
    private PlaneList planes;

    /// <summary>A bit for each layer that may be seen.</summary>
    public uint CullingMask { get; set; }

    public CullingOptions Options { get; set; }

    /// <summary>How far shadows reach, in metres.</summary>
    public float ShadowDistance { get; set; }

    /// <summary>Set for a reflection or a map, which must also see what is hidden only because the main view doesn't show it.</summary>
    public bool IsOtherView { get; set; }

    public bool IsOrthographic { get; set; }

    /// <summary>Position of the viewer.</summary>
    public Vector3 Origin { get; set; }

    public int PlaneCount { readonly get; set; }

    public readonly Plane GetPlane(int index) => planes[index];

    public void SetPlane(int index, Plane plane) => planes[index] = plane;

    /// <summary>Extracts the six frustum planes of a view-projection matrix.</summary>
    public void SetPlanes(in Matrix4 viewProjection)
    {
        PlaneCount = Frustum.PlaneCount;
        Frustum.ExtractPlanes(viewProjection, planes);
    }

    [UnscopedRef]
    internal readonly ReadOnlySpan<Plane> Planes => ((ReadOnlySpan<Plane>)planes)[..PlaneCount];

    [System.Runtime.CompilerServices.InlineArray(12)]
    private struct PlaneList
    {
        private Plane first;
    }
}
