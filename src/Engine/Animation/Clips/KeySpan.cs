namespace Engine;

/// <summary>The two keys around a point in time. Outside the keys both are the first or the last one.</summary>
/// <param name="From">The index of the earlier key.</param>
/// <param name="To">The index of the later key.</param>
/// <param name="Fraction">How far the time lies between them, from 0 to 1.</param>
/// <param name="Duration">The seconds between them.</param>
internal readonly record struct KeySpan(int From, int To, float Fraction, float Duration)
{
    public static KeySpan Find(float[] times, float time)
    {
        var (from, to) = (0, times.Length - 1);
        if (time >= times[to])
            return new KeySpan(to, to, 0f, 0f);
        if (!(time > times[0]))
            return default;
        while (to - from > 1)
        {
            var middle = (from + to) / 2;
            if (times[middle] <= time)
                from = middle;
            else
                to = middle;
        }

        var duration = times[to] - times[from];
        return new KeySpan(from, to, (time - times[from]) / duration, duration);
    }
}
