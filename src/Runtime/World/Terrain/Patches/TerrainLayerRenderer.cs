using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>The base of the two patch renderers: it owns a layer's material and builds its collider.</summary>
public abstract partial class TerrainLayerRenderer(TerrainLayer terrainLayer, SRPTerrainData terrainData) : ITerrainDrawPass
{
    protected readonly SRPTerrainData terrainData = terrainData;
    protected readonly TerrainLayer terrainLayer = terrainLayer;

    /// <summary>The passes of near and of distant patches.</summary>
    protected readonly int[] shaderPass = new int[2];
    protected bool isDirty = true;

    /// <summary>Whether it draws for the current camera.</summary>
    protected bool isPrepared;

    private bool isOverrideMaterial;
    private bool hasReportedPath;

    /// <summary>Null until the first camera.</summary>
    protected internal Material? material { get; private set; }

    protected Vector3 terrainPos => terrainLayer.layerObject!.Transform.Position;

    /// <summary>Quads along a side of the finest patch mesh: a power of two, and at most one a metre.</summary>
    protected int BaseResolution => 1 << BitOperations.Log2((uint)Math.Max(Math.Min(terrainData.patchSize.X, terrainData.patchSize.Y), 1));

    public void SetDirty() => isDirty = true;

    public void Prepare(PipelineContext pipelineContext)
    {
        isPrepared = IsDraw(pipelineContext);
        if (!isPrepared)
            return;
        TryCreateMaterial(pipelineContext);
        TryUpdateTerrainCollider();
        shaderPass[0] = material.FindPass(ShaderPassName.Forward);
        shaderPass[1] = material.FindPass(ShaderPassName.Forward_Mid) is >= 0 and var mid ? mid : shaderPass[0];
        OnPrepare(pipelineContext);
        isDirty = false;
    }

    public virtual void PreDraw(PipelineContext pipelineContext)
    {
    }

    public abstract void Draw(PipelineContext pipelineContext);

    public void Release(PipelineContext pipelineContext) => isPrepared = false;

    public virtual void Dispose()
    {
        if (!isOverrideMaterial)
            EngineObject.DestroyNow(material);
        material = null;
        isPrepared = false;
    }

    /// <summary>Updates resources for a camera that will draw this layer; <see cref="isDirty"/> is cleared afterwards.</summary>
    protected abstract void OnPrepare(PipelineContext context);

    /// <summary>Gives the layer's object a collider with a height field of its own, while the renderer is dirty.</summary>
    internal void TryUpdateTerrainCollider()
    {
        var layerObject = terrainLayer.layerObject;
        if (!isDirty || layerObject == null || !terrainData.HasValidSize)
            return;
        EngineObject.Destroy(layerObject.GetComponent<MeshCollider>());
        layerObject.GetOrAddComponent<HeightFieldCollider>().Field = terrainData.heightmap.GetField(terrainData.terrainSize);
    }

    /// <summary>Sets the globals that place and shape the patches.</summary>
    protected void SetTerrainGlobals(CommandBuffer commands, Texture? heights)
    {
        commands.DisableKeyword(TerrainKeyword.KEYWORD_ENABLE_TERRAIN_CBUFFER);
        commands.SetGlobalTexture(TerrainShaderID.HeightmapTexture, heights);
        commands.SetGlobalTexture(TerrainShaderID.NormalmapTexture, terrainData.heightmap.normalmap);
        commands.SetGlobalVector(TerrainShaderID.TerrainPos, new Vector4(terrainPos, 0f));
        commands.SetGlobalVector(TerrainShaderID.TerrainSize, new Vector4(terrainData.terrainSize, 0f));
        commands.SetGlobalVector(TerrainShaderID.PatchSize, new Vector4(terrainData.patchSize.X, terrainData.patchSize.Y, 0f, 0f));
        commands.SetGlobalInt(TerrainShaderID.HeightmapResoulution, terrainData.heightmap.heightmapResolution);
        if (terrainLayer.maskTexture == null)
            return;
        if (terrainData.enableCausticsTex)
        {
            commands.SetGlobalTexture(TerrainShaderID.CausticsTexture, terrainData.causticsTex);
            commands.SetGlobalVectorArray(TerrainShaderID.CausticsFlowArray, terrainData.causticsArray);
        }
        else
        {
            commands.SetGlobalVector(TerrainShaderID.CausticsFlow, terrainData.causticsFlow);
        }
    }

    private bool IsDraw(PipelineContext context)
    {
        if (context.terrainSetting.patch.analyze.off || !terrainData.HasValidSize)
            return false;
        var layerObject = terrainLayer.layerObject;
        if (layerObject != null)
            return layerObject.ActiveInHierarchy;
        if (!hasReportedPath && !string.IsNullOrEmpty(terrainLayer.layerPath))
            Log.Warning($"The ground of terrain '{terrainData.Name}' isn't drawn while there is no active object '{terrainLayer.layerPath}'.");
        hasReportedPath = true;
        return false;
    }

    [MemberNotNull(nameof(material))]
    private void TryCreateMaterial(PipelineContext context)
    {
        if (material != null)
            return;
        isOverrideMaterial = terrainData.overrideMaterial != null;
        material = terrainData.overrideMaterial.OrNull() ?? new Material(context.terrainSetting.patch.shader);
        material.EnableInstancing = true;
    }
}
