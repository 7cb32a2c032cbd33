/// <summary>
/// An image effect for the built-in camera path with six stages: bloom, colour curves, saturation, vignette, a blur with a wave, and
/// motion blur. The component is enabled exactly while one of them is on.
/// </summary>
[ScriptType]
public sealed partial class PostEffects : Behaviour, IImageEffect
{
    /// <summary>
    /// A null or unsupported shader turns off the stages that use it, except combinePassShader,
    /// without which OnEnable disables the whole component.
    /// </summary>
    public Shader? downSampleShader = Shader.Find("Game/PostEffect/DownSample");
    public Shader? brightPassShader = Shader.Find("Game/PostEffect/BrightPass");
    public Shader? blurPassShader = Shader.Find("Game/PostEffect/BlurPass");
    public Shader? combinePassShader = Shader.Find("Game/PostEffect/CombinePass");
    public Shader? wavePassShader = Shader.Find("Game/PostEffect/WavePass");
    public Shader? motionBlurPassShader = Shader.Find("SrpEngine/Post/MotionBlur");

    /// <summary>
    /// Becomes a keyword in BuildMaterials, so a change shows only after the next build, whereas
    /// the bloom numbers below are read at each draw.
    /// </summary>
    public BloomBlendMode bloomBlendMode = BloomBlendMode.Add;
    public float bloomIntensity = 0.5f;
    public float bloomThreshold = 0.5f;
    /// <summary>
    /// Multiplied by bloomThreshold, which gives each colour channel a threshold of its own; white
    /// at 0.5 means 0.5 for all three.
    /// </summary>
    public Color bloomThresholdColor = Color.White;
    public float bloomBlurSpread = 2.5f;

    /// <summary>
    /// The straight line from 0 to 1 leaves its channel unchanged. Edits to a curve show once the
    /// curves are baked again, which takes a switched stage or a newly enabled component.
    /// </summary>
    public AnimationCurve? redChannelCurve = AnimationCurve.Linear(0f, 0f, 1f, 1f);
    public AnimationCurve? greenChannelCurve = AnimationCurve.Linear(0f, 0f, 1f, 1f);
    public AnimationCurve? blueChannelCurve = AnimationCurve.Linear(0f, 0f, 1f, 1f);

    public float saturation = 1f;
    public float vignetteIntensity = 0.375f;

    /// <summary>
    /// These flags are also cleared by Prepare when a shader is unusable, so a stage can read as
    /// off after it was set to on.
    /// </summary>
    [Saved] private bool enableBloom;
    [Saved] private bool enableColorCurve;
    [Saved] private bool enableSaturation;
    [Saved] private bool enableVignette;
    [Saved] private bool enableBlur;
    [Saved] private bool enableMotionBlur;

    /// <summary>If there is one, what it sees glows instead of the image's bright parts.</summary>
    private Camera? childCamera;
    /// <summary>
    /// Starts true so that materials exist before the first draw; SwitchStage sets it again and
    /// BuildMaterials clears it.
    /// </summary>
    private bool rebuildResource = true;

    /// <summary>How the glow is put over the image.</summary>
    public enum BloomBlendMode { Screen = 0, Add = 1 }

    [ScriptMember] public bool EnableBloom { get => enableBloom; set => SwitchStage(ref enableBloom, value); }

    [ScriptMember] public bool EnableColorCurve { get => enableColorCurve; set => SwitchStage(ref enableColorCurve, value); }

    [ScriptMember] public bool EnableSaturation { get => enableSaturation; set => SwitchStage(ref enableSaturation, value); }

    [ScriptMember] public bool EnableVignette { get => enableVignette; set => SwitchStage(ref enableVignette, value); }

    /// <summary>The blur with its wave; motion blur takes its place while both are on.</summary>
    [ScriptMember] public bool EnableBlur { get => enableBlur; set => SwitchStage(ref enableBlur, value); }

    [ScriptMember] public bool EnableMotionBlur { get => enableMotionBlur; set => SwitchStage(ref enableMotionBlur, value); }

    /// <summary>
    /// A spread of 1 is 1/512 of the image height, so the blur looks equally wide at any
    /// resolution. Like the three values below, it is read at each draw and needs no rebuild.
    /// </summary>
    [Saved("blurSpread"), ScriptMember] public float BlurSpread { get; set; } = 2.5f;

    [Saved("waveStrength"), ScriptMember] public float WaveStrength { get; set; } = 0.02f;

    [Saved("motionBlurDist"), ScriptMember] public float MotionBlurDist { get; set; } = 0.3f;

    [Saved("motionBlurStrength"), ScriptMember] public float MotionBlurStrength { get; set; } = 3.5f;

    /// <summary>
    /// Tells RenderImage whether the combine pass is needed at all.
    /// </summary>
    private bool HasCombineStage => enableBloom || enableColorCurve || enableSaturation || enableVignette;

    private bool HasAnyStage => HasCombineStage || enableBlur || enableMotionBlur;

    /// <summary>
    /// The tween goes through the property, so each step shows in the next draw. It doesn't switch
    /// the blur on.
    /// </summary>
    [ScriptMember]
    public void DoBlurSpread(float endValue, float duration) => Tweens.To(() => BlurSpread, value => BlurSpread = value, endValue, duration, this);

    [ScriptMember]
    public void DoWave(float endValue, float duration) => Tweens.To(() => WaveStrength, value => WaveStrength = value, endValue, duration, this);

    [ScriptMember]
    public void DoMotionBlurStrength(float endValue, float duration) =>
        Tweens.To(() => MotionBlurStrength, value => MotionBlurStrength = value, endValue, duration, this);

    /// <summary>
    /// Looks once, on creation, below a child named "Camera", inactive objects included. Without a
    /// camera there the glow comes from the image itself.
    /// </summary>
    protected override void OnCreate() => childCamera = Transform.Find("Camera").OrNull()?.GetComponentInChildren<Camera>(includeInactive: true);

    protected override void OnEnable()
    {
        if (!CheckSupport())
        {
            Enabled = false;
            return;
        }
        // Must come before HasAnyStage is read: if the only stage that is on has an unusable
        // shader, the build clears it and the component turns itself off.
        BuildMaterials();
        Enabled = HasAnyStage;
    }

    /// <summary>
    /// Only the child camera's texture is given back here; the materials stay for the next time and
    /// go in OnDestroy.
    /// </summary>
    protected override void OnDisable() => ReleaseDisplayTexture();

    protected override void OnDestroy() => DestroyResources();

    private void SwitchStage(ref bool stage, bool value)
    {
        // Setting a stage to the value it has costs no rebuild.
        if (stage == value)
            return;
        stage = value;
        // Only marks the materials as outdated. While the component stays enabled, several
        // switches between two draws lead to a single rebuild in RenderImage.
        rebuildResource = true;
        // Turning off the last stage disables the component, and turning on the first enables it
        // again.
        Enabled = HasAnyStage;
    }
}
