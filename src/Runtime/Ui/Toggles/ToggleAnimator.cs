using System.Collections;

namespace Brennik;

/// <summary>Mirrors the toggle on its object in a boolean parameter of an animator.</summary>
public sealed class ToggleAnimator : ToggleFollower
{
    public Animator? animator;

    /// <summary>The name of the boolean parameter.</summary>
    public string stateName = "";

    protected override void Apply(bool isOn)
    {
        if (animator == null)
            return;
        if (animator.IsInitialized)
        {
            animator.SetBool(stateName, isOn);
        }
        else if (IsActiveAndEnabled)
        {
            StopAllRoutines();
            StartRoutine(ApplyWhenReady());
        }
    }

    private IEnumerator ApplyWhenReady()
    {
        while (animator != null && !animator.IsInitialized)
            yield return null;
        animator.OrNull()?.SetBool(stateName, IsOn);
    }
}
