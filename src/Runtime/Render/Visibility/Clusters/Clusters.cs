using SrpEngine.Modules;

namespace SrpEngine.Cluster;

/// <summary>Draws a scene's baked geometry as triangle clusters that the GPU culls and batches.</summary>
public sealed class Clusters : SteppedModule<Clusters>
{
    private readonly PropertyBlock materialPropertyBlock = new();

    private ReflectionProbe[] mapProbes = [];
    private ClusterRooms? rooms;

    /// <summary>The GPU objects; made at the first draw.</summary>
    private ClusterTextures? textures;
    private ClusterContext? clusterContext;
    private bool isCulled;
    private bool? hasEnoughBuffers;

    /// <summary>What is drawn; there is one asset at a time.</summary>
    public ClusterData? clusterData { get; private set; }

    /// <param name="data">The geometry; null for none.</param>
    /// <param name="probes">The reflection probes that came with it.</param>
    public void SetClusterData(ClusterData? data, params ReflectionProbe[] probes)
    {
        (clusterData, mapProbes) = (data, probes);
        rooms = null;
        SetDirty();
    }

    /// <summary>Releases the buffers, materials and texture arrays; the next draw makes them anew.</summary>
    public void SetDirty()
    {
        ReleaseContext();
        textures?.Destroy();
        textures = null;
    }

    public override void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.PipelineDispose)
            SetDirty();
        else if (processStep == ProcessStep.CamerRenderEnd)
            isCulled = false;
    }

    public bool IsCanUseCluster(PipelineContext context) =>
        (context.isMainCamera || context.isEditModeCamera) && context.clusterSetting.useCluster && clusterData != null && clusterData.IsValid()
        && HasEnoughBuffers();

    public void DrawOpaque(PipelineContext pipelineContext)
    {
        if (!IsCanUseCluster(pipelineContext))
            return;
        var clusters = TryCulling(pipelineContext);
        var earlyZ = pipelineContext.clusterSetting.earlyZ;
        if (earlyZ.useEarlyZ)
            ClusterDepthPass.Draw(pipelineContext, clusters, materialPropertyBlock, isEarlyZ: true);
        ClusterDrawPass.DrawOpaque(pipelineContext, clusters, materialPropertyBlock);
    }

    /// <summary>Adds the clusters to a depth map that is drawn ahead of the opaque objects.</summary>
    public void PreDrawDepthMap(PipelineContext pipelineContext)
    {
        if (IsCanUseCluster(pipelineContext))
            ClusterDepthPass.Draw(pipelineContext, TryCulling(pipelineContext), materialPropertyBlock, isEarlyZ: false);
    }

    /// <summary>OpenGL guarantees fewer buffers than the culling kernels have.</summary>
    private bool HasEnoughBuffers()
    {
        const int needed = 12;
        if (hasEnoughBuffers is { } known)
            return known;
        var allowed = GraphicsCapabilities.ComputeBuffers;
        if (allowed < needed)
            Log.Warning($"Cluster geometry isn't drawn: it needs {needed} buffers in a compute shader, and the graphics driver allows {allowed}.");
        hasEnoughBuffers = allowed >= needed;
        return hasEnoughBuffers.Value;
    }

    protected override void OnDispose()
    {
        SetClusterData(null);
        materialPropertyBlock.Clear();
    }

    /// <summary>Culls once for each camera.</summary>
    private ClusterContext TryCulling(PipelineContext context)
    {
        rooms ??= new ClusterRooms(clusterData!, mapProbes);
        if (context.clusterSetting.isDirty)
            SetDirty();
        context.clusterSetting.isDirty = false;
        if (!isCulled && rooms.HaveChanged())
            ReleaseContext();
        textures ??= new ClusterTextures(clusterData!);
        clusterContext ??= new ClusterContext(rooms, rooms.Split(textures), textures);
        if (!isCulled)
            ClusterCulling.Culling(context, clusterContext);
        isCulled = true;
        return clusterContext;
    }

    private void ReleaseContext()
    {
        clusterContext?.Release();
        clusterContext = null;
        isCulled = false;
    }
}
