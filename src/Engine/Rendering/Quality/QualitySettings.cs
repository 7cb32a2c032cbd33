namespace Engine;

/// <summary>The engine settings that a quality level writes. The desktop renderer has no use for some of them and only stores those.</summary>
[ScriptType("Engine.QualitySettings")]
public static class QualitySettings
{
    private static int vSyncCount;

    static QualitySettings() => ResetStored();

    /// <summary>The same as <see cref="GraphicsSettings.PipelineAsset"/>.</summary>
    [ScriptMember]
    public static RenderPipelineAsset? RenderPipeline
    {
        get => GraphicsSettings.PipelineAsset;
        set => GraphicsSettings.PipelineAsset = value;
    }

    /// <inheritdoc cref="Texture.AnisotropicFiltering"/>
    [ScriptMember]
    public static AnisotropicFiltering AnisotropicFiltering
    {
        get => Texture.AnisotropicFiltering;
        set => Texture.AnisotropicFiltering = value;
    }

    /// <summary>Vertical syncs to wait for in each frame, from 0 to 4.</summary>
    [ScriptMember]
    public static int VSyncCount
    {
        get => vSyncCount;
        set
        {
            vSyncCount = Math.Clamp(value, 0, 4);
            Display.SetVerticalSync(vSyncCount);
        }
    }

    /// <summary>Whether the active pipeline draws real-time shadows; blob shadows stand in where it doesn't.</summary>
    [ScriptMember] public static bool Shadows => RenderPipeline != null && RenderPipeline.SupportsShadows;

    /// <summary>The multisample count. Only stored.</summary>
    public static int AntiAliasing { get; set; }

    /// <summary>Only stored.</summary>
    public static bool BillboardsFaceCameraPosition { get; set; }

    /// <summary>Only stored: skinning always blends four bones.</summary>
    [ScriptMember] public static SkinWeights SkinWeights { get; set; }

    /// <summary>Multiplies the screen height by which a <see cref="LodGroup"/> selects its level. Scene and actor LOD have their own thresholds.</summary>
    public static float LodBias { get; set; }

    /// <summary>The index of the most detailed level that a <see cref="LodGroup"/> may show.</summary>
    public static int MaximumLodLevel { get; set; }

    /// <summary>Only stored: particles don't collide.</summary>
    public static int ParticleRaycastBudget { get; set; }

    /// <summary>Only stored: the driver decides.</summary>
    public static int MaxQueuedFrames { get; set; }

    /// <summary>In megabytes. Only stored.</summary>
    public static int AsyncUploadBufferSize { get; set; }

    /// <summary>In milliseconds. Only stored.</summary>
    public static int AsyncUploadTimeSlice { get; set; }

    /// <summary>Restores the defaults of everything but the pipeline asset, including the mipmap limit and the shader LOD.</summary>
    public static void Reset()
    {
        ResetStored();
        Display.SetVerticalSync(vSyncCount);
        AnisotropicFiltering = AnisotropicFiltering.PerTexture;
        Texture.MipmapLimit = 0;
        Shader.MaximumLod = Shader.DefaultLod;
    }

    private static void ResetStored()
    {
        vSyncCount = 1;
        AntiAliasing = 0;
        BillboardsFaceCameraPosition = true;
        SkinWeights = SkinWeights.FourBones;
        LodBias = 2f;
        MaximumLodLevel = 0;
        ParticleRaycastBudget = 4096;
        MaxQueuedFrames = 2;
        AsyncUploadBufferSize = 4;
        AsyncUploadTimeSlice = 2;
    }
}
