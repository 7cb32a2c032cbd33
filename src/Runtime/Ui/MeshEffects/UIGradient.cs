/*
 * Recolours the vertices a graphic already has and adds none, so the colours between them come
 * from interpolation across the triangles. For each vertex, Modify works out a position as
 * fractions of the gradient's span, and CalculateColor turns it into a colour and combines that
 * with the present one. The setters request a rebuild of the mesh, as no material is involved.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>A two-colour gradient across a graphic, or across each of its quads.</summary>
[ScriptType]
public sealed class UIGradient : TriangleStreamEffect
{
    [Saved] private GradientModeEnum gradientMode = GradientModeEnum.Local;
    [Saved] private GradientDirectionEnum gradientDirection;
    /// <summary>
    /// This is the enum nested in this class, which hides the ColorModeEnum that the effect
    /// materials use.
    /// </summary>
    [Saved] private ColorModeEnum colorMode;
    [Saved] private Color vertex1 = Color.White;
    [Saved] private Color vertex2 = Color.Black;
    [Saved] private bool useGraphicAlpha = true;

    /// <summary>What the gradient spans: the rectangle, each quad, or the bounds of the mesh.</summary>
    [ScriptType("UIGradient.GradientModeEnum")]
    public enum GradientModeEnum { GlobalFullRect = 0, Local = 1, GlobalTextArea = 2 }

    /// <summary>The axis along which the colour changes.</summary>
    [ScriptType("UIGradient.GradientDirectionEnum")]
    public enum GradientDirectionEnum { Vertical = 0, Horizontal = 1 }

    /// <summary>How the gradient is combined with the graphic's colour.</summary>
    [ScriptType("UIGradient.ColorModeEnum")]
    public enum ColorModeEnum { Override = 0, Additive = 1, Multiply = 2 }

    [ScriptMember] public GradientModeEnum GradientMode { get => gradientMode; set => SetAndRebuild(ref gradientMode, value); }

    [ScriptMember] public GradientDirectionEnum GradientDirection { get => gradientDirection; set => SetAndRebuild(ref gradientDirection, value); }

    [ScriptMember] public ColorModeEnum ColorMode { get => colorMode; set => SetAndRebuild(ref colorMode, value); }

    /// <summary>The colour at the top or left.</summary>
    [ScriptMember] public Color Color1 { get => vertex1; set => SetAndRebuild(ref vertex1, value); }

    [ScriptMember] public Color Color2 { get => vertex2; set => SetAndRebuild(ref vertex2, value); }

    [ScriptMember] public bool UseGraphicAlpha { get => useGraphicAlpha; set => SetAndRebuild(ref useGraphicAlpha, value); }

    protected override List<UiVertex> Modify(List<UiVertex> verts)
    {
        var isGlobal = gradientMode is GradientModeEnum.GlobalFullRect or GradientModeEnum.GlobalTextArea;
        // The bounds of the mesh include layers that earlier effects have added to it.
        var bounds = EffectBounds.Of(this, verts, gradientMode == GradientModeEnum.GlobalFullRect);
        // Text streams start at the upper left corner and the others at the lower left. With the
        // wrong table, the first vertex would get the colour of the opposite end of a vertical
        // gradient.
        var quadCorners = Graphic is Text ? QuadCorners.OfText : QuadCorners.OfImage;
        var stream = CollectionsMarshal.AsSpan(verts);
        for (var i = 0; i < stream.Length; i++)
        {
            // For a single quad only the place in the stream counts: vertex 8 is 8 % 6 = 2, which
            // is (1, 0) in a text and (1, 1) in an image.
            var position = isGlobal ? EffectBounds.Normalize(bounds, stream[i].Position) : quadCorners[i % VerticesPerQuad];
            stream[i].Color = CalculateColor(stream[i].Color, position);
        }
        return verts;
    }

    private Color32 CalculateColor(Color32 initial, Vector2 position)
    {
        // Y grows upwards, so it is inverted to put the first colour at the top: y = 1 gives 0,
        // which is vertex1.
        var gradient = Color.Lerp(vertex1, vertex2, gradientDirection == GradientDirectionEnum.Vertical ? 1f - position.Y : position.X);
        // Combines colours before converting to bytes. A mode other than Additive and Multiply
        // replaces the graphic's colour.
        var result = Color32.From(colorMode switch
        {
            ColorModeEnum.Additive => initial.ToColor() + gradient,
            ColorModeEnum.Multiply => initial.ToColor() * gradient,
            _ => gradient,
        });
        // Scales the alpha by the graphic's: in Override mode, 200 over a graphic at 128 gives 200
        // * 128 / 255 = 100, rounded down. The product is computed as an int, so it can't overflow
        // a byte before the division.
        return useGraphicAlpha ? result with { A = (byte)(result.A * initial.A / byte.MaxValue) } : result;
    }
}
