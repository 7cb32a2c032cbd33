using System.Collections;

namespace Brennik;

/// <summary>Fades a canvas group in or out, and then sets its object's active state.</summary>
internal static class ActivationFade
{
    public static IEnumerator Run(CanvasGroup group, bool active, float duration)
    {
        var startAlpha = group.Alpha;
        for (var leftTime = duration; leftTime > 0f;)
        {
            yield return null;
            if (group == null)
                yield break;
            leftTime -= Time.DeltaTime;
            group.Alpha = Maths.Lerp(startAlpha, active ? 1f : 0f, 1f - leftTime / duration);
        }
        group.GameObject.SetActive(active);
    }
}
