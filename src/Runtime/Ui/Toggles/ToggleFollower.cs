namespace Brennik;

/// <summary>The base of components that mirror the state of the toggle on their object.</summary>
public abstract class ToggleFollower : Behaviour
{
    private Toggle? toggle;

    /// <summary>Whether the toggle is on; false without one.</summary>
    protected bool IsOn => toggle != null && toggle.IsOn;

    /// <summary>Whether the rule is applied again each time the component is enabled.</summary>
    protected virtual bool AppliesOnEnable => true;

    protected abstract void Apply(bool isOn);

    protected override void OnCreate() => Follow();

    protected override void OnEnable()
    {
        if (AppliesOnEnable && toggle != null)
            Apply(toggle.IsOn);
    }

    protected override void OnDestroy() => toggle.OrNull()?.ValueChanged.Remove(Apply);

    /// <summary>Finds the toggle, applies its state and subscribes to its changes.</summary>
    protected void Follow()
    {
        toggle = GetComponent<Toggle>();
        if (toggle == null)
        {
            Log.Assert(false, $"The {GetType().Name} of '{Name}' needs a toggle on the same object.");
            return;
        }
        toggle.ValueChanged.Add(Apply);
        Apply(toggle.IsOn);
    }
}
