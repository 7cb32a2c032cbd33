using System.Numerics;

namespace Brennik;

/// <summary>Builds a disc around a graphic's pivot, or a sector of it that runs anticlockwise from nine o'clock.</summary>
internal static class PieMesh
{
    /// <summary>More than a screen can show, so that a script may ask for as many as there can be.</summary>
    private const int MaxSegments = 10_000;

    /// <summary>The UV rectangle is mapped as if it covered the graphic's rectangle centred on the pivot.</summary>
    public static void Build(UiMeshBuilder mesh, Graphic graphic, int segmentCount, int fillPercent, Rect uvRect)
    {
        var rect = graphic.RectTransform.Rect;
        if (rect.Width == 0f || rect.Height == 0f)
            return;
        var step = segmentCount > 0 ? fillPercent / 100f * MathF.Tau / segmentCount : 0f;
        var center = new UiVertex { Color = Color32.From(graphic.Color), Uv0 = new Vector4(uvRect.Center, 0f, 0f) };
        var previous = center;
        for (var i = 0; i <= Math.Min(segmentCount, MaxSegments); i++)
        {
            var (sin, cos) = MathF.SinCos(step * i);
            var point = new Vector2(cos, sin) * rect.X;
            var next = center with { Position = new Vector3(point, 0f), Uv0 = center.Uv0 + new Vector4(point / rect.Size * uvRect.Size, 0f, 0f) };
            mesh.AddQuad([previous, next, center, center]);
            previous = next;
        }
    }
}
