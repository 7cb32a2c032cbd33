namespace SrpEngine;

/// <summary>Plays the distortion wave of a camera's volume for a while, ramping its strength.</summary>
public sealed class PostEffectDistortion(Camera? owner) : IPostEffect(owner)
{
    private float startStrength;
    private float endStrength;
    private float totalTime;
    private float timer;
    private bool isActive;

    public Distortion? Distortion => PostProcessing.GetProfileComponent<Distortion>(camera);

    /// <summary>Ends a wave that is still playing; one that another owner has switched on stays.</summary>
    public void Cancel()
    {
        if (isActive)
            StopPostEffect();
    }

    public void StartDistortion(float startStrength, float endStrength, float time)
    {
        if (Distortion is not { } settings)
            return;
        (this.startStrength, this.endStrength) = (startStrength, endStrength);
        (totalTime, timer, isActive) = (time, 0f, true);
        settings.Active = true;
        settings.waveStrength.Override(startStrength);
    }

    public override void UpdatePostEffect()
    {
        if (!isActive)
            return;
        timer += Time.DeltaTime;
        if (timer > totalTime || totalTime <= 0f)
            StopPostEffect();
        else
            Distortion?.waveStrength.Override(float.Lerp(startStrength, endStrength, timer / totalTime));
    }

    public override void StopPostEffect()
    {
        isActive = false;
        Distortion?.Active = false;
    }
}
