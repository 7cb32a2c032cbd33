/*
 * Answers how large a rectangle's active layout elements want it to be, by handing Query a
 * selector for the wanted size. It reads what the elements report at that moment, so their inputs
 * must have been calculated before.
 */
namespace Engine;

/// <summary>The combined sizes of a rectangle's layout elements. Axis 0 is the width, 1 the height.</summary>
[ScriptType("Engine.UI.LayoutSize")]
public static class LayoutSize
{
    [ScriptMember]
    public static float Min(RectTransform rect, int axis) => Query(rect, static (e, axis) => axis == 0 ? e.MinWidth : e.MinHeight, axis);

    /// <summary>The preferred size, which is never less than the minimum.</summary>
    [ScriptMember]
    public static float Preferred(RectTransform rect, int axis) =>
        MathF.Max(Min(rect, axis), Query(rect, static (e, axis) => axis == 0 ? e.PreferredWidth : e.PreferredHeight, axis));

    [ScriptMember]
    public static float Flexible(RectTransform rect, int axis) =>
        Query(rect, static (e, axis) => axis == 0 ? e.FlexibleWidth : e.FlexibleHeight, axis);

    private static float Query(RectTransform rect, Func<ILayoutElement, int, float> getSize, int axis)
    {
        var best = 0f;
        var priority = int.MinValue;
        var components = rect.GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement element || !components[i].IsActiveAndEnabled || element.LayoutPriority < priority)
                continue;
            var size = getSize(element, axis);
            // Skipped before the priority is raised, so an unspecified size leaves the choice to
            // lower priorities; if none specifies it, the result is 0.
            if (size < 0f || float.IsNaN(size))
                continue;
            // With 120 at priority 0 and 80 at priority 1 the result is 80; a further 90 at
            // priority 1 makes it 90.
            if (element.LayoutPriority > priority || size > best)
                best = size;
            priority = element.LayoutPriority;
        }
        return best;
    }
}
