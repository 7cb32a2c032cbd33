using SrpEngine;

/// <summary>Makes the scene's sky a vertical gradient with a sun glow, a moon and stars, and can cross-fade to another gradient.</summary>
[ScriptOpen]
public sealed partial class Sky : Behaviour
{
    private const string NotBlending = "【渐变天空盒】没有在blending状态";

    public Shader? SkyboxShader;

    /// <summary>From the horizon up.</summary>
    public Gradient SkyGradient = new() { ColorKeys = [new(new Color(0.94f, 0.97f, 0.83f), 0f), new(new Color(0.35f, 0.45f, 0.62f), 1f)] };
    public EnumTextureSize TextureSize = EnumTextureSize._32x1;

    /// <summary>Black switches the sun off.</summary>
    public Color SunColor = new(0.51f, 0.32f, 0.03f);
    public float SunOffset;
    public Texture2D? MoonTex;
    public float MoonRotX = 45f;
    public float MoonRotY;
    public float MoonSize = 0.8f;
    public float MoonAlpha;
    public Cubemap? SpaceTex;
    public float SpaceRotX;
    public float SpaceRotY;
    public float SpaceRotZ;
    public float SpaceAlpha;

    /// <summary>Higher values squeeze the gradient towards the horizon.</summary>
    public float Stretch = 16f;
    public float Exposure = 1f;

    private readonly Override<Material?> sceneSky = new(SceneEnvironment.SkyState);
    private readonly Gradient _blendGradient = new();
    private bool isBlending;
    private float _blendFactor;
    private Material? _material;
    private Texture2D? _tex0;
    private Texture2D? _tex1;
    private bool _tex0Dirty = true;
    private bool _tex1Dirty = true;

    /// <summary>The number of texels that a gradient is baked into.</summary>
    public enum EnumTextureSize { _32x1 = 32, _64x1 = 64, _128x1 = 128, _256x1 = 256, _512x1 = 512, _1024x1 = 1024 }

    public void SetGradient(Gradient? gradient) => _tex0Dirty |= TryCopy(gradient, SkyGradient);

    public void StartBlending(Gradient? gradient)
    {
        if (!TryCopy(gradient, _blendGradient))
            return;
        isBlending = true;
        _blendFactor = 0f;
        _tex1Dirty = true;
    }

    public void UpdateBlending(float factor)
    {
        if (isBlending)
            _blendFactor = factor;
        else
            Log.Warning(NotBlending, this);
    }

    /// <summary>Makes the target gradient the sky's own.</summary>
    public void StopBlending()
    {
        if (isBlending)
            SetGradient(_blendGradient);
        else
            Log.Warning(NotBlending, this);
        isBlending = false;
    }

    /// <summary>Applies an edited gradient.</summary>
    public void OnValidate() => _tex0Dirty = true;

    protected override void OnFreed() => isBlending = false;

    protected override void OnDisable()
    {
        sceneSky.Clear();
        SkyMeshes.Discard(ref _material);
        SkyMeshes.Discard(ref _tex0);
        SkyMeshes.Discard(ref _tex1);
    }

    // Late, or a sky that a script has just shown would be missing for a frame.
    protected override void OnLateFrame()
    {
        if (_material == null && SkyboxShader == null)
        {
            Log.Warning("【渐变天空盒】无法创建天空盒材质，天空盒已关闭", this);
            Enabled = false;
            return;
        }
        _material = _material.OrNull() ?? new Material(SkyboxShader) { HideFlags = HideFlags.DontSave };
        sceneSky.Set(_material);
        ApplyGradients(_material);
        ApplyLayers(_material);
    }

    private static bool TryCopy(Gradient? source, Gradient destination)
    {
        if (source is null)
        {
            Log.Warning("【渐变天空盒】Gradient为null");
            return false;
        }
        destination.ColorKeys = source.ColorKeys;
        destination.AlphaKeys = source.AlphaKeys;
        return true;
    }
}
