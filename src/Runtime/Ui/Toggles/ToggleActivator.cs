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

    /// <summary>A window opens with the page of its toggle, and no fade shows how it got there.</summary>
    private bool hasStarted;

    // It follows from the start callback instead, by when the objects it hides have been created.
    protected override void OnCreate()
    {
    }

    protected override void OnStart()
    {
        Follow();
        hasStarted = true;
    }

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
            if (target == null)
                continue;
            var group = transitionMode == TransitionModeEnum.Fade ? target.GetComponent<CanvasGroup>() : null;
            if (group == null)
            {
                target.SetActive(active);
                continue;
            }
            if (active && !hasStarted)
                group.Alpha = 1f;
            group.FadeActive(active, hasStarted ? transitionTime : 0f);
        }
    }
}
