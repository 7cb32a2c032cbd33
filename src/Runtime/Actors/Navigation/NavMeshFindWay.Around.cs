using Brennik;

// Walkable points on the rings of whole Manhattan distances around a point.
public static partial class NavMeshFindWay
{
    /// <summary>A walkable point at a random distance from min to max, in a random direction; else (x, z).</summary>
    [ScriptMember]
    public static bool GetRandomPosAround(float x, float z, int min, int max, int level, out float posX, out float posZ)
    {
        (posX, posZ) = (x, z);
        if (!IsValidRange(min, max, "[NavMeshFindWay] GetRandomPosAround has a range less than 0!", "[NavMeshFindWay] GetRandomPosAround has a larger minDelta than maxDelta!"))
            return false;
        foreach (var distance in Shuffled(min, max))
        {
            foreach (var across in Shuffled(0, distance))
            {
                if (Probe(x, z, RandomSign() * across, RandomSign() * (distance - across), level, ref posX, ref posZ))
                    return true;
            }
        }
        return false;
    }

    /// <summary>The first walkable point at the least distance from min to max; else (x, z).</summary>
    [ScriptMember]
    public static bool GetWalkablePosAround(float x, float z, int min, int max, int level, out float posX, out float posZ)
    {
        (posX, posZ) = (x, z);
        if (!IsValidRange(min, max, "[NavMeshFindWay] GetWalkablePosAround has a range less than 0!", "[NavMeshFindWay] GetWalkablePosAround has a larger minDelta than maxDelta!"))
            return false;
        for (var distance = min; distance <= max; distance++)
        {
            for (var across = 0; across <= distance; across++)
            {
                if (Probe(x, z, across, distance - across, level, ref posX, ref posZ))
                    return true;
            }
        }
        return false;
    }

    private static bool IsValidRange(int min, int max, string negativeError, string orderError)
    {
        if (min >= 0 && min < max)
            return true;
        Log.Error(min < 0 || max < 0 ? negativeError : orderError);
        return false;
    }

    private static int[] Shuffled(int first, int last)
    {
        var values = Enumerable.Range(first, last - first + 1).ToArray();
        MiscUtilities.Shuffle(values);
        return values;
    }

    private static int RandomSign() => RandomNumbers.Range(0, 100) < 50 ? -1 : 1;

    /// <summary>Tries an offset and its three mirror images.</summary>
    private static bool Probe(float x, float z, int offsetX, int offsetZ, int level, ref float posX, ref float posZ)
    {
        foreach (var (signX, signZ) in (ReadOnlySpan<(int, int)>)[(1, 1), (-1, 1), (-1, -1), (1, -1)])
        {
            if (!CellPointCheck(x + signX * offsetX, z + signZ * offsetZ, level, out var point))
                continue;
            (posX, posZ) = (point.X, point.Z);
            return true;
        }
        return false;
    }
}
