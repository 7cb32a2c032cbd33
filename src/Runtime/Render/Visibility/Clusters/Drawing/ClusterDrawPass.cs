namespace SrpEngine.Cluster;

/// <summary>Draws the visible clusters in colour.</summary>
internal static class ClusterDrawPass
{
    private const ObjectData Lighting =
        ObjectData.LightProbe | ObjectData.ReflectionProbes | ObjectData.Lightmaps | ObjectData.LightData | ObjectData.OcclusionProbe;

    public static void DrawOpaque(PipelineContext context, ClusterContext clusters, PropertyBlock block)
    {
        var size = context.clusterSetting.cullingSize;
        var commands = CommandBuffer.Get("CSCulster(GPUDriven)");
        ClusterBatching.Record(context, clusters, commands, size.useSizeCulling ? size.sizeSetting : null);
        ClusterDrawUtility.DrawPass(context, clusters, commands, new ClusterDrawSetting(Lighting, ClusterCore.PassNameForward, IgnoreAlphaTest: false), block);
        context.Run(commands);
    }
}
