/*
 * Splits the overlay between material and mesh. Refresh writes texture, colour mode and speed into
 * the key of the object's UIMaterialEffect, while Modify writes the overlay's coordinates into
 * each vertex's second UV set. The texture mode affects only those coordinates, so its setter
 * rebuilds the mesh and the other setters refresh the material.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>Lays a second texture, which may scroll, over the graphic on its object.</summary>
public sealed class UIOverlayTexture : TriangleStreamEffect
{
    [Saved] private Texture2D? overlayTexture;
    [Saved] private ColorModeEnum colorMode;
    [Saved] private TextureModeEnum textureMode;
    [Saved] private float speed;

    private UIMaterialEffect? materialEffect;

    /// <summary>What the overlay is stretched over: each quad, the bounds of all quads, or the graphic's rectangle.</summary>
    public enum TextureModeEnum { Local = 0, GlobalTextArea = 1, GlobalFullRect = 2 }

    public Texture2D? OverlayTexture { get => overlayTexture; set => SetAndRefresh(ref overlayTexture, value); }

    public ColorModeEnum ColorMode { get => colorMode; set => SetAndRefresh(ref colorMode, value); }

    /// <summary>Texture repeats per second.</summary>
    public float Speed { get => speed; set => SetAndRefresh(ref speed, value); }

    public TextureModeEnum TextureMode { get => textureMode; set => SetAndRebuild(ref textureMode, value); }

    protected override void OnEnable()
    {
        base.OnEnable();
        Refresh();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // Clearing the texture is enough, as the key's mode and speed do nothing without it. The
        // null check avoids adding a UIMaterialEffect just to switch it off.
        if (materialEffect != null)
            materialEffect.Apply(materialEffect.MaterialKey with { OverlayTexture = null });
    }

    protected override List<UiVertex> Modify(List<UiVertex> verts)
    {
        var stream = CollectionsMarshal.AsSpan(verts);
        if (textureMode is not (TextureModeEnum.GlobalTextArea or TextureModeEnum.GlobalFullRect))
        {
            // The corner follows from the place in the stream, which must consist of whole quads:
            // vertex 7 is 7 % 6 = 1, the corner (1, 1).
            for (var i = 0; i < stream.Length; i++)
                stream[i].Uv1 = new Vector4(QuadCorners.OfText[i % VerticesPerQuad], 0f, 0f);
            return verts;
        }
        // With bounds from x = -50 and 200 wide, a vertex at x = 0 gets 0.25. One that sticks out
        // of the graphic's rectangle gets a value below 0 or above 1.
        var bounds = EffectBounds.Of(this, verts, textureMode == TextureModeEnum.GlobalFullRect);
        foreach (ref var vertex in stream)
            vertex.Uv1 = new Vector4(EffectBounds.Normalize(bounds, vertex.Position), 0f, 0f);
        return verts;
    }

    private void SetAndRefresh<T>(ref T field, T value)
    {
        if (EffectProperty.Set(ref field, value))
            Refresh();
    }

    private void Refresh()
    {
        // Adds the UIMaterialEffect if it is missing. Copying its current key keeps what grey,
        // blur and bevel have written there.
        var effect = UIMaterialEffect.Of(this, ref materialEffect);
        effect.Apply(effect.MaterialKey with { OverlayTexture = overlayTexture, OverlayColorMode = colorMode, OverlaySpeed = speed });
    }
}
