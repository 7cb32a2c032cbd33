/*
 * Works out white pixels whose alpha alone draws the shape: Paint measures radius and angle from
 * the middle of a sprite, then asks Glare in the left one and Ghost in the right.
 */
namespace Generator;

/// <summary>The two sprites of a lens flare, side by side: a star-shaped glare, and the hexagonal ghost of the aperture.</summary>
public static class FlareSprites
{
    public const int Size = 128;

    private const int Blades = 6;

    public static Color Paint(int x, int y)
    {
        var at = new Vector2(x % Size + 0.5f, y + 0.5f) * (2f / Size) - Vector2.One;
        var (radius, angle) = (at.Length(), MathF.Atan2(at.Y, at.X) + 0.3f);
        return new Color(1f, 1f, 1f, x < Size ? Glare(radius, angle) : Ghost(radius, angle));
    }

    private static float Glare(float radius, float angle)
    {
        var fade = MathF.Max(1f - radius, 0f);
        var fromRay = radius * MathF.Sin(angle * Blades / 2f);
        return 0.6f * MathF.Pow(fade, 5f) + 0.6f * fade * fade * MathF.Exp(-fromRay * fromRay * 250f);
    }

    private static float Ghost(float radius, float angle)
    {
        // The angle is taken from the nearest side, so this is 1 along a hexagon; its corners, at
        // 0.82 / cos 30° = 0.95, still fit.
        var towardsEdge = radius * MathF.Cos(MathF.IEEERemainder(angle, MathF.Tau / Blades)) / 0.82f;
        return Math.Clamp((1f - towardsEdge) * 10f, 0f, 1f) * (0.5f + 0.5f * towardsEdge * towardsEdge);
    }
}
