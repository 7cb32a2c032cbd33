namespace Brennik;

/// <summary>Shows and hides objects with the toggle on its object, at once or with a fade.</summary>
public sealed class ToggleActivator : ToggleFollower
{
    /// <summary>Active exactly while the toggle is on.</summary>
    public GameObject?[] actives = [];

    /// <summary>Active exactly while the toggle is off.</summary>
    public GameObject?[] deactives = [];

    /// <summary>Activated when the toggle turns on, and never deactivated.</summary>
    public GameObject?[] activesOnly = [];

    /// <summary>Deactivated when the toggle turns off, and never activated.</summary>
    public GameObject?[] deactivesOnly = [];

    public TransitionModeEnum transitionMode;
    public float transitionTime = 0.1f;

    // It follows from the start callback instead, by when the objects it hides have been created.
    protected override void OnCreate()
    {
    }

    protected override void OnStart() => Follow();

    protected override void Apply(bool isOn)
    {
        SetActive(actives, isOn);
        SetActive(deactives, !isOn);
        SetActive(isOn ? activesOnly : deactivesOnly, isOn);
    }

    private void SetActive(GameObject?[] targets, bool active)
    {
        foreach (var target in targets)
        {
            if (target != null && !TryFade(target, active))
                target.SetActive(active);
        }
    }

    private bool TryFade(GameObject target, bool active)
    {
        var group = transitionMode == TransitionModeEnum.Fade ? target.GetComponent<CanvasGroup>() : null;
        if (group == null || !GameObject.ActiveInHierarchy)
            return false;
        target.SetActive(true);
        if (!target.ActiveInHierarchy)
            return false;
        StartRoutine(ActivationFade.Run(group, active, transitionTime));
        return true;
    }
}
