namespace Brennik;

/// <summary>Flips the active state of objects when the button on its object is clicked, or else when its toggle turns on.</summary>
public sealed class ButtonActivator : Behaviour
{
    public GameObject?[] objects = [];

    protected override void OnCreate()
    {
        var button = GetComponent<Button>();
        var toggle = GetComponent<Toggle>();
        if (button != null)
            button.Click.Add(OnClick);
        else if (toggle != null)
            toggle.ValueChanged.Add(OnToggleChanged);
    }

    private void OnClick()
    {
        foreach (var target in objects)
        {
            if (target != null)
                target.SetActive(!target.ActiveSelf);
        }
    }

    private void OnToggleChanged(bool isOn)
    {
        if (isOn)
            OnClick();
    }
}
