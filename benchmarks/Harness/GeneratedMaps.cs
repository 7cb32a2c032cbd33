/*
 * Makes maps in which cell (x, y) has the index y * size + x, and picks cells from them. City
 * starts with free ground and blocks houses, while Maze starts blocked and digs. Chance comes only
 * from the caller's Random, so equal seeds and calls give equal maps. FreeCells draws with
 * repetition, so a cell may come up twice, and it needs at least one free cell.
 */
namespace Benchmarks;

/// <summary>Square maps for path finding, as one flag for each cell, row by row: whether it is free.</summary>
internal static class GeneratedMaps
{
    /// <summary>Rotated blocks of houses with streets between them.</summary>
    public static bool[] City(int size, Random random)
    {
        const int blockPitch = 21;
        var free = Enumerable.Repeat(true, size * size).ToArray();
        // Only whole pitches get a house: a size of 100 gives 4 by 4.
        var blocks = size / blockPitch;
        for (var block = 0; block < blocks * blocks; block++)
        {
            var (centerX, centerY) = (block % blocks * blockPitch + random.Next(6, 16), block / blocks * blockPitch + random.Next(6, 16));
            var (halfLength, halfWidth) = (random.Next(6, 14), random.Next(3, 7));
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.PI);
            for (var i = 0; i < free.Length; i++)
            {
                var (x, y) = (i % size - centerX, i / size - centerY);
                // Turned into the house's own axes, a cell is blocked if it lies within both half
                // extents. The &= keeps what earlier houses blocked, as houses may overlap.
                free[i] &= MathF.Abs(x * cos + y * sin) > halfLength || MathF.Abs(y * cos - x * sin) > halfWidth;
            }
        }
        return free;
    }

    /// <summary>A perfect maze of wide corridors, dug by a randomised depth-first search.</summary>
    public static bool[] Maze(int size, int pitch, Random random)
    {
        var free = new bool[size * size];
        var rooms = size / pitch;
        var visited = new bool[rooms, rooms];
        Dig(0, 0, 0, 0);
        return free;

        void Dig(int x, int y, int fromX, int fromY)
        {
            if (x < 0 || y < 0 || x >= rooms || y >= rooms || visited[x, y])
                return;
            visited[x, y] = true;
            // Clears both rooms and the wall between them: with a pitch of 4, going from room 0 to
            // room 1 along x frees columns 1 to 7 in rows 1 to 3.
            for (var row = Math.Min(y, fromY) * pitch + 1; row < (Math.Max(y, fromY) + 1) * pitch; row++)
                free.AsSpan(row * size + Math.Min(x, fromX) * pitch + 1, (Math.Abs(x - fromX) + 1) * pitch - 1).Fill(true);
            (int X, int Y)[] steps = [(1, 0), (-1, 0), (0, 1), (0, -1)];
            // The array belongs to this call, since deeper calls shuffle theirs while this one is
            // still being walked.
            random.Shuffle(steps);
            foreach (var step in steps)
                Dig(x + step.X, y + step.Y, x, y);
        }
    }

    /// <summary>Random free cells.</summary>
    public static GridPoint[] FreeCells(bool[] free, int size, int count, Random random) =>
        [.. random.GetItems([.. Enumerable.Range(0, free.Length).Where(index => free[index])], count).Select(index => new GridPoint(index % size, index / size))];
}
