using System.Numerics;
using System.Runtime.InteropServices;

namespace SrpEngine.Modules;

/// <summary>One instance list of <see cref="GPUInstances"/>, with the lighting data that is built once for it.</summary>
internal sealed class GPUInstancing
{
    private const int NeverBuilt = -1;

    private static readonly int InstancingPerDrawId = Shader.Id("InstancingPerDraw");
    private static readonly string[] PassNames = [ShaderPassName.Forward, ShaderPassName.Forward_Mid, ShaderPassName.Forward_Low];

    public Mesh? mesh;
    public Material? material;
    public Matrix4[] matrices = [];
    public int lightmapIndex;
    public List<Vector4>? lightmapScaleOffset;
    public bool oddNegativeScaling;

    private readonly PropertyBlock propertyBlock = new();
    private GraphicsBuffer? computeBuffer;
    private Engine.Lightmap? lightmap;
    private int lightmapTableVersion = NeverBuilt;
    private int probesVersion;

    public static void SetLightmapKeywords(CommandBuffer commands, Engine.Lightmap? lightmap)
    {
        commands.SetKeyword("LIGHTMAP_ON", lightmap is not null);
        commands.SetKeyword("INSTANCE_LIGHTMAPS", lightmap is not null);
        commands.SetKeyword("LIGHTMAP_DAY_NIGHT", lightmap is { IsDayNightAtlas: true });
        commands.SetKeyword("SHADOWS_SHADOWMASK", lightmap?.ShadowMask != null);
    }

    /// <summary>Builds the lighting data at the first draw, and again whenever the lightmap table or the light probes have changed.</summary>
    public void TryUpdate()
    {
        if ((lightmapTableVersion == LightmapTable.Version && probesVersion == LightProbeGrid.Version) || matrices.Length == 0)
            return;
        (lightmapTableVersion, probesVersion) = (LightmapTable.Version, LightProbeGrid.Version);
        lightmap = LightmapTable.Find(lightmapIndex);
        if (lightmap?.Color == null)
            lightmap = null;
        UpdateBuffer();
        UpdateMaterialProperty();
    }

    public void DrawForwardPass(CommandBuffer commands)
    {
        if (mesh == null || material == null || FindForwardPass(material) is not { } pass)
            return;
        material.EnableInstancing = true;
        SetLightmapKeywords(commands, lightmap);
        commands.SetGlobalBuffer(InstancingPerDrawId, computeBuffer);
        // Flipping the winding, not the cull mode, keeps two-sided materials two-sided.
        commands.SetInvertCulling(Graphics.InvertCulling != oddNegativeScaling);
        commands.DrawInstanced(mesh, 0, material, pass, matrices, propertyBlock);
    }

    public void Clear()
    {
        lightmapTableVersion = NeverBuilt;
        propertyBlock.Clear();
        EngineObject.DestroyNow(computeBuffer);
        (mesh, material, matrices) = (null, null, []);
        (computeBuffer, lightmap, lightmapScaleOffset) = (null, null, null);
    }

    private static int? FindForwardPass(Material material)
    {
        foreach (var name in PassNames)
        {
            if (material.FindPass(name) is >= 0 and var pass)
                return pass;
        }
        return null;
    }

    private void UpdateBuffer()
    {
        if (lightmap is not null && computeBuffer == null)
            computeBuffer = GraphicsBuffer.From<Vector4>(CollectionsMarshal.AsSpan(lightmapScaleOffset));
    }

    private void UpdateMaterialProperty()
    {
        propertyBlock.Clear();
        if (lightmap is not null)
        {
            propertyBlock.SetTexture(PerObjectProperties.Lightmap, lightmap.Color);
            propertyBlock.SetTexture(PerObjectProperties.ShadowMask, lightmap.ShadowMask);
            propertyBlock.SetVector(PerObjectProperties.LightmapDecode, new Vector4(lightmap.Range, 1f, 0f, 0f));
        }
        else if (LightProbeGrid.Any)
        {
            // Without baked probes the instances follow the ambient light, which may change at any time.
            LightProbeUtility.SampleLightProbe([.. matrices.Select(static matrix => matrix.TransformPoint(Vector3.Zero))], propertyBlock);
        }
    }
}
