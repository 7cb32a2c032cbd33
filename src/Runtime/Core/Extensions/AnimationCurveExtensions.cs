/*
 * Writes a curve as one comma-separated line and reads it back. ToData and TryParseFromData rely
 * on the same field order and counts, so a change to one needs the same change in the other and in
 * the two constants. Malformed text gives null, not an exception.
 */
using System.Globalization;
using System.Text;

namespace Brennik;

/// <summary>The text form of animation curves: both wrap modes, the number of keys, then five numbers for each key.</summary>
public static class AnimationCurveExtensions
{
    private const int HeaderFields = 3;
    private const int KeyFields = 5;

    public static string ToData(this AnimationCurve curve)
    {
        var text = new StringBuilder();
        // The invariant culture matters: a decimal comma would split one number into two fields.
        text.Append(CultureInfo.InvariantCulture, $"{(int)curve.PreWrapMode},{(int)curve.PostWrapMode},{curve.Length}");
        foreach (var key in curve.Keys)
            text.Append(CultureInfo.InvariantCulture, $",{key.Time},{key.Value},{key.InTangent},{key.OutTangent},{key.TangentMode}");
        return text.ToString();
    }

    /// <returns>The curve, or null if the string is malformed.</returns>
    public static AnimationCurve? TryParseFromData(string text)
    {
        var fields = text.Split(',');
        // The length must match exactly: two keys need 2 * 5 + 3 = 13 fields. The long product
        // can't overflow, and a negative count can't match, so the array size below is valid.
        if (fields.Length < HeaderFields || !Read(fields[0], out int before) || !Read(fields[1], out int after) || !Read(fields[2], out int count) ||
            fields.Length != (long)count * KeyFields + HeaderFields)
            return null;
        var keys = new Keyframe[count];
        for (var i = 0; i < count; i++)
        {
            // Key 1 starts at field 3 + 1 * 5 = 8.
            var field = fields.AsSpan(HeaderFields + i * KeyFields);
            if (!Read(field[0], out float time) || !Read(field[1], out float value) || !Read(field[2], out float inTangent) ||
                !Read(field[3], out float outTangent) || !Read(field[4], out int mode))
                return null;
            keys[i] = new Keyframe(time, value, inTangent, outTangent) { TangentMode = mode };
        }
        return new AnimationCurve(keys) { PreWrapMode = (WrapMode)before, PostWrapMode = (WrapMode)after };
    }

    private static bool Read(string text, out int value) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

    private static bool Read(string text, out float value) => ValueText.TryParseFloat(text, out value);
}
