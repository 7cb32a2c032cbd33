namespace Generator;

/// <summary>Straight pieces: blocks, planks and beams.</summary>
public static class Boxes
{
    /// <summary>A block around a point, with its edges cut off by <paramref name="bevel"/> metres so that they catch light.</summary>
    public static void Box(this Model model, Vector3 center, Vector3 size, float bevel = 0f)
    {
        model.Begin();
        var half = size / 2f;
        var inner = half - new Vector3(bevel);
        var longest = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        // Two blocks side by side should not show the same grain.
        var shift = new Vector2(center.X * 0.37f + center.Z * 0.61f, center.Y * 0.73f + center.Z * 0.29f + center.X * 0.17f);

        for (var axis = 0; axis < 3; axis++)
            for (var sign = -1; sign <= 1; sign += 2)
            {
                var (p, q) = ((axis + 1) % 3, (axis + 2) % 3);
                Quad(axis, Point(axis, sign, p, -1, q, -1), Point(axis, sign, p, -1, q, 1), Point(axis, sign, p, 1, q, 1), Point(axis, sign, p, 1, q, -1), Unit(axis) * sign);
                if (bevel <= 0f || axis == 2) continue;
                for (var other = axis + 1; other < 3; other++)
                    for (var side = -1; side <= 1; side += 2)
                    {
                        var along = 3 - axis - other;
                        Quad(axis,
                            Point(axis, sign, other, side, along, -1), Point(axis, sign, other, side, along, 1),
                            Point(other, side, axis, sign, along, 1), Point(other, side, axis, sign, along, -1), Unit(axis) * sign + Unit(other) * side);
                    }
            }

        if (bevel <= 0f) return;
        for (var corner = 0; corner < 8; corner++)
        {
            var (x, y, z) = ((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);
            Oriented(new Vector3(x, y, z), Corner(Point(0, x, 1, y, 2, z), 0), Corner(Point(1, y, 0, x, 2, z), 0), Corner(Point(2, z, 0, x, 1, y), 0));
        }

        // A corner of the face on one axis: that coordinate lies fully out, the two others by the bevel further in.
        Vector3 Point(int axis, int sign, int p, int pSign, int q, int qSign) =>
            center + Unit(axis) * half * sign + Unit(p) * inner * pSign + Unit(q) * inner * qSign;

        void Quad(int axis, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 outwards) =>
            Oriented(outwards, Corner(a, axis), Corner(b, axis), Corner(c, axis), Corner(d, axis));

        void Oriented(Vector3 outwards, params Span<Corner> corners)
        {
            if (Vector3.Dot(Vector3.Cross(corners[1].Position - corners[0].Position, corners[2].Position - corners[0].Position), outwards) < 0f)
                corners.Reverse();
            model.Face(corners);
        }

        Corner Corner(Vector3 at, int axis)
        {
            var v = at - center;
            var (right, up) = axis switch { 0 => (v.Z, v.Y), 1 => (v.X, v.Z), _ => (v.X, v.Y) };
            // Grain follows the longest side.
            var upright = axis switch { 0 => longest == 1, 1 => longest == 2, _ => longest == 1 };
            return new Corner(at, shift + (model.Finish == Finish.Wood && upright ? new Vector2(up, right) : new Vector2(right, up)));
        }
    }

    /// <summary>A straight beam between two points.</summary>
    public static void Beam(this Model model, Vector3 from, Vector3 to, float width, float height, float bevel = 0f)
    {
        var along = to - from;
        var up = MathF.Abs(along.Normalized().Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY;
        model.At(Matrix4.FromTrs((from + to) / 2f, Rotations.Look(along.Normalized(), up), Vector3.One),
            () => model.Box(Vector3.Zero, new Vector3(width, height, along.Length()), bevel));
    }

    private static Vector3 Unit(int axis) => axis switch { 0 => Vector3.UnitX, 1 => Vector3.UnitY, _ => Vector3.UnitZ };
}
