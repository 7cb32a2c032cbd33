namespace Brennik;

/// <summary>Makes controls interactable according to the toggle on its object.</summary>
public sealed class ToggleInteractable : ToggleFollower
{
    /// <summary>Interactable while the toggle is on.</summary>
    public Selectable?[] actives = [];

    /// <summary>Interactable while the toggle is off.</summary>
    public Selectable?[] deactives = [];

    protected override void Apply(bool isOn)
    {
        SetInteractable(actives, isOn);
        SetInteractable(deactives, !isOn);
    }

    private static void SetInteractable(Selectable?[] controls, bool interactable)
    {
        foreach (var control in controls)
            control.OrNull()?.Interactable = interactable;
    }
}
