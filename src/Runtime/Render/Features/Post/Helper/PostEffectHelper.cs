using SrpEngine;

/// <summary>The scripts' handle on the volume of the camera that it sits on. All edits go to that volume's own profile.</summary>
[ScriptType]
public sealed class PostEffectHelper : Behaviour
{
    private readonly List<IPostEffect> postEffects = [];

    private PostEffectDistortion? distortion;
    private PostEffectDepthOfField? depthOfField;
    private PostEffectBloom? bloom;
    private PostEffectColorLut? postEffectColorLut;

    // Looked up anew, since a map may give the camera its volume later.
    private Volume? volume => GetComponent<Volume>();

    [ScriptMember] public DistortionMode distortionMode = DistortionMode.Wave;
    [ScriptMember] public float distortionWaveStrength = 2f;
    [ScriptMember] public float distortionWaveWith = 0.6f;
    [ScriptMember] public float distortionTotalFactor = 6f;

    /// <summary>Plays the distortion wave, whose strength ramps from one value to the other over a time in seconds.</summary>
    [ScriptMember]
    public void StartDistortion(float startStrength, float endStrength, float time) => distortion?.StartDistortion(startStrength, endStrength, time);

    [ScriptMember] public void StopDistortion() => distortion?.StopPostEffect();

    /// <summary>Switches the profile's depth of field and sets its Gaussian band; the profile chooses the mode.</summary>
    [ScriptMember]
    public void OpenDepthOfField(bool active, float start, float end, float radius) => depthOfField?.Actice(active, start, end, radius);

    [ScriptMember] public void OpenBloom(bool active) => bloom?.Actice(active);

    /// <summary>Switches the camera's volume, and with it all of its post-processing.</summary>
    [ScriptMember]
    public void EnablePostEffect(bool enable) => volume.OrNull()?.Enabled = enable;

    /// <summary>Has the colour lookup table baked again.</summary>
    [ScriptMember] public void ApplySetting() => postEffectColorLut?.ApplySetting();

    /// <summary>Gives the profile an inactive distortion with this component's settings; call it after replacing the profile.</summary>
    [ScriptMember]
    public void CheckDistortion()
    {
        if (volume == null)
            return;
        var settings = volume.Profile.Add<Distortion>();
        settings.mode.Override(distortionMode);
        settings.waveStrength.Override(distortionWaveStrength);
        settings.totalFactor.Override(distortionTotalFactor);
        settings.waveWith.Override(distortionWaveWith);
        settings.Active = false;
    }

    protected override void OnCreate()
    {
        var camera = GetComponent<Camera>();
        distortion = new PostEffectDistortion(camera);
        depthOfField = new PostEffectDepthOfField(camera);
        bloom = new PostEffectBloom(camera);
        postEffectColorLut = new PostEffectColorLut(camera);
        postEffects.Add(distortion);
        CheckDistortion();
    }

    protected override void OnDisable() => distortion?.Cancel();

    protected override void OnFrame()
    {
        foreach (var effect in postEffects)
            effect.UpdatePostEffect();
    }
}
