using System.Numerics;

namespace SrpEngine.Modules;

/// <summary>Draws a scene's baked instance lists, such as rocks and props, with one instanced draw each.</summary>
[OutlivesRestart]
public sealed class GPUInstances : Singleton<GPUInstances>, IRenderModule
{
    private readonly ObjectPool<GPUInstancing> pool = new(static item => item.Clear());
    private readonly Dictionary<int, GPUInstancing> instancingInfoDic = [];
    private int incKey;

    public void Initialize()
    {
        // Nothing to register: the draw pass calls this module itself.
    }

    public void Dispose()
    {
        foreach (var key in instancingInfoDic.Keys.ToArray())
            RemoveInstancing(key);
    }

    /// <param name="mesh">Its first sub-mesh is drawn.</param>
    /// <param name="material">The material of all instances.</param>
    /// <param name="matrices">The object-to-world matrix of each instance.</param>
    /// <param name="oddNegativeScaling">Whether the instances are mirrored.</param>
    /// <param name="lightmapIndex">The index in the lightmap table; negative without a lightmap.</param>
    /// <param name="lightmapScaleOffsets">Each instance's region of the lightmap.</param>
    /// <returns>The key for <see cref="RemoveInstancing"/>.</returns>
    /// <exception cref="ArgumentException">A lightmapped list has fewer regions than instances.</exception>
    public int AddInstancing(Mesh mesh, Material material, Matrix4[] matrices, bool oddNegativeScaling, int lightmapIndex, List<Vector4>? lightmapScaleOffsets)
    {
        var regionCount = lightmapScaleOffsets?.Count ?? 0;
        if (lightmapIndex >= 0 && regionCount < matrices.Length)
            throw new ArgumentException($"{matrices.Length} instances of {mesh} have only {regionCount} lightmap regions.");
        var item = pool.Get();
        item.mesh = mesh;
        item.material = material;
        item.matrices = matrices;
        item.oddNegativeScaling = oddNegativeScaling;
        item.lightmapIndex = lightmapIndex;
        item.lightmapScaleOffset = lightmapScaleOffsets;
        instancingInfoDic[++incKey] = item;
        return incKey;
    }

    public void RemoveInstancing(int key)
    {
        if (instancingInfoDic.Remove(key, out var item))
            pool.Release(item);
    }

    public void Draw(PipelineContext pipelineContext)
    {
        if (instancingInfoDic.Count == 0 || !SystemInfos.IsSupportsInstancing() || !(pipelineContext.isMainCamera || pipelineContext.isEditModeCamera))
            return;
        var commands = CommandBuffer.Get("GPUInstances");
        foreach (var item in instancingInfoDic.Values)
        {
            item.TryUpdate();
            item.DrawForwardPass(commands);
        }
        GPUInstancing.SetLightmapKeywords(commands, lightmap: null);
        commands.SetInvertCulling(Graphics.InvertCulling);
        pipelineContext.Run(commands);
    }
}
