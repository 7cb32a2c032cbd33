using System.Numerics;
using SrpEngine;

/// <summary>Draws a textured dome in place of the scene's sky.</summary>
[ScriptType]
public sealed class BackgroundDome : Behaviour, ISkybox
{
    private static readonly int ScaleOffsetId = Engine.Shader.ScaleOffsetId("_MainTex");

    /// <summary>The object whose mesh is drawn.</summary>
    [ScriptMember] public GameObject? SkyDome;
    [ScriptMember] public Shader? Shader;
    [ScriptMember] public Texture2D? texture;
    [ScriptMember] public Vector4 MainTexST = new(1f, 1f, 0f, 0f);

    /// <summary>The day/night clock tints the dome.</summary>
    [ScriptMember] public bool enableDaynight;

    /// <summary>Kept for scripts; it has no effect.</summary>
    [ScriptMember] public int DrawLayer;

    /// <summary>The texture of a changed atmosphere.</summary>
    [ScriptMember] public Texture2D? preTexture;

    private readonly OverrideSet overrides = new();
    private readonly Override<ISkybox?> skybox = new(Features.SkyboxState);

    // Shown in place of the texture while the atmosphere is changed.
    private Texture2D? curTexture;
    private Mesh? _mesh;
    private Material? _material;

    /// <summary>Sets the distance fog, and optionally shows <see cref="preTexture"/>. Does nothing without that texture.</summary>
    [ScriptMember]
    public void ChangeSceneAtmosphere(Color fogColor, float fogStatDis, float fogEndDis, bool isChangeSky)
    {
        if (preTexture == null)
            return;
        overrides.Renew();
        overrides.Set(SceneEnvironment.FogColorState, fogColor);
        overrides.Set(SceneEnvironment.FogStartState, fogStatDis);
        overrides.Set(SceneEnvironment.FogEndState, fogEndDis);
        if (isChangeSky)
            curTexture = preTexture;
        UpdateMaterial();
    }

    /// <summary>Brings back the fog and the texture from before the first change.</summary>
    [ScriptMember]
    public void RecoverSceneAtmosphere()
    {
        overrides.Restore();
        curTexture = null;
        UpdateMaterial();
    }

    /// <summary>The dome's material; null without a shader or a texture.</summary>
    [ScriptMember]
    public Material? GetMaterial()
    {
        var before = _material;
        SkyMeshes.EnsureMaterial(ref _material, Shader, texture);
        if (!ReferenceEquals(before, _material))
            UpdateMaterial();
        return _material;
    }

    [ScriptMember] public void Draw(PipelineContext pipelineContext) => SkyMeshes.Draw(pipelineContext, _mesh, _material);

    /// <summary>Makes this dome the sky, after it was set up by a script or another one took its place.</summary>
    [ScriptMember]
    public void FlushSkyboxOver()
    {
        if (TrySetUp())
            UpdateMaterial();
        skybox.Clear();
        skybox.Set(this);
    }

    /// <summary>Applies edited fields.</summary>
    public void OnValidate()
    {
        if (Enabled && TrySetUp())
            UpdateMaterial();
    }

    protected override void OnEnable()
    {
        if (TrySetUp())
            FlushSkyboxOver();
    }

    protected override void OnDisable()
    {
        SkyMeshes.Discard(ref _material);
        skybox.Clear();
    }

    protected override void OnFreed()
    {
        overrides.Restore();
        curTexture = null;
    }

    protected override void OnDestroy() => SkyMeshes.Discard(ref _material);

    private bool TrySetUp()
    {
        _mesh = _mesh.OrNull() ?? SkyMeshes.Find(SkyDome);
        return _mesh != null && GetMaterial() != null;
    }

    private void UpdateMaterial()
    {
        if (_material == null)
            return;
        _material.MainTexture = curTexture.OrNull() ?? texture;
        _material.SetVector(ScaleOffsetId, MainTexST);
        _material.SetKeyword(DayNightLighting.Keyword, enableDaynight);
    }
}
