namespace Brennik;

/// <summary>The frame of a radar chart: the outer ring, spokes and grid rings.</summary>
public sealed class RadarChartLine : RadarChart
{
    /// <summary>As a fraction of the rectangle's size.</summary>
    [Saved] internal float lineWidth = 0.02f;

    [Saved] internal bool drawMajorGrid = true;
    [Saved] internal float majorGridInterval = 0.2f;

    /// <summary>Slanted lines that are thinner than a pixel would be dashed.</summary>
    private float ShownWidth
    {
        get
        {
            var size = RectTransform.Rect.Size;
            var pixels = MathF.Min(size.X, size.Y) * (Canvas is { RootCanvas.Mode: not CanvasMode.World } canvas ? canvas.ScaleFactor : 0f);
            return lineWidth > 0f && pixels > 0f ? MathF.Max(lineWidth, 1f / pixels) : lineWidth;
        }
    }

    /// <summary>Adds the ring at a volume.</summary>
    public void DrawFrame(UiMeshBuilder builder, float vol)
    {
        var first = builder.VertexCount;
        // The corners are mitred, so the ring is wider along the spokes.
        var halfWidth = ShownWidth * 0.5f / MathF.Cos(MathF.PI / verticesCount);
        for (var i = 0; i < verticesCount; i++)
        {
            AddVertex(builder, Spoke(i) * (vol * Radius - halfWidth));
            AddVertex(builder, Spoke(i) * (vol * Radius + halfWidth));
            var (inner, nextInner) = (first + 2 * i, first + 2 * ((i + 1) % verticesCount));
            builder.AddTriangle(inner, inner + 1, nextInner);
            builder.AddTriangle(nextInner, inner + 1, nextInner + 1);
        }
    }

    /// <summary>Adds all spokes, from the centre to a volume.</summary>
    public void DrawAxis(UiMeshBuilder builder, float vol)
    {
        var halfAngle = ShownWidth / vol;
        for (var i = 0; i < verticesCount; i++)
        {
            var first = builder.VertexCount;
            var (right, left) = (Spoke(i, -halfAngle) * (vol * Radius), Spoke(i, halfAngle) * (vol * Radius));
            AddVertex(builder, (right - left) * 0.5f);
            AddVertex(builder, (left - right) * 0.5f);
            AddVertex(builder, right);
            AddVertex(builder, left);
            builder.AddTriangle(first, first + 3, first + 2);
            builder.AddTriangle(first, first + 1, first + 3);
        }
    }

    protected override void PopulateMesh(UiMeshBuilder mesh)
    {
        if (maxVolume == 0f)
            return;
        DrawFrame(mesh, maxVolume);
        DrawAxis(mesh, maxVolume);
        if (!drawMajorGrid || majorGridInterval <= 0f || majorGridInterval >= maxVolume)
            return;
        for (var ring = 1; ring <= Maths.ToInt(maxVolume / majorGridInterval); ring++)
            DrawFrame(mesh, majorGridInterval * ring);
    }
}
