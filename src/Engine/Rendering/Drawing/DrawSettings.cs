using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

/// <summary>Which passes of the visible renderers are drawn, and in which order.</summary>
public struct DrawSettings
{
    private const int MaxTags = 16;

    private TagList tags;

    public DrawSettings(string tag, Camera camera, SortFlags sorting)
        : this(PassTag.Id(tag), camera, sorting)
    {
    }

    public DrawSettings(int tag, Camera camera, SortFlags sorting)
    {
        AddTag(tag);
        Sorting = sorting;
        Origin = camera.ViewPosition;
        Forward = camera.ViewForward;
        IsOrthographic = camera.HasParallelRays;
        PixelsPerRadian = 0.5f * camera.PixelRect.Height * camera.Projection[1, 1];
        ReplacementShader = camera.ReplacementShader;
        ReplacementTag = camera.ReplacementTag;
    }

    public SortFlags Sorting { get; set; }

    /// <summary>Where distances are measured from.</summary>
    public Vector3 Origin { get; set; }

    /// <summary>The direction along which an orthographic view measures distances.</summary>
    public Vector3 Forward { get; set; }

    public bool IsOrthographic { get; set; }

    /// <summary>
    /// Set in the depth pre-pass before a colour pass with <see cref="DepthOverride.EqualAfter"/>. It leaves out opaque objects with so
    /// many triangles for their size that transforming them once more would cost more than they hide.
    /// </summary>
    public bool IsDepthPrePass { get; set; }

    /// <summary>The size on the screen of an object as wide as its distance from the camera.</summary>
    internal float PixelsPerRadian { get; }

    public ObjectData ObjectData { get; set; }

    /// <summary>Replaces the renderers' own materials, once for each sub-mesh whose shader has one of the tags.</summary>
    public Material? OverrideMaterial { get; set; }

    public int OverridePass { get; set; }

    /// <summary>The camera's replacement shader; see <see cref="Camera.SetReplacementShader"/>.</summary>
    internal Shader? ReplacementShader { get; }

    internal string? ReplacementTag { get; }

    /// <summary>The tags of the passes to draw, in order.</summary>
    public int TagCount { get; private set; }

    [UnscopedRef]
    internal readonly ReadOnlySpan<int> Tags => ((ReadOnlySpan<int>)tags)[..TagCount];

    public void AddTag(int tag)
    {
        if (TagCount == MaxTags)
        {
            Log.Warning($"No more than {MaxTags} pass tags can be drawn in one call.");
            return;
        }
        tags[TagCount++] = tag;
    }

    [System.Runtime.CompilerServices.InlineArray(MaxTags)]
    private struct TagList
    {
        private int first;
    }
}
