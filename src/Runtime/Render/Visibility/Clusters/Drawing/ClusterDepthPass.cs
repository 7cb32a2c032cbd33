namespace SrpEngine.Cluster;

/// <summary>Draws the depth of the visible clusters.</summary>
internal static class ClusterDepthPass
{
    /// <summary>As early Z it may leave out small and alpha-tested clusters; otherwise it draws what the forward pass does.</summary>
    public static void Draw(PipelineContext context, ClusterContext clusters, PropertyBlock block, bool isEarlyZ)
    {
        var (earlyZ, forward) = (context.clusterSetting.earlyZ, context.clusterSetting.cullingSize);
        var commands = CommandBuffer.Get("CSCulster DepthPass(GPUDriven)");

        // Depth without colour would leave a hole, so it never draws more than the forward pass.
        var size = isEarlyZ && earlyZ.useSizeCulling ? earlyZ.sizeSetting : forward.useSizeCulling ? forward.sizeSetting : null;
        ClusterBatching.Record(context, clusters, commands, size);
        var setting = new ClusterDrawSetting(ObjectData.None, ClusterCore.PassNameDepthOnly, isEarlyZ && !earlyZ.includeAlphaTest);
        ClusterDrawUtility.DrawPass(context, clusters, commands, setting, block);
        context.Run(commands);
    }
}
