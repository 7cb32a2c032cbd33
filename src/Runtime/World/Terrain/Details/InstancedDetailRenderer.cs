namespace SrpEngine.Terrain;

/// <summary>What the CPU and the GPU renderer of details share: meshes and passes for three LODs, and the frame of their draws.</summary>
public abstract class InstancedDetailRenderer(TerrainDetailObj detailObject, SRPTerrainData terrainData) : TerrainDetailRenderer(detailObject, terrainData)
{
    protected const int LodLevels = TerrainDetailCullings.LodLevels;

    private static readonly string[] ColorPasses = [ShaderPassName.Forward, ShaderPassName.Forward_Mid, ShaderPassName.Forward_Low];
    private static readonly string[] DepthPasses = [ShaderPassName.DepthOnly, ShaderPassName.DepthOnly_Mid, ShaderPassName.DepthOnly_Low];

    protected readonly Mesh[] lodMeshs = new Mesh[LodLevels];

    /// <summary>Whether it may draw for the current camera.</summary>
    protected bool isPrepared;

    private readonly int[] lodShaders = new int[LodLevels];
    private readonly int[] depthOnlyLodShaders = new int[LodLevels];
    private readonly PropertyBlock propertyBlock = new();

    public override void Release(PipelineContext pipelineContext) => isPrepared = false;

    protected bool IsDraw(PipelineContext context) => Terrains.DrawsFor(context) && !context.terrainSetting.detail.analyze.off && detailObject.IsGroundShown && (!isDirty || CheckValid());

    protected bool HasPrePass(PipelineContext context) => depthOnlyLodShaders[0] >= 0 && context.terrainSetting.detail.usePreZPass;

    /// <summary>Gives a LOD its own mesh and its own passes where they are wanted and exist, and otherwise those of LOD 0.</summary>
    protected void SetUpLod(int lod, bool useMeshLod, bool useShaderLod)
    {
        var ownMesh = useMeshLod ? GetLodMesh(lod) : null;
        lodMeshs[lod] = ownMesh.OrNull() ?? mesh!;
        lodShaders[lod] = Math.Max(FindPass(ColorPasses, useShaderLod ? lod : 0), 0);
        depthOnlyLodShaders[lod] = FindPass(DepthPasses, useShaderLod ? lod : 0);
    }

    protected Mesh? GetLodMesh(int lod) => lod switch
    {
        0 => mesh,
        1 => detailObject.meshLod1,
        _ => detailObject.meshLod2,
    };

    protected void DrawDepth(PipelineContext context, string name) => Submit(context, CommandBuffer.Get(name), depthOnlyLodShaders, block: null);

    protected void DrawColor(PipelineContext context, string name)
    {
        var hasPrePass = HasPrePass(context);
        UpdateMaterialProperty(hasPrePass);
        var commands = CommandBuffer.Get(name);
        commands.SetKeyword(ShaderKeywordStrings.OffAlphaTest, hasPrePass);
        Submit(context, commands, lodShaders, propertyBlock);
    }

    /// <summary>Records the draws of all visible instances; <paramref name="passes"/> has the pass of each shader LOD.</summary>
    protected abstract void DrawBatches(PipelineContext context, CommandBuffer commands, int[] passes, PropertyBlock? block);

    private static void ApplyTouchEffect(CommandBuffer commands)
    {
        commands.DisableKeyword(TerrainKeyword.KEYWORD_ENABLE_TERRAIN_EFFECT_TOUCH);
        var effects = ListPool<ITerrainEffect>.Get();
        TerrainEffects.Instance.GetEffect(TerrainEffectType.Touch, effects);
        foreach (var effect in effects)
            effect.ApplyEffect(commands);
        ListPool<ITerrainEffect>.Release(effects);
    }

    private void Submit(PipelineContext context, CommandBuffer commands, int[] passes, PropertyBlock? block)
    {
        ApplyTouchEffect(commands);
        DrawBatches(context, commands, passes, block);
        commands.DisableKeyword(TerrainKeyword.KEYWORD_ENABLE_TERRAIN_EFFECT_TOUCH);
        context.Run(commands);
    }

    /// <summary>The depth state goes into the block, because ordinary renderers may share the material.</summary>
    private void UpdateMaterialProperty(bool hasPrePass)
    {
        propertyBlock.Clear();
        LightProbeUtility.SampleLightProbe(detailObject.SpwanOrignalPosWS + terrainData.DetailOffset, propertyBlock);
        ForwardLight.UpdateMaterialBlock(propertyBlock);
        propertyBlock.SetInt(ShaderProperties.ZWrite, hasPrePass ? 0 : 1);
        propertyBlock.SetInt(ShaderProperties.ZTest, TerrainUtility.DepthTest(hasPrePass));
    }

    private int FindPass(string[] names, int lod) => material!.FindPass(names[lod]) is >= 0 and var pass ? pass : material.FindPass(names[0]);
}
