namespace SrpEngine.Cluster;

/// <summary>The shader property ids of the cluster kernels and shaders.</summary>
public static class ClusterShaderID
{
    public static readonly int ClusterVertices = Shader.Id("_ClusterVertices");
    public static readonly int ClusterVerticesCount = Shader.Id("_ClusterVerticesCount");
    public static readonly int ClusterVerticesScale = Shader.Id("_ClusterVerticesScale");
    public static readonly int ClusterVerticesUVScale = Shader.Id("_ClusterVerticesUVScale");
    public static readonly int ClusterIndices = Shader.Id("_ClusterIndices");
    public static readonly int ClusterMaxCount = Shader.Id("_ClusterMaxCount");
    public static readonly int ClusterBatchCount = Shader.Id("_ClusterBatchCount");
    public static readonly int ClusterPerIndicesCount = Shader.Id("_ClusterPerIndicesCount");
    public static readonly int ClusterPerTriangleCount = Shader.Id("_ClusterPerTriangleCount");
    public static readonly int ClusterClusterDataArray = Shader.Id("_ClusterClusterDataArray");
    public static readonly int ClusterCounters = Shader.Id("_ClusterCounters");
    public static readonly int ClusterVisibleList_IN = Shader.Id("_ClsuterVisibleList_IN");
    public static readonly int ClusterVisibleList_OUT = Shader.Id("_ClsuterVisibleList_OUT");
    public static readonly int TriangleVisibleList_IN = Shader.Id("_TriangleVisibleList_IN");
    public static readonly int TriangleVisibleList_OUT = Shader.Id("_TriangleVisibleList_OUT");
    public static readonly int CameraParams = Shader.Id("_ClusterCameraParams");
    public static readonly int CameraPos = Shader.Id("_ClusterCameraPos");
    public static readonly int SizeCullingParams = Shader.Id("_ClusterSizeCullingParams");
    public static readonly int IsUseSizeCulling = Shader.Id("_CusterIsUseSizeCulling");
    public static readonly int ClusterPerObjectDatasCS = Shader.Id("_ClusterPerObjectDatasCS");
    public static readonly int ClusterBatchVisible_IN = Shader.Id("_ClusterBatchVisible_IN");
    public static readonly int ClusterBatchVisible_OUT = Shader.Id("_ClusterBatchVisible_OUT");
    public static readonly int TriangleBatchVisible_OUT = Shader.Id("_TriangleBatchVisible_OUT");
    public static readonly int IndirectBufferWithArgs = Shader.Id("_IndirectBufferWithArgs");
    public static readonly int TriangleIndirectBufferWithArgs = Shader.Id("_TriangleIndirectBufferWithArgs");
    public static readonly int DispatchIndirectBufferWithArgs = Shader.Id("_DispatchIndirectBufferWithArgs");
    public static readonly int ClusterVisibleArrayVS = Shader.Id("_ClusterVisibleArrayVS");
    public static readonly int TriangleVisibleArrayVS = Shader.Id("_TriangleVisibleArrayVS");
    public static readonly int ClusterBatchArray = Shader.Id("_ClusterBatchArray");
    public static readonly int ClusterDataIndicesOffset = Shader.Id("_ClusterDataIndicesOffset");
    public static readonly int ClusterPerMaterial = Shader.Id("ClusterPerMaterial");
    public static readonly int ClusterPerObjectDatasVS = Shader.Id("_ClusterPerObjectDatasVS");
}
