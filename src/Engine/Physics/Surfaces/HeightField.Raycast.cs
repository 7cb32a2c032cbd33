/*
 * Finds where a ray in the field's own space first meets the ground. Cast clips the ray to the
 * bounds and describes it as two Lines in cell units; for each row, Interval gives the stretch of
 * t inside it, and from that follow the cells to visit. CastCell drops cells by height and hands
 * the rest to one TriangleCaster, whose hit and limit carry over from row to row.
 */
namespace Engine;

// A ray walks over the grid row by row, along the axis on which it crosses more cells.
public sealed partial class HeightField
{
    private const double Slack = 1e-6; // cells: neighbours that the ray all but touches count, so none is lost to rounding

    internal bool Cast(in ExactRay ray, double limit, out ExactHit hit)
    {
        hit = default;
        if (!ray.Intersects(min, max, limit, out var start, out var end))
            return false;
        // The grid's corner lies at zero, so a division is enough to get cells. Five heights bound
        // cells 0 to 3, hence countX - 2.
        var alongX = new Line(ray.Origin.X / cellX, ray.Direction.X / cellX, countX - 2);
        var alongZ = new Line(ray.Origin.Z / cellZ, ray.Direction.Z / cellZ, countZ - 2);
        var byRowsOfX = Math.Abs(alongX.Speed) > Math.Abs(alongZ.Speed);
        var (main, side) = byRowsOfX ? (alongX, alongZ) : (alongZ, alongX);

        var caster = new TriangleCaster(ray, limit);
        var step = main.Speed < 0.0 ? -1 : 1;
        // Slack widens the walk at both ends: a ray rising from 3.0000005 starts in cell 2.
        var last = main.CellAt(end, step * Slack);
        for (var row = main.CellAt(start, -step * Slack); (last - row) * step >= 0; row += step)
        {
            var (enter, leave) = main.Interval(row, start, end);
            var (low, high) = Sorted(ray.Origin.Y + ray.Direction.Y * enter, ray.Origin.Y + ray.Direction.Y * leave);
            var (first, final) = Sorted(side.Origin + side.Speed * enter, side.Origin + side.Speed * leave);
            var finalCell = side.Cell(final + Slack);
            for (var cell = side.Cell(first - Slack); cell <= finalCell; cell++)
                CastCell(ref caster, byRowsOfX ? row : cell, byRowsOfX ? cell : row, low, high);
            // Later rows begin where this one ends, so they can't hold a nearer hit.
            if (caster.HasHit && caster.Limit <= leave)
                break;
        }
        if (!caster.HasHit)
            return false;
        hit = caster.Result();
        return true;
    }

    private void CastCell(ref TriangleCaster caster, int x, int z, double low, double high)
    {
        var corner = z * countX + x;
        var (a, b, c, d) = (heights[corner], heights[corner + 1], heights[corner + countX], heights[corner + countX + 1]);
        // The ray's heights are those over the whole row, so the test errs towards keeping a cell.
        if (low > MathF.Max(MathF.Max(a, b), MathF.Max(c, d)) + Slack || high < MathF.Min(MathF.Min(a, b), MathF.Min(c, d)) - Slack)
            return;
        var (near, far) = Cell(x, z);
        caster.Cast(in near);
        caster.Cast(in far);
    }

    private static (double, double) Sorted(double a, double b) => a <= b ? (a, b) : (b, a);

    /// <summary>The ray along one axis, in cells.</summary>
    private readonly record struct Line(double Origin, double Speed, int LastCell)
    {
        private readonly double pace = 1.0 / Speed;

        public int Cell(double coordinate) => (int)Math.Clamp(Math.Floor(coordinate), 0.0, LastCell);

        public int CellAt(double t, double slack) => Cell(Origin + Speed * t + slack);

        /// <summary>The part of the ray between start and end that lies in a cell.</summary>
        public (double Enter, double Leave) Interval(int cell, double start, double end)
        {
            // The ray stays in one row, and pace is infinite.
            if (Speed == 0.0)
                return (start, end);
            // With origin 0.5 and speed 2, cell 3 lasts from t = 1.25 to 1.75, slack aside. A
            // negative speed swaps the two.
            var (enter, leave) = Sorted((cell - Slack - Origin) * pace, (cell + 1 + Slack - Origin) * pace);
            return (Math.Max(enter, start), Math.Min(leave, end));
        }
    }
}
