namespace SrpEngine;

/// <summary>Has the scene's materials compute height fog while the main camera draws.</summary>
public sealed class SrpMatHeightFog : Behaviour, IFeature
{
    private const string Keyword = "ENABLE_HEIGHT_FOG";
    private const string CommandName = "SetHeightfog";

    public Color heightColor = Color.Clear;
    public float fogDensity = 1f;

    /// <summary>The weight of height: 0 fogs by distance alone.</summary>
    public float fogRate = 0.5f;

    public float heightStart = 212.5f;
    public float heightEnd = 360.9f;
    public float heightRate = 1.8f;
    public float depthStart = 50f;
    public float depthEnd = 473.13f;
    public float depthRate = 2.36f;

    // The shaders hold the values of one fog; another one, older or newer, has to publish its own again.
    private static SrpMatHeightFog? published;

    private bool isDirt = true;

    /// <summary>Has changed values published to the shaders.</summary>
    public void SetDirt() => isDirt = true;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.SingleInPassEvent;

    // The keyword is switched on only here, so that it is never on without values.
    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep is not (ProcessStep.CameraRenderBegin or ProcessStep.CamerRenderEnd))
            return;
        UpdateProperties(pipelineContext);
        RenderPipelineUtil.SetKeyword(pipelineContext, CommandName, Keyword, processStep == ProcessStep.CameraRenderBegin);
    }

    public void UpdateProperties(PipelineContext context)
    {
        if (isDirt || published != this)
            SetProperties(context);
        (isDirt, published) = (false, this);
    }

    protected override void OnEnable()
    {
        isDirt = true;
        Features.Instance.AddFeature(this, CameraTagFlag.MainCamera, PassEvent.AfterRenderingOpaques, isExecuteInEditMode: true);
    }

    protected override void OnDisable()
    {
        Shader.DisableKeyword(Keyword);
        Features.Instance.RemoveFeature(this);
    }

    private void SetProperties(PipelineContext context)
    {
        var cmd = CommandBuffer.Get(CommandName);
        cmd.SetGlobalColor(Shader.Id("_FogHightColor"), heightColor);
        cmd.SetGlobalFloat(Shader.Id("_FogDensity"), fogDensity);
        cmd.SetGlobalFloat(Shader.Id("_FogRate"), fogRate);
        cmd.SetGlobalFloat(Shader.Id("_FogHightStart"), heightStart);
        cmd.SetGlobalFloat(Shader.Id("_FogHightEnd"), heightEnd);
        cmd.SetGlobalFloat(Shader.Id("_FogHightRate"), heightRate);
        cmd.SetGlobalFloat(Shader.Id("_FogDepthStart"), depthStart);
        cmd.SetGlobalFloat(Shader.Id("_FogDepthEnd"), depthEnd);
        cmd.SetGlobalFloat(Shader.Id("_FogDepthRate"), depthRate);
        context.Run(cmd);
    }
}
