/*
 * Holds fixed sizes that compete with those of the other elements on the object when LayoutSize
 * queries them. Each size starts at -1, which the query skips, so a new component overrides
 * nothing until a value is set.
 */
namespace Engine;

/// <summary>Overrides the sizes that other layout elements on its object report. A negative value leaves that size to them.</summary>
[ScriptType("Engine.UI.LayoutElement")]
public class LayoutElement : UiBehaviour, ILayoutElement
{
    /// <summary>
    /// While the component is active, a parent LayoutGroup leaves the object out of Children and so
    /// neither counts nor places it.
    /// </summary>
    [Saved("ignoreLayout"), ScriptMember]
    public bool IgnoreLayout { get; set => SetLayout(ref field, value); }

    [Saved("minWidth"), ScriptMember]
    public float MinWidth { get; set => SetLayout(ref field, value); } = -1f;

    [Saved("minHeight"), ScriptMember]
    public float MinHeight { get; set => SetLayout(ref field, value); } = -1f;

    [Saved("preferredWidth"), ScriptMember]
    public float PreferredWidth { get; set => SetLayout(ref field, value); } = -1f;

    [Saved("preferredHeight"), ScriptMember]
    public float PreferredHeight { get; set => SetLayout(ref field, value); } = -1f;

    [Saved("flexibleWidth"), ScriptMember]
    public float FlexibleWidth { get; set => SetLayout(ref field, value); } = -1f;

    [Saved("flexibleHeight"), ScriptMember]
    public float FlexibleHeight { get; set => SetLayout(ref field, value); } = -1f;

    /// <summary>
    /// Starts above the 0 of layout groups, so a size set here replaces theirs even if it is
    /// smaller.
    /// </summary>
    [Saved("layoutPriority"), ScriptMember]
    public int LayoutPriority { get; set => SetLayout(ref field, value); } = 1;

    public virtual void CalculateHorizontalInput()
    {
    }

    public virtual void CalculateVerticalInput()
    {
    }

    protected override void OnEnable() => LayoutPass.Mark(RectTransform);

    protected override void OnDisable() => LayoutPass.Mark(RectTransform);
}
