namespace SrpEngine.Modules;

/// <summary>Shows a scene object while neither size culling nor occlusion culling hides it.</summary>
public class BaseSRPSceneObject(GameObject? go = null)
{
    private bool isVisible = true;

    public bool IsVisible => isVisible && go != null && go.ActiveInHierarchy;

    public bool IsSizeCulled
    {
        get;
        set
        {
            field = value;
            UpdateVisible();
        }
    }

    public bool IsOcclusionCulled
    {
        get;
        set
        {
            field = value;
            UpdateVisible();
        }
    }

    protected bool IsCulled => !isVisible;

    public void UpdateVisible()
    {
        var isWanted = !IsSizeCulled && !IsOcclusionCulled;
        if (isVisible == isWanted)
            return;
        isVisible = isWanted;
        UpdateActive();
    }

    protected virtual void UpdateActive() => go.OrNull()?.SetActive(isVisible);
}
