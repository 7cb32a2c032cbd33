/*
 * Draws the dome's mesh afresh each late frame with a material that this component creates and
 * owns. A frame first makes sure of the mesh and material, then advances the rotation, writes the
 * fields to the material and submits the draw. Since the fields are written every time, edits show
 * on the next drawn frame. Disabling discards the material, and the next late frame makes a new
 * one.
 */
using System.Numerics;
using SrpEngine;

/// <summary>Draws a dome of slowly turning, textured clouds.</summary>
public sealed class Cloud : Behaviour
{
    private static readonly int TilingId = Shader.Id("_TexTiling");
    private static readonly int AlphaSaturationId = Shader.Id("_AlphaSaturation");
    private static readonly int RotateSpeedId = Shader.Id("_RotateSpeed");
    private static readonly int RotationId = Shader.Id("_Rotation");
    private static readonly int SkyColorId = Shader.Id("_SkyColor");
    private static readonly int LightColorId = Shader.Id("_LightColor");
    private static readonly int LightStepId = Shader.Id("_LightStep");
    private static readonly int LightStrengthId = Shader.Id("_LightStrength");
    private static readonly int LightDirectionId = Shader.Id("_LightDir");

    // The dome stays around the world's origin, however far the camera goes.
    private static readonly Bounds NeverCulled = new(Vector3.Zero, new Vector3(1e9f));

    /// <summary>The object whose mesh is drawn.</summary>
    public GameObject? SkyDome;
    public Shader? CloudShader;
    public Texture2D? CloudTexture;
    public int CloudTextureTiling = 1;
    public float AlphaSaturation = 1.5f;

    /// <summary>Degrees a second.</summary>
    public float RotateSpeed = 0.5f;
    public Color SkyColor = Color.White;
    public bool EnableLightColor;
    public Color LightColor = new(0.8f, 1f, 1f);
    public float LightStep = 0.002f;
    public float LightStrength = 0.4f;
    public Transform? LightTransform;

    /// <summary>Stored by authoring tools; it has no effect.</summary>
    public int DrawLayer;

    private Mesh? _mesh;
    private Material? _material;
    private float rotation;

    protected override void OnDisable() => SkyMeshes.Discard(ref _material);

    // Late, or clouds that a script has just shown would be missing for a frame.
    protected override void OnLateFrame()
    {
        _mesh = _mesh.OrNull() ?? SkyMeshes.Find(SkyDome);
        SkyMeshes.EnsureMaterial(ref _material, CloudShader, CloudTexture);
        // The rotation stands still while either is missing, and the lookup is tried again next
        // frame.
        if (_mesh == null || _material == null)
            return;
        // The remainder keeps the angle small, so float steps stay fine: 359.995 plus 0.5 degrees
        // a second for 0.02 s wraps to 0.005. A negative speed gives angles between -360 and 0.
        rotation = (rotation + RotateSpeed * Time.DeltaTime) % 360f;
        UpdateMaterial(_material);
        // The identity matrix means that this object's own position, rotation and scale do not
        // affect the dome.
        Graphics.DrawMesh(_mesh, Matrix4.Identity, _material, bounds: NeverCulled);
    }

    private void UpdateMaterial(Material material)
    {
        material.MainTexture = CloudTexture;
        material.SetInt(TilingId, CloudTextureTiling);
        material.SetFloat(AlphaSaturationId, AlphaSaturation);
        material.SetFloat(RotateSpeedId, RotateSpeed);
        material.SetFloat(RotationId, rotation);
        material.SetColor(SkyColorId, SkyColor);
        material.SetKeyword("LIGHT_COLOR", EnableLightColor);
        // With the keyword off, the light values are left as they were last written.
        if (!EnableLightColor)
            return;
        material.SetColor(LightColorId, LightColor);
        material.SetFloat(LightStepId, LightStep);
        material.SetFloat(LightStrengthId, LightStrength);
        // Negated to point towards the light; w is 0 because this is a direction, not a position.
        // Without a light transform the material keeps its earlier direction.
        if (LightTransform != null)
            material.SetVector(LightDirectionId, new Vector4(-LightTransform.Forward, 0f));
    }
}
