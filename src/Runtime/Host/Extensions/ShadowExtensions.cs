using System.Numerics;

namespace Brennik;

/// <summary>Lets scripts tween the colour and offset of UI shadows.</summary>
public static class ShadowExtensions
{
    [ScriptMember]
    public static Tween DoEffectDistance(this Shadow shadow, Vector2 from, Vector2 to, float duration, Action? complete = null)
    {
        var use = new PooledReference<Shadow>(shadow);
        return Tweens.Run((Vector2 value) => use.Target.OrNull()?.EffectDistance = value, from, to, duration).SetUiTime().OnComplete(complete);
    }

    [ScriptMember]
    public static Tween DoEffectColor(this Shadow shadow, Color from, Color to, float duration, Action? complete = null)
    {
        var use = new PooledReference<Shadow>(shadow);
        return Tweens.Run((Color value) => use.Target.OrNull()?.EffectColor = value, from, to, duration).SetUiTime().OnComplete(complete);
    }
}
