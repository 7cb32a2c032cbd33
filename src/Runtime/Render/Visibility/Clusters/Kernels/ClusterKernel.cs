namespace SrpEngine.Cluster;

/// <summary>Records the inputs and the dispatch of one kernel.</summary>
internal readonly struct ClusterKernel(CommandBuffer commands, ComputeShader shader, string name)
{
    private const int GroupSize = 64;

    public ComputeShader Shader => shader;

    public int Index { get; } = shader.FindKernel(name);

    public void Bind(int id, GraphicsBuffer buffer) => commands.SetComputeBuffer(shader, Index, id, buffer);

    public void SetInt(int id, int value) => commands.SetComputeInt(shader, id, value);

    public void DispatchGroups(int count) => commands.Dispatch(shader, Index, count, 1, 1);

    public void DispatchThreads(int count) => DispatchGroups((count + GroupSize - 1) / GroupSize);

    public void DispatchIndirect(GraphicsBuffer arguments) => commands.DispatchIndirect(shader, Index, arguments);
}
