using System.Numerics;

namespace Brennik;

/// <summary>Describes one kind of footprint.</summary>
public sealed class Footprint : DataAsset
{
    /// <summary>Prints with the same material are drawn as one mesh.</summary>
    [Saved("material")]
    public Material? Material { get; set; }

    /// <summary>The texture coordinates of the front left corner; the others are front right, back left and back right.</summary>
    [Saved("uv1")]
    public Vector2 UV1 { get; set; } = new(0f, 0f);

    [Saved("uv2")]
    public Vector2 UV2 { get; set; } = new(1f, 0f);

    [Saved("uv3")]
    public Vector2 UV3 { get; set; } = new(0f, 1f);

    [Saved("uv4")]
    public Vector2 UV4 { get; set; } = new(1f, 1f);

    /// <summary>Width and length in metres.</summary>
    [Saved("size")]
    public Vector2 Size { get; set; } = new(0.15f, 0.5f);

    /// <summary>The seconds until a print is gone.</summary>
    [Saved("duration")]
    public float Duration { get; set; } = 5f;

    /// <summary>The seconds at the end of <see cref="Duration"/> in which it fades.</summary>
    [Saved("fadeout")]
    public float Fadeout { get; set; } = 1f;

    [Saved("groundOffset")]
    public float GroundOffset { get; set; } = 0.02f;
}
