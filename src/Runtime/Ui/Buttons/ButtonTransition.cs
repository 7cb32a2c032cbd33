namespace Brennik;

/// <summary>Sets a grey level for each state of the <see cref="ButtonEx"/> on its object. By default only a disabled button is grey.</summary>
public sealed class ButtonTransition : Behaviour
{
    public UIGrayscale? gryascale;
    public int normalGray;
    public int highlightedGray;
    public int pressedGray;
    public int disabledGray = UIGrayscale.FullGray;

    private ButtonEx? button;

    protected override void OnCreate()
    {
        button = GetComponent<ButtonEx>();
        if (button == null)
            return;
        button.ToNormalEvent += ToNormal;
        button.ToHighlightedEvent += ToHighlighted;
        button.ToPressedEvent += ToPressed;
        button.ToDisabledEvent += ToDisabled;
    }

    protected override void OnEnable()
    {
        if (button != null)
            SetGray(button.IsInteractable ? normalGray : disabledGray);
    }

    protected override void OnDestroy()
    {
        if (button == null)
            return;
        button.ToNormalEvent -= ToNormal;
        button.ToHighlightedEvent -= ToHighlighted;
        button.ToPressedEvent -= ToPressed;
        button.ToDisabledEvent -= ToDisabled;
    }

    private void ToNormal() => SetGray(normalGray);

    private void ToHighlighted() => SetGray(highlightedGray);

    private void ToPressed() => SetGray(pressedGray);

    private void ToDisabled() => SetGray(disabledGray);

    private void SetGray(int level) => gryascale.OrNull()?.GrayScale = level;
}
