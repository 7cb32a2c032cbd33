/// <summary>Points the shadow projector below it at a model in the UI, along the light below it.</summary>
[ScriptType]
public sealed class UI3DShadow : Behaviour
{
    private ShadowProjector? shadowProjector;

    [ScriptMember]
    public void SetTarget(Transform? target) => shadowProjector.OrNull()?.SetTarget(target);

    protected override void OnCreate()
    {
        shadowProjector = GetComponentInChildren<ShadowProjector>();
        if (shadowProjector == null || GetComponentInChildren<Light>(includeInactive: true) is not { } light)
            return;
        shadowProjector.SetLightForward(light.Transform.Forward);
        shadowProjector.SetCullingMasks([nameof(GameLayers.UI3D)]);
        shadowProjector.SetIsReplaceShadow(false);
    }
}
