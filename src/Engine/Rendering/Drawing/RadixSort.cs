namespace Engine;

/// <summary>A stable LSD radix sort of 64-bit keys with integer values.</summary>
internal sealed class RadixSort
{
    private const int DigitBits = 8;
    private const int Digits = 1 << DigitBits;

    private readonly int[] starts = new int[Digits];
    private ulong[] scratchKeys = [];
    private int[] scratchValues = [];

    public void Sort(ref ulong[] keys, ref int[] values, int count)
    {
        if (scratchKeys.Length < count)
        {
            scratchKeys = new ulong[keys.Length];
            scratchValues = new int[keys.Length];
        }
        // Digits in which all keys agree need no pass.
        var all = ulong.MaxValue;
        var any = 0UL;
        foreach (var key in keys.AsSpan(0, count))
        {
            all &= key;
            any |= key;
        }
        var differing = all ^ any;
        for (var shift = 0; shift < 64; shift += DigitBits)
        {
            if ((differing >> shift & (Digits - 1)) != 0)
                Pass(ref keys, ref values, count, shift);
        }
    }

    private void Pass(ref ulong[] keys, ref int[] values, int count, int shift)
    {
        Array.Clear(starts);
        for (var i = 0; i < count; i++)
            starts[(int)(keys[i] >> shift) & (Digits - 1)]++;
        var total = 0;
        for (var digit = 0; digit < Digits; digit++)
            (starts[digit], total) = (total, total + starts[digit]);
        for (var i = 0; i < count; i++)
        {
            var destination = starts[(int)(keys[i] >> shift) & (Digits - 1)]++;
            scratchKeys[destination] = keys[i];
            scratchValues[destination] = values[i];
        }
        (keys, scratchKeys) = (scratchKeys, keys);
        (values, scratchValues) = (scratchValues, values);
    }
}
