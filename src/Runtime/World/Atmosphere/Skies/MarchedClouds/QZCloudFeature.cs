/*
 * Renders the clouds at a quarter of the width and height, then merges them with the previous
 * full-size result into the other full-size buffer. Execute first lets the QZCloudObj advance its
 * jitter and fill the material, then ensures the targets, swaps the two full buffers, and records
 * the march and merge passes. The finished buffer becomes the dome material's main texture.
 * Targets are kept between frames until ReleaseBuffers returns them.
 */
using SrpEngine;

/// <summary>Marches a sixteenth of the cloud texture in each frame, and merges that into the result of earlier frames.</summary>
public sealed class QZCloudFeature(QZCloudObj qZCloudObj) : IFeature
{
    private const int MarchPass = 0;
    private const int MergePass = 1;
    private const int BlockSize = 4;

    private static readonly int LowResolutionId = Shader.Id("_uLowresCloudTex");
    private static readonly int PreviousId = Shader.Id("_uPreviousCloudTex");
    private static readonly string[] FullBufferNames = ["fullCloudBuff0", "fullCloudBuff1"];

    /// <summary>
    /// History and output: the buffer written in one frame is the one read in the next.
    /// </summary>
    private readonly RenderTexture?[] fullCloudsBuffer = new RenderTexture?[2];
    private RenderTexture? lowResCloudsBuffer;
    private int fullBufferIndex;

    public void Execute(SrpEngine.PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (qZCloudObj == null || qZCloudObj.mat == null)
            return;
        var material = qZCloudObj.mat;
        // At least one block, so that the division below cannot yield a target of size zero.
        var size = Math.Max(qZCloudObj.Resolution, BlockSize);
        qZCloudObj.UpdateMatProperty();
        // A size of 2048 gives 512 x 512 here, one pixel for each 4 x 4 block.
        QZRTUtil.EnsureRenderTarget(ref lowResCloudsBuffer, size / BlockSize, size / BlockSize, RenderTextureFormat.ARGBFloat, FilterMode.Point, "quarterCloudBuff");
        var isNew = false;
        // The |= operator does not short-circuit, so both buffers are ensured even when the first
        // is already new.
        for (var i = 0; i < fullCloudsBuffer.Length; i++)
            isNew |= QZRTUtil.EnsureRenderTarget(ref fullCloudsBuffer[i], size, size, RenderTextureFormat.ARGBHalf, FilterMode.Bilinear, FullBufferNames[i]);

        // From 0 the index becomes 1: buffer 1 is read and buffer 0 written. The next frame it
        // returns to 0 and reads the buffer 0 just written.
        fullBufferIndex ^= 1;
        var (previous, next) = (fullCloudsBuffer[fullBufferIndex], fullCloudsBuffer[fullBufferIndex ^ 1]);
        var commands = CommandBuffer.Get("Render Clouds");
        commands.Blit(TargetId.None, lowResCloudsBuffer, material, MarchPass);
        // A target from the pool holds anything; the coarse clouds stand in for the missing history.
        if (isNew)
            commands.Blit(lowResCloudsBuffer, previous);
        material.SetTexture(LowResolutionId, lowResCloudsBuffer);
        material.SetTexture(PreviousId, previous);
        commands.Blit(previous, next, material, MergePass);
        RenderPipelineUtil.RunAndRevertTarget(pipelineContext, commands);
        if (qZCloudObj.matRender != null)
            qZCloudObj.matRender.MainTexture = next;
    }

    internal void ReleaseBuffers()
    {
        RenderTexture.ReleaseTemporary(ref lowResCloudsBuffer);
        foreach (ref var buffer in fullCloudsBuffer.AsSpan())
            RenderTexture.ReleaseTemporary(ref buffer);
    }
}
