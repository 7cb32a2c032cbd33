using System.Numerics;

namespace SrpEngine;

/// <summary>A ring that spreads from this object ever faster, or closes in on it, and greys and tints the world inside.</summary>
[ScriptType("SrpEngine.SceneEffectGradientSetting")]
public sealed class SceneEffectGradientSetting : Behaviour, IFeature, IFeatureTrigger
{
    private const float MAX_DISTANCE = 10_000_000f;
    private const float ClosedRadius = 0.001f;

    /// <summary>The frames a second for which the speed is authored.</summary>
    private const float ReferenceFrameRate = 60f;

    private const string Keyword = "ENABLE_SCENE_GRADIENT";

    private static readonly int RangeId = Shader.Id("_SceneGradRangeData");
    private static readonly int EdgeColorId = Shader.Id("_SceneGradEdgeColor");
    private static readonly int ColorId = Shader.Id("_SceneGradColor");
    private static readonly int CenterId = Shader.Id("_SceneGradCenter");

    [ScriptMember] public float grayScale = 1f;
    [ScriptMember] public Color sceneColor = new(0.5f, 0.5f, 0.5f);
    [ScriptMember] public Color edgeColor = Color.White;
    [ScriptMember] public float edgePow = 2f;
    [ScriptMember] public float edgeWidth = 10f;
    [ScriptMember] public float edgeMoveSpeed = 1f;
    [ScriptMember] public bool isReverse;
    [ScriptMember] public float reverseSpeed = 1f;

    /// <summary>The radius from which a reversed ring closes.</summary>
    public float reverseDistance = 2000f;

    private readonly Override<string, bool> keyword = new(Shader.KeywordState);

    private float edgeMoveDistance;
    private float startTime;
    private float lastTime;
    private bool lastDir;

    [ScriptMember] public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.SingleInPassEvent;

    [ScriptMember] public bool OnCheckTrigger(PipelineContext pipelineContext) => true;

    [ScriptMember]
    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        var now = Time.Now;
        if (isReverse != lastDir)
        {
            (lastDir, startTime, lastTime) = (isReverse, now, now);
            if (isReverse)
                edgeMoveDistance = reverseDistance;
        }
        if (edgeMoveDistance < MAX_DISTANCE)
        {
            edgeMoveDistance += isReverse
                ? (ClosedRadius - edgeMoveDistance) * Math.Clamp((now - lastTime) * reverseSpeed, 0f, 1f)
                : edgeMoveSpeed * (SumOfSquares(now - startTime) - SumOfSquares(lastTime - startTime));
        }
        lastTime = now;
        Publish(edgeMoveDistance);
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.PipelineDispose)
            Publish(0f);
    }

    protected override void OnEnable()
    {
        startTime = lastTime = Time.Now;
        (edgeMoveDistance, lastDir) = (0f, isReverse);

        // The profile may keep the feature from running, and an earlier ring must not show then.
        Publish(0f);
        keyword.Set(Keyword, true);
        Features.Instance.AddFeature(this, CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass, isExecuteInEditMode: true, this);
    }

    protected override void OnDisable()
    {
        keyword.Clear();
        Features.Instance.RemoveFeature(this);
    }

    /// <summary>Adds the squares of the times of all frames until then, at the reference frame rate.</summary>
    private static float SumOfSquares(float time)
    {
        var frames = time * ReferenceFrameRate;
        return frames * (frames + 1f) * (2f * frames + 1f) / (6f * ReferenceFrameRate * ReferenceFrameRate);
    }

    private void Publish(float radius)
    {
        Shader.SetGlobalColor(EdgeColorId, edgeColor);
        Shader.SetGlobalColor(ColorId, sceneColor);
        Shader.SetGlobalVector(RangeId, new Vector4(Math.Max(radius, 0f), edgeWidth, edgePow, grayScale));
        Shader.SetGlobalVector(CenterId, new Vector4(Transform.Position, 0f));
    }
}
