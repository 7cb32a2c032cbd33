using System.Numerics;

namespace Engine;

// Mesh generation for the four image types.
public partial class Image
{
    /// <summary>Above this tile count the sprite is stretched instead, which bounds the mesh size.</summary>
    private const int MaxTiles = 16000;

    protected override void PopulateMesh(UiMeshBuilder mesh)
    {
        var sprite = ActiveSprite;
        var color = Color32.From(Color);
        if (sprite == null)
        {
            if (Type == ImageType.Filled)
                Fill(mesh, PixelAdjustedRect, new Vector4(0f, 0f, 1f, 1f), color);
            else
                base.PopulateMesh(mesh);
            return;
        }
        var isBordered = sprite.Border.LengthSquared() > 0f;
        switch (Type)
        {
            case ImageType.Sliced when isBordered:
            case ImageType.Tiled:
                Slice(mesh, sprite, color, isTiled: Type == ImageType.Tiled);
                break;
            case ImageType.Filled:
                Fill(mesh, AspectFittedRect(sprite), sprite.OuterUv, color);
                break;
            default:
                var rect = AspectFittedRect(sprite);
                var uv = sprite.OuterUv;
                mesh.AddRect(rect.Min, rect.Max, new Vector2(uv.X, uv.Y), new Vector2(uv.Z, uv.W), color);
                break;
        }
    }

    private Rect AspectFittedRect(Sprite sprite)
    {
        var rect = PixelAdjustedRect;
        var size = sprite.Rect.Size;
        if (!PreserveAspect || size.X <= 0f || size.Y <= 0f || rect.Width <= 0f || rect.Height <= 0f)
            return rect;
        var fitted = size * MathF.Min(rect.Width / size.X, rect.Height / size.Y);
        var min = rect.Min + (rect.Size - fitted) * RectTransform.Pivot;
        return Rect.FromMinMax(min, min + fitted);
    }

    /// <summary>Nine-slicing: the corners keep their size, the edges and the centre are stretched or tiled.</summary>
    private void Slice(UiMeshBuilder mesh, Sprite sprite, Color32 color, bool isTiled)
    {
        var rect = PixelAdjustedRect;
        var scale = ReferencePixelsPerUnit / sprite.PixelsPerUnit;
        var border = sprite.Border * scale;
        // Borders that don't fit shrink together.
        var scaleX = MathF.Min(1f, rect.Width / MathF.Max(border.X + border.Z, 0.001f));
        var scaleY = MathF.Min(1f, rect.Height / MathF.Max(border.Y + border.W, 0.001f));
        border *= new Vector4(scaleX, scaleY, scaleX, scaleY);

        var (outer, inner) = (sprite.OuterUv, sprite.InnerUv);
        ReadOnlySpan<float> x = [rect.X, rect.X + border.X, rect.Max.X - border.Z, rect.Max.X];
        ReadOnlySpan<float> y = [rect.Y, rect.Y + border.Y, rect.Max.Y - border.W, rect.Max.Y];
        ReadOnlySpan<float> u = [outer.X, inner.X, inner.Z, outer.Z];
        ReadOnlySpan<float> v = [outer.Y, inner.Y, inner.W, outer.W];
        var tile = (sprite.Rect.Size - new Vector2(sprite.Border.X + sprite.Border.Z, sprite.Border.Y + sprite.Border.W)) * scale;
        if (!isTiled || tile.X <= 0f || tile.Y <= 0f || rect.Width / tile.X * (rect.Height / tile.Y) > MaxTiles)
            tile = new Vector2(float.PositiveInfinity);
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                if (row == 1 && column == 1 && !FillCenter)
                    continue;
                AddTiles(mesh, color,
                    new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1]),
                    new Vector2(u[column], v[row]), new Vector2(u[column + 1], v[row + 1]),
                    new Vector2(column == 1 ? tile.X : float.PositiveInfinity, row == 1 ? tile.Y : float.PositiveInfinity));
            }
        }
    }

    private static void AddTiles(UiMeshBuilder mesh, Color32 color, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Vector2 tile)
    {
        for (var y = min.Y; y < max.Y; y += tile.Y)
        {
            for (var x = min.X; x < max.X; x += tile.X)
            {
                var from = new Vector2(x, y);
                var to = Vector2.Min(from + tile, max);
                // The last tile of a row or column is cropped, and so are its UVs.
                var fraction = new Vector2(
                    float.IsInfinity(tile.X) ? 1f : (to.X - x) / tile.X,
                    float.IsInfinity(tile.Y) ? 1f : (to.Y - y) / tile.Y);
                mesh.AddRect(from, to, uvMin, uvMin + (uvMax - uvMin) * fraction, color);
            }
        }
    }

    private void Fill(UiMeshBuilder mesh, Rect rect, Vector4 uv, Color32 color)
    {
        if (FillAmount <= 0f)
            return;
        var isFull = FillAmount >= 1f;
        if (isFull || FillMethod is FillMethod.Horizontal or FillMethod.Vertical)
        {
            var axis = FillMethod == FillMethod.Vertical ? 1 : 0;
            var (min, max) = (Vector2.Zero, Vector2.One);
            if (!isFull && FillOrigin == 1)
                min[axis] = 1f - FillAmount;
            else if (!isFull)
                max[axis] = FillAmount;
            var (uvMin, uvSize) = (new Vector2(uv.X, uv.Y), new Vector2(uv.Z - uv.X, uv.W - uv.Y));
            mesh.AddRect(rect.Min + rect.Size * min, rect.Min + rect.Size * max, uvMin + uvSize * min, uvMin + uvSize * max, color);
            return;
        }
        var fan = RadialFill.Of(FillMethod, FillOrigin & 3, FillClockwise, FillAmount);
        var first = mesh.VertexCount;
        foreach (var point in fan)
        {
            mesh.AddVertex(new Vector3(rect.Min + rect.Size * point, 0f), color,
                new Vector2(float.Lerp(uv.X, uv.Z, point.X), float.Lerp(uv.Y, uv.W, point.Y)));
        }
        for (var i = 2; i < fan.Length; i++)
        {
            if (FillClockwise)
                mesh.AddTriangle(first, first + i - 1, first + i);
            else
                mesh.AddTriangle(first, first + i, first + i - 1);
        }
    }
}
