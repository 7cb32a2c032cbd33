namespace SrpEngine;

/// <summary>Has the <see cref="Projector"/> on its object lay the shadows of some layers on what the main camera sees, while it is enabled.</summary>
public sealed class ProjectedShadow : Behaviour
{
    /// <summary>A bit for each layer that casts.</summary>
    public uint casterLayers;

    /// <summary>What the casters are drawn with, usually "SrpEngine/ProjectedShadowCaster".</summary>
    public Material? casterMaterial;

    /// <summary>The size of the shadow texture, relative to the camera's.</summary>
    public RtDimensionSize size = RtDimensionSize.Percent50;

    private readonly ShaderCheck check = new("projected shadow");
    private readonly ShadowProject pass = new();

    protected override void OnEnable()
    {
        var projector = GetComponent<Projector>();
        if (projector == null)
        {
            Log.Error("A ProjectedShadow needs a Projector on its object.", this);
            return;
        }
        pass.SetProjector(projector, casterLayers, casterMaterial, size);
        if (check.Passes(projector.Material == null ? null : casterMaterial))
            Features.Instance.AddFeature(pass, CameraTagFlag.MainCamera, PassEvent.AfterRenderingOpaques);
    }

    protected override void OnDisable() => Features.Instance.RemoveFeature(pass);
}
