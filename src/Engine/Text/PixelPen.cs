namespace Engine;

/// <summary>
/// Walks along a line in whole pixels. Two letters have the same distance wherever they stand, since uneven ones are seen first; what
/// rounding adds in a word is taken back between words, half of it each time, or earlier if it grows too large.
/// </summary>
/// <param name="scale">Pixels in one unit.</param>
internal struct PixelPen(float scale)
{
    /// <summary>How far rounding may move the letters of a word, in pixels.</summary>
    private const float MaxDrift = 1.25f;

    /// <summary>The least distance between two words, in pixels.</summary>
    private const float MinSpace = 2f;

    private bool isAfterSpace = true;

    /// <summary>Where the next character begins, in whole pixels from the start of the line.</summary>
    public float Pixels { get; private set; }

    /// <summary>Where it was measured, in units.</summary>
    public float Units { get; private set; }

    public void Pass(char character, float advance)
    {
        // Tags and the rest of a cluster.
        if (advance == 0f)
            return;
        var drift = Pixels - Units * scale;
        var step = MathF.Round(advance * scale);
        Units += advance;
        var isSpace = character is ' ' or '\u00a0';
        if (isSpace)
        {
            var least = isAfterSpace ? 0f : MathF.Max(step, MinSpace);
            Pixels = MathF.Max(MathF.Round(Units * scale + drift / 2f), Pixels + least);
        }
        else
        {
            Pixels += step;
            drift = Pixels - Units * scale;
            if (MathF.Abs(drift) > MaxDrift)
                Pixels -= MathF.Sign(drift);
        }
        isAfterSpace = isSpace;
    }
}
