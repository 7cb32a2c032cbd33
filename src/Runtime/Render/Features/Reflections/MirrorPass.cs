/*
 * Draws a reflection by mirroring the camera, culling again for the mirrored view and rendering
 * the result into a colour target. Execute swaps the new culling results into the pipeline context
 * for the time of the draw and puts the camera's own back afterwards. SetPlane has to supply a
 * transform first, or nothing is drawn. The target is the owner's if SetOverrideDestRt gave one,
 * otherwise a texture acquired at the chosen size.
 */
using System.Numerics;
using SrpEngine.Feature;

namespace SrpEngine;

/// <summary>Culls and draws the scene mirrored in a plane, into "_ReflectTexture" or a target of its owner's.</summary>
public abstract class MirrorPass : RenderObjects
{
    private const int DepthBits = 16;

    protected Transform? transform;

    /// <summary>How far above the plane the reflection begins, in metres.</summary>
    protected float clipPlaneOffset = 0.07f;

    /// <summary>The plane's normal; null is the transform's up direction.</summary>
    protected Vector3? normalDir;

    protected bool isPerformance;

    private readonly RenderTargetHandle rtHandle = new("_ReflectTexture");
    /// <summary>
    /// What the pass asks of the camera unless SetAttributeFlag replaces it.
    /// </summary>
    private AttributeFlag attributeFlag = AttributeFlag.Intermediate;
    private RtDimensionSize rtDimensionSize = RtDimensionSize.Full;
    private TargetId overrideDestRt;

    public void SetPlane(Transform? transform, float clipPlaneOffset, Vector3? normalDir = null) =>
        (this.transform, this.clipPlaneOffset, this.normalDir) = (transform, clipPlaneOffset, normalDir);

    public void SetAttributeFlag(AttributeFlag flag) => attributeFlag = flag;

    public void SetOverrideDestRt(TargetId target) => overrideDestRt = target;

    public void SetRtDimensionSize(RtDimensionSize size) => rtDimensionSize = size;

    /// <summary>Switches to simple culling and to one shader pass without per-object data.</summary>
    public void ImprovePerformance(string passName)
    {
        isPerformance = true;
        // The named pass replaces the tags in the list, so renderers are matched by it alone.
        shaderTagIdList.Clear();
        shaderTagIdList.Add(PassTag.Id(passName));
    }

    public override AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => attributeFlag;

    public override void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (transform == null)
            return;
        // Kept because the context's results are replaced below, and passes after this one expect
        // those of the camera.
        var cameraResults = pipelineContext.cullingResults;
        ReflectionUtility.BeginMirror(pipelineContext, "Reflection", normalDir ?? transform.Up, transform.Position, clipPlaneOffset);
        try
        {
            // Has to follow BeginMirror, so that culling works on the mirrored view: the
            // reflection can show objects that the camera itself doesn't see.
            pipelineContext.cullingResults = RenderPipelineUtil.GetCullingResults(pipelineContext, isPerformance, isReflection: true);
            // A texture is acquired just when there is no override, so an owner's target costs no
            // extra memory.
            var target = overrideDestRt.IsNone ? AcquireTexture(pipelineContext) : overrideDestRt;
            RenderTarget.Instance.PushColorRt(pipelineContext, target, RenderBufferAction.ColorOnlyStoreClearAll, RenderBufferAction.DepthMemoryless);
            Render(pipelineContext);
            RenderTarget.Instance.Pop(pipelineContext);
        }
        finally
        {
            // In a finally block, so that an exception in culling or drawing can't leave later
            // passes with mirrored results or a mirrored camera.
            pipelineContext.cullingResults = cameraResults;
            ReflectionUtility.EndMirror(pipelineContext);
        }
    }

    private TargetId AcquireTexture(PipelineContext context)
    {
        var cmd = CommandBuffer.Get("Reflection");
        cmd.AcquireTarget(rtHandle.id, RenderTextures.GetColorRtDescriptor(context, rtDimensionSize, needAlpha: false) with { DepthBits = DepthBits });
        context.Run(cmd);
        return rtHandle.Identifier();
    }
}
