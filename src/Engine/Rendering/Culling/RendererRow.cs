using System.Numerics;

namespace Engine;

/// <summary>What drawing needs to know of a renderer; the defaults are those of a renderer.</summary>
internal struct RendererRow()
{
    public Renderer? Renderer;
    public SubMeshDraw[] Draws = [];
    public PropertySheet? Block;
    public ReflectionProbe? Probe;
    public Vector3 SortPoint;

    /// <summary>Sorting layer, then sorting order, packed into one sort key.</summary>
    public long Order;
    public int Sequence;
    public int Generation;
    public int Lightmap = -1;
    public long LastVisibleFrame = -1;
    public uint RenderingLayers = Engine.Renderer.DefaultRenderingLayers;
    public ShadowCasting Shadows = ShadowCasting.On;
    public bool UsesLightProbes = true;
    public bool UsesReflectionProbes = true;

    /// <summary>The transform has a negative determinant, which flips the winding order.</summary>
    public bool IsMirrored;
    public bool IsDirty;
}
