namespace Engine;

/// <summary>Overrides the sizes that other layout elements on its object report. A negative value leaves that size to them.</summary>
[ScriptType("Engine.UI.LayoutElement")]
public class LayoutElement : UiBehaviour, ILayoutElement, ILayoutIgnorer
{
    [Saved("ignoreLayout"), ScriptMember]
    public bool IgnoreLayout { get; set => Set(ref field, value); }

    [Saved("minWidth"), ScriptMember]
    public float MinWidth { get; set => Set(ref field, value); } = -1f;

    [Saved("minHeight"), ScriptMember]
    public float MinHeight { get; set => Set(ref field, value); } = -1f;

    [Saved("preferredWidth"), ScriptMember]
    public float PreferredWidth { get; set => Set(ref field, value); } = -1f;

    [Saved("preferredHeight"), ScriptMember]
    public float PreferredHeight { get; set => Set(ref field, value); } = -1f;

    [Saved("flexibleWidth"), ScriptMember]
    public float FlexibleWidth { get; set => Set(ref field, value); } = -1f;

    [Saved("flexibleHeight"), ScriptMember]
    public float FlexibleHeight { get; set => Set(ref field, value); } = -1f;

    [Saved("layoutPriority"), ScriptMember]
    public int LayoutPriority { get; set => Set(ref field, value); } = 1;

    public virtual void CalculateHorizontalInput()
    {
    }

    public virtual void CalculateVerticalInput()
    {
    }

    protected override void OnEnable() => LayoutPass.Mark(RectTransform);

    protected override void OnDisable() => LayoutPass.Mark(RectTransform);

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsRunning)
            LayoutPass.Mark(RectTransform);
    }
}
