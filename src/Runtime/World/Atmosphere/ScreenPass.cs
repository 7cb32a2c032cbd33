namespace SrpEngine;

/// <summary>Redraws the camera's frame through a material.</summary>
internal static class ScreenPass
{
    /// <summary>The frame so far is the material's "_MainTex". Does nothing without a material.</summary>
    public static void Run(PipelineContext context, string name, Material? material, int pass)
    {
        if (material != null)
            RenderPipelineUtil.BlitToNextIntermediate(context, CommandBuffer.Get(name), material, pass);
    }
}
