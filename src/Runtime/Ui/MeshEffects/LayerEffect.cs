using System.Numerics;
using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>The base of mesh effects that put offset, recoloured layers behind a graphic.</summary>
public abstract class LayerEffect : TriangleStreamEffect
{
    [Saved] private bool useGraphicAlpha = true;

    /// <summary>Makes the layers as transparent as the graphic is.</summary>
    public bool UseGraphicAlpha { get => useGraphicAlpha; set => SetAndRebuild(ref useGraphicAlpha, value); }

    /// <summary>Turns the vertices from start to end into a layer, and appends them as they were.</summary>
    public void ApplyShadowZeroAlloc(List<UiVertex> verts, Color32 color, int start, int end, float x, float y)
    {
        // The effect shader leaves out overlay and bevel where the second UV set is zero.
        var hasMaterialEffect = GetComponent<UIMaterialEffect>() != null;
        for (var i = start; i < end; i++)
        {
            verts.Add(verts[i]);
            ref var vertex = ref CollectionsMarshal.AsSpan(verts)[i];
            vertex.Position += new Vector3(x, y, 0f);
            vertex.Color = useGraphicAlpha ? color with { A = (byte)(color.A * vertex.Color.A / byte.MaxValue) } : color;
            if (hasMaterialEffect)
                vertex.Uv1 = Vector4.Zero;
        }
    }
}
