using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The per-view uniforms. The layout matches the block View in viewuniforms.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct ViewUniforms
{
    public Matrix4 View;
    public Matrix4 Projection;
    public Matrix4 ViewProjection;
    public Matrix4 InverseView;
    public Matrix4 InverseProjection;
    public Matrix4 InverseViewProjection;

    /// <summary>Near and far plane, then width and height of the target in pixels.</summary>
    public Vector4 Range;

    /// <summary>Game time, time since the scene was loaded, delta time, real time.</summary>
    public Vector4 Time;

    /// <summary>The view projection for positions relative to <see cref="Origin"/>.</summary>
    public Matrix4 OriginToClip;

    /// <summary>A point near the camera; zero near the world's origin.</summary>
    public Vector4 Origin;

    // Uniform buffer offsets must be multiples of 256 bytes.
    private readonly Vector4 padding;
}
