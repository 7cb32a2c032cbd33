/*
 * Blends colours and alpha values from two separate key lists, whose times needn't match. The
 * setters store copies sorted by time, which the walks in Evaluate and Alpha depend on. Evaluate
 * takes red, green and blue from the colour keys and then sets alpha from Alpha; the static Lerp
 * samples two gradients through Evaluate to build a third.
 */
namespace Engine;

/// <summary>A gradient's colour key at a position from 0 to 1.</summary>
public struct ColorKey(Color color, float time)
{
    public Color Color = color;
    public float Time = time;
}

/// <summary>A gradient's alpha key at a position from 0 to 1.</summary>
public struct AlphaKey(float alpha, float time)
{
    public float Alpha = alpha;
    public float Time = time;
}

/// <summary>Colours and alpha values blended along a line from 0 to 1; opaque white when new.</summary>
[ScriptType("Engine.Gradient")]
public sealed class Gradient
{
    private ColorKey[] colorKeys = [new(Color.White, 0f), new(Color.White, 1f)];
    private AlphaKey[] alphaKeys = [new(1f, 0f), new(1f, 1f)];

    public ColorKey[] ColorKeys
    {
        get => (ColorKey[])colorKeys.Clone();
        // Sorts into a new array, so later changes to the caller's array have no effect.
        set => colorKeys = [.. value.OrderBy(key => key.Time)];
    }

    public AlphaKey[] AlphaKeys
    {
        get => (AlphaKey[])alphaKeys.Clone();
        set => alphaKeys = [.. value.OrderBy(key => key.Time)];
    }

    /// <summary>A new gradient between two others, with the keys of both.</summary>
    [ScriptMember]
    public static Gradient Lerp(Gradient from, Gradient to, float fraction)
    {
        // Samples both gradients at the key times of either, since each may bend there. Times
        // found in both give duplicate keys: two new gradients yield colour keys at 0, 0, 1 and 1.
        return new Gradient
        {
            ColorKeys = [.. from.colorKeys.Concat(to.colorKeys).Select(key => new ColorKey(Blend(key.Time), key.Time))],
            AlphaKeys = [.. from.alphaKeys.Concat(to.alphaKeys).Select(key => new AlphaKey(Blend(key.Time).A, key.Time))],
        };

        Color Blend(float time) => Color.Lerp(from.Evaluate(time), to.Evaluate(time), fraction);
    }

    [ScriptMember]
    public Color Evaluate(float time)
    {
        // Clamp01 also turns NaN into 0.
        time = Maths.Clamp01(time);
        var color = Color.White;
        for (var i = 0; i < colorKeys.Length; i++)
        {
            // True for the segment around the time: keys at 0.2 and 0.8 blend halfway at 0.5. A
            // time before the first key takes that key's colour and stops, one after the last ends
            // with the last colour, and without keys the result is white.
            if (i > 0 && colorKeys[i].Time >= time && colorKeys[i - 1].Time <= time)
            {
                color = Color.Lerp(colorKeys[i - 1].Color, colorKeys[i].Color, Maths.InverseLerp(colorKeys[i - 1].Time, colorKeys[i].Time, time));
                break;
            }
            color = colorKeys[i].Color;
            if (colorKeys[i].Time >= time)
                break;
        }
        // Replaces whatever alpha the colour keys carried.
        color.A = Alpha(time);
        return color;
    }

    /// <summary>
    /// Walks the alpha keys as Evaluate does the colours; without keys the result is 1.
    /// </summary>
    private float Alpha(float time)
    {
        var alpha = 1f;
        for (var i = 0; i < alphaKeys.Length; i++)
        {
            if (i > 0 && alphaKeys[i].Time >= time && alphaKeys[i - 1].Time <= time)
                return Maths.Lerp(alphaKeys[i - 1].Alpha, alphaKeys[i].Alpha, Maths.InverseLerp(alphaKeys[i - 1].Time, alphaKeys[i].Time, time));
            alpha = alphaKeys[i].Alpha;
            if (alphaKeys[i].Time >= time)
                break;
        }
        return alpha;
    }
}
