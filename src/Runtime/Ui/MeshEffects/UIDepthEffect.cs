/*
 * Builds the layers in a pooled list and then inserts them in front of the stream, so that they
 * are drawn before the text and lie behind it. Each round of Modify has ApplyShadowZeroAlloc turn
 * the last block into a layer and append an unchanged copy, from which the next round starts.
 * Narrow then shrinks the finished layer.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>Extrudes a text with four layers that step away along a direction and may narrow in perspective.</summary>
public sealed class UIDepthEffect : LayerEffect
{
    private const int LayerCount = 4;

    [Saved] private Color effectColor = Color.Black;
    [Saved] private Vector2 directionAndDepth = new(-1f, 1f);
    [Saved] private Vector2 depthPerspectiveStrength;
    [Saved] private bool onlyInitialCharactersGenerateDepth = true;

    public Color EffectColor { get => effectColor; set => SetAndRebuild(ref effectColor, value); }

    /// <summary>The offset of the deepest layer.</summary>
    public Vector2 DirectionAndDepth { get => directionAndDepth; set => SetAndRebuild(ref directionAndDepth, value); }

    /// <summary>How much narrower and lower the deepest layer is than the text.</summary>
    public Vector2 DepthPerspectiveStrength { get => depthPerspectiveStrength; set => SetAndRebuild(ref depthPerspectiveStrength, value); }

    /// <summary>Extrudes only the glyphs themselves, not the layers that earlier effects have added.</summary>
    public bool OnlyInitialCharactersGenerateDepth
    {
        get => onlyInitialCharactersGenerateDepth;
        set => SetAndRebuild(ref onlyInitialCharactersGenerateDepth, value);
    }

    protected override List<UiVertex>? Modify(List<UiVertex> verts)
    {
        // Ten visible characters make 60 vertices. They are taken from the end of the stream,
        // since layers go in front of the glyphs; Math.Min guards against a generator that counts
        // more characters than the mesh holds.
        var count = onlyInitialCharactersGenerateDepth && Graphic is Text text
            ? Math.Min(text.Generator.VisibleCharacterCount * VerticesPerQuad, verts.Count)
            : verts.Count;
        if (count == 0)
            return null;
        // The block ranges below rely on this list being empty at first.
        var layers = ListPool<UiVertex>.Get();
        layers.AddRange(CollectionsMarshal.AsSpan(verts)[^count..]);
        // Measured before any layer moves, so that all four narrow about the centre of the
        // unshifted text.
        var bounds = UiVertex.BoundsOf(CollectionsMarshal.AsSpan(layers));
        for (var layer = 0; layer < LayerCount; layer++)
        {
            // Gives 0.25, 0.5, 0.75 and 1, so the last layer gets the full offset.
            var depth = (layer + 1f) / LayerCount;
            var offset = directionAndDepth * depth;
            ApplyShadowZeroAlloc(layers, Color32.From(effectColor), layer * count, (layer + 1) * count, offset.X, offset.Y);
            // The span is taken only after the call above, which appends to the list and may move
            // its storage.
            Narrow(CollectionsMarshal.AsSpan(layers).Slice(layer * count, count), bounds, depthPerspectiveStrength * depth);
        }
        // Leaves out the last block, an unchanged copy of vertices that the stream still has: with
        // a count of 60, 240 of 300 are inserted.
        verts.InsertRange(0, CollectionsMarshal.AsSpan(layers)[..^count]);
        ListPool<UiVertex>.Release(layers);
        return verts;
    }

    private static void Narrow(Span<UiVertex> layer, Rect bounds, Vector2 amount)
    {
        // An amount of 10 moves the right edge 5 to the left and the left edge 5 to the right,
        // leaving aside the layer's offset. An axis without extent stays put, because Normalize
        // returns a half there.
        foreach (ref var vertex in layer)
            vertex.Position -= new Vector3(amount * (EffectBounds.Normalize(bounds, vertex.Position) - new Vector2(0.5f)), 0f);
    }
}
