using System.Numerics;

namespace SrpEngine.Terrain;

// Fills the material and the property block: splats, depth state and lighting.
public abstract partial class TerrainLayerRenderer
{
    protected readonly PropertyBlock propertyBlock = new();

    /// <summary>Whether the last <see cref="UpdateMaterialProperty"/> found a lightmap.</summary>
    protected bool IsLightmapped { get; private set; }

    protected void UpdateMaterialProperty(PipelineContext context, bool isSampleLightProbe, bool usePreZPass, bool isCpuTerrain)
    {
        var target = material!;
        propertyBlock.Clear();
        UpdateLayerProperty();
        target.SetInt(ShaderProperties.ZWrite, usePreZPass ? 0 : 1);
        target.SetInt(ShaderProperties.ZTest, TerrainUtility.DepthTest(usePreZPass));
        terrainData.terrainSplats.ApplyForRendering(target);
        UpdateLightmapMaterialProperty(target, isCpuTerrain);

        ReflectionProbeUtility.SampleReflectionProbe(context, propertyBlock);
        ReflectionProbeUtility.SelectVariant(target, propertyBlock);
        ForwardLight.UpdateMaterialBlock(propertyBlock);
        target.SetKeyword("NO_OBJECT_LIGHTS", context.additionalLightCount == 0);
        target.SetKeyword("GRADIENT_AMBIENT", isSampleLightProbe && SceneEnvironment.IsGradientAt(terrainPos));
        if (isSampleLightProbe)
            LightProbeUtility.SampleLightProbe(terrainPos, propertyBlock);
    }

    /// <summary>Sets the layer's own textures and keywords, which the depth pre-pass needs too.</summary>
    protected void UpdateLayerProperty()
    {
        var target = material!;
        var hasMask = terrainLayer.maskTexture != null;
        target.SetTexture(TerrainShaderID.SplatControl, terrainLayer.splatControlTexture);
        target.SetTexture(TerrainShaderID.SplatID, terrainLayer.splatIdTexture);
        target.SetTexture(TerrainShaderID.MaskTexture, terrainLayer.maskTexture);
        target.SetFloat(TerrainShaderID.Transition, terrainLayer.terrainTransition);
        target.SetMatrix(TerrainShaderID.PatchMatrix, Matrix4.Identity);
        target.SetKeyword(TerrainKeyword.KEYWORD_ENABLE_TERRAIN_MASK, hasMask);
        target.SetKeyword(TerrainKeyword.KEYWORD_ENABLE_CAUSTICS_TEX, hasMask && terrainData.enableCausticsTex);
        target.SetKeyword(TerrainKeyword.SplatIds, terrainLayer.splatIdTexture != null);
        target.SetKeyword(TerrainKeyword.Normalmap, terrainData.heightmap.normalmap != null);
    }

    private void UpdateLightmapMaterialProperty(Material target, bool isCpuTerrain)
    {
        var lightmap = FindLightmap();
        IsLightmapped = lightmap is not null;
        target.SetKeyword("LIGHTMAP_ON", IsLightmapped);
        target.SetKeyword("LIGHTMAP_DAY_NIGHT", lightmap is { IsDayNightAtlas: true });
        target.SetKeyword("SHADOWS_SHADOWMASK", terrainData.enableShadowMask && lightmap?.ShadowMask != null);
        if (lightmap is null)
            return;

        var range = terrainData.lightmapDecode > 0f ? terrainData.lightmapDecode : lightmap.Range;
        propertyBlock.SetTexture(PerObjectProperties.Lightmap, lightmap.Color);
        propertyBlock.SetVector(PerObjectProperties.LightmapScaleOffset, terrainData.lightmapScaleOffset);
        propertyBlock.SetVector(PerObjectProperties.LightmapDecode, new Vector4(range, 1f, 0f, 0f));
        target.SetFloat(TerrainShaderID.EnableCpuTerrain, isCpuTerrain ? 1f : 0f);
        if (isCpuTerrain)
            propertyBlock.SetVector(TerrainShaderID.LightMapCpuST, terrainData.lightmapScaleOffset);
        if (terrainData.enableShadowMask)
            propertyBlock.SetTexture(PerObjectProperties.ShadowMask, lightmap.ShadowMask);
    }

    /// <summary>As for renderers, the index counts within the scene's own lightmaps if it has any.</summary>
    private Engine.Lightmap? FindLightmap()
    {
        if (terrainData.lightmapIndex < 0)
            return null;
        var firstIndex = terrainLayer.layerObject!.GetComponentInParent<SceneLightmaps>().OrNull()?.FirstIndex ?? 0;
        return LightmapTable.Find(firstIndex + terrainData.lightmapIndex);
    }
}
