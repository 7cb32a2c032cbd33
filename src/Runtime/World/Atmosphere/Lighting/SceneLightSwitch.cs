/// <summary>Switches a scene between a warm and a cool set of lights and ambient settings.</summary>
[ScriptType]
public sealed class SceneLightSwitch : Behaviour
{
    public LightData warm = new();
    public LightData cool = new();

    [ScriptMember]
    public void ActiveWarm() => Switch(cool, warm);

    [ScriptMember]
    public void ActiveCool() => Switch(warm, cool);

    /// <summary>
    /// The old group goes off before the new one comes on, so two different groups are not lit
    /// together. If both sets name the same group, it ends up active, because switching on comes
    /// last.
    /// </summary>
    private static void Switch(LightData from, LightData to)
    {
        from.lightGroup.OrNull()?.SetActive(false);
        // Written straight to the scene without keeping the earlier values; going back means
        // switching to the other set, which must therefore be filled in completely.
        SceneEnvironment.AmbientMode = to.ambientMode;
        SceneEnvironment.AmbientIntensity = to.ambientIntensity;
        SceneEnvironment.AmbientLight = to.ambientLight;
        SceneEnvironment.AmbientSky = to.ambientSkyColor;
        SceneEnvironment.AmbientEquator = to.ambientEquatorColor;
        SceneEnvironment.AmbientGround = to.ambientGroundColor;
        SceneEnvironment.Reflection = to.customReflection;
        SceneEnvironment.Fog = to.fog;
        to.lightGroup.OrNull()?.SetActive(true);
    }

    /// <summary>One set of lights with its ambient settings.</summary>
    [Saved]
    public sealed class LightData
    {
        public AmbientMode ambientMode;
        public float ambientIntensity;
        public Color ambientLight;
        public Color ambientSkyColor;
        public Color ambientEquatorColor;
        public Color ambientGroundColor;
        public Cubemap? customReflection;
        public bool fog;
        /// <summary>
        /// May be null; the ambient settings then change alone.
        /// </summary>
        public GameObject? lightGroup;
    }
}
