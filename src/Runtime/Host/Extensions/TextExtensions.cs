using System.Globalization;

namespace Brennik;

/// <summary>Lets scripts tween the number that a text shows.</summary>
public static class TextExtensions
{
    /// <summary>Counts an integer up or down in the text.</summary>
    [ScriptMember]
    public static Tween DoNumberTo(this Text text, long from, long to, float duration, Action? complete = null) =>
        Tweens.Run((long value) => text.Content = value.ToString(CultureInfo.InvariantCulture), from, to, duration, text)
            .SetOutlivesOwner().SetUiTime().OnComplete(complete);

    /// <summary>Only reports the values; the listener decides how the text shows them.</summary>
    [ScriptMember]
    public static Tween DoFloatNumberTo(this Text text, float from, float to, float duration, Action? complete = null, Action<float>? onUpdate = null) =>
        Tweens.Run((float value) => onUpdate.Raise(value), from, to, duration, text).SetOutlivesOwner().SetUiTime().OnComplete(complete);
}
