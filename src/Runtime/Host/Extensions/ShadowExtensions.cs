using System.Numerics;

namespace Brennik;

/// <summary>Lets scripts tween the colour and offset of UI shadows.</summary>
public static class ShadowExtensions
{
    [ScriptMember]
    public static Tween DoEffectDistance(this Shadow shadow, Vector2 from, Vector2 to, float duration, Action? complete = null) =>
        Tweens.Run((Vector2 value) => shadow.EffectDistance = value, from, to, duration, shadow).SetOutlivesOwner().SetUiTime().OnComplete(complete);

    [ScriptMember]
    public static Tween DoEffectColor(this Shadow shadow, Color from, Color to, float duration, Action? complete = null) =>
        Tweens.Run((Color value) => shadow.EffectColor = value, from, to, duration, shadow).SetOutlivesOwner().SetUiTime().OnComplete(complete);
}
