using System.Numerics;

namespace SrpEngine;

/// <summary>The jitter and matrices that the two passes of temporal anti-aliasing share.</summary>
public sealed class TAAData
{
    /// <summary>This frame's jitter in texture coordinates.</summary>
    public Vector2 sampleOffset;

    /// <summary>The jittered projection.</summary>
    public Matrix4 projOverride = Matrix4.Identity;

    /// <summary>The previous frame's unjittered projection.</summary>
    public Matrix4 porjPreview = Matrix4.Identity;

    /// <summary>The previous frame's world-to-camera matrix.</summary>
    public Matrix4 viewPreview = Matrix4.Identity;

    /// <summary>True while a camera renders with this jitter.</summary>
    internal bool IsJittering { get; set; }
}
