/*
 * Adds an orthographic camera beside the projector, renders the chosen layers into a temporary
 * texture and gives that texture to the projector through a material of its own. OnStart builds
 * this once, copying the projector's lens values, and then sets the direction. Each late frame
 * moves the object along that direction relative to the target, carrying camera and projector
 * together. Layer names may be set before OnStart, since they are stored and applied when the
 * camera is made.
 */
using System.Numerics;

/// <summary>Renders shadow casters into a small texture, which the <see cref="Projector"/> on the same object lays on the ground.</summary>
[ScriptType]
public sealed class ShadowProjector : Behaviour
{
    private const int LongSide = 1024; // texels

    private static readonly string[] SunPaths = ["Main/Weather/DayNightCycle/SunRoot/Sun", "Weather/DayNightCycle/SunRoot/Sun"];

    [Saved] private Transform? target;
    [Saved] private bool isReplaceShadow = true;
    [Saved] private Vector3 lightForward;
    [Saved] private string[]? cullingMasks;
    private Camera? lightCamera;
    private RenderTexture? shadowRt;
    private Material? ownMaterial;

    [ScriptMember] public Shader? shadowReplaceShader;

    /// <summary>The distance from the target along the light's direction; negative towards the light.</summary>
    public float offset;

    [ScriptMember]
    public void SetTarget(Transform? value) => target = value;

    /// <summary>
    /// Read only while the camera is being created, so it has to be set before OnStart to count.
    /// </summary>
    [ScriptMember]
    public void SetIsReplaceShadow(bool value) => isReplaceShadow = value;

    /// <summary>Sets the light's direction; zero stands for that of the scene's sun.</summary>
    [ScriptMember]
    public void SetLightForward(Vector3 forward)
    {
        lightForward = forward;
        UpdateForward();
    }

    /// <summary>Names the layers that cast shadows.</summary>
    [ScriptMember]
    public void SetCullingMasks(string[]? layerNames)
    {
        cullingMasks = layerNames;
        UpdateCullingMask();
    }

    public void UpdateForward()
    {
        // The sun's direction is stored in the field, so later calls reuse it and do not follow a
        // moving sun; passing zero to SetLightForward looks it up again.
        if (lightForward.IsNear(Vector3.Zero))
        {
            var sun = FindSun();
            if (sun == null)
                Log.Error("not found Hero light");
            else
                lightForward = sun.Forward;
        }
        Transform.Forward = lightForward;
    }

    public void UpdateCullingMask()
    {
        if (lightCamera == null)
            return;
        // Null and an empty list both fall back to the one default layer, which is then kept in
        // the field.
        if (cullingMasks is null or [])
            cullingMasks = ["CastShadow"];
        // Each known layer sets one bit: indices 8 and 10 give 256 | 1024 = 1280. Names with a
        // negative index are dropped, as they cannot be shifted into a bit.
        lightCamera.CullingMask = cullingMasks.Select(Layers.IndexOf).Where(static layer => layer >= 0).Aggregate(0u, static (mask, layer) => mask | 1u << layer);
    }

    protected override void OnStart()
    {
        var projector = GetComponent<Projector>();
        if (projector == null || projector.Material == null)
            Log.Error("A ShadowProjector needs a Projector with a material on its object.", this);
        else
            CreateCamera(projector, projector.Material);
        UpdateForward();
    }

    protected override void OnLateFrame()
    {
        if (target == null)
            return;
        var forward = Transform.Forward;
        // Using the target's up axis makes the view turn with the target. With forward (0, -1, 0),
        // an offset of -10 and a target at (3, 0, 4), the object lands at (3, 10, 4).
        var up = Vector3.Transform(Vector3.UnitY, target.Rotation);
        Transform.SetPositionAndRotation(target.Position + forward * offset, Rotations.Look(forward, up));
    }

    protected override void OnDestroy()
    {
        // Without a camera, CreateCamera never ran, so there is no material or texture to give
        // back.
        if (lightCamera == null)
            return;
        lightCamera.Enabled = false;
        Destroy(lightCamera);
        Destroy(ownMaterial);
        RenderTexture.ReleaseTemporary(shadowRt);
    }

    private static Transform? FindSun()
    {
        var sun = SunPaths.Select(GameObject.Find).FirstOrDefault(static found => found != null);
        return sun != null ? sun.Transform : GameObject.Find("Main").OrNull()?.Transform.Find("Hero light");
    }

    private void CreateCamera(Projector projector, Material material)
    {
        var longest = Math.Max(Screen.Width, Screen.Height);
        // Keeps the screen's proportions with the longer side at 1024: 1920 x 1080 gives 1024 x
        // 576. Multiplying before dividing matters in integers, and the minimum of 1 keeps a very
        // thin screen from giving an empty texture.
        shadowRt = RenderTexture.GetTemporary(Math.Max(LongSide * Screen.Width / longest, 1), Math.Max(LongSide * Screen.Height / longest, 1));
        shadowRt.Name = "ShadowProjector";
        shadowRt.FilterMode = FilterMode.Bilinear;

        lightCamera = GameObject.AddComponent<Camera>();
        lightCamera.Orthographic = true;
        lightCamera.UseOcclusionCulling = false;
        lightCamera.ClearMode = CameraClear.Color;
        lightCamera.BackgroundColor = Color.Clear;
        lightCamera.Near = projector.Near;
        lightCamera.Far = projector.Far;
        lightCamera.FieldOfView = projector.FieldOfView;
        lightCamera.Aspect = projector.AspectRatio;
        lightCamera.OrthographicSize = projector.OrthographicSize;
        lightCamera.TargetTexture = shadowRt;
        lightCamera.AllowHdr = false;
        UpdateCullingMask();
        if (isReplaceShadow)
            lightCamera.SetReplacementShader(shadowReplaceShader, "RenderType");

        // Instances of one prefab share its material, but each has its own texture.
        projector.Material = ownMaterial = new Material(material);
        ownMaterial.SetTexture("_ShadowTex", shadowRt);
    }
}
