using System.Collections;
using System.Numerics;

/// <summary>Dims the screen for a tutorial step, but for a spotlight that closes in on one UI element.</summary>
[ScriptType]
public sealed class GuideMask : Behaviour, IImageEffect
{
    /// <summary>The radius at which nothing is dimmed.</summary>
    private const float OpenRadius = 2f;

    /// <summary>Within this much of its final radius the spotlight changes its speed.</summary>
    private const float BrakingDistance = 0.25f;

    private const float MinSpeed = 0.05f;
    private const float MaxStepSeconds = 0.03f;

    private static readonly int RadiusId = Shader.Id("_Radius");
    private static readonly int[] CenterIds = [Shader.Id("_Center_X"), Shader.Id("_Center_Y"), Shader.Id("_Center_XR"), Shader.Id("_Center_YR")];

    /// <summary>The masks that have had a spotlight, in the order in which they last began to close it.</summary>
    private static readonly PerGame<List<GuideMask>> Used = new(static () => []);

    /// <summary>The mask that was created last.</summary>
    [ScriptMember] public static GuideMask? Instance;

    /// <summary>The mask's material; by default that of the image on this object.</summary>
    public Material? ma;

    /// <summary>How fast the radius shrinks at first.</summary>
    [ScriptMember] public float ChangeSpeed = 1f;

    /// <summary>Multiplies the speed in each frame of the final approach.</summary>
    [ScriptMember] public float Acceleration;

    /// <summary>Real seconds before the spotlight starts to close.</summary>
    [ScriptMember] public float waitTime = 0.8f;

    /// <summary>The element to highlight.</summary>
    [ScriptMember] public RectTransform? uiRect;

    /// <summary>The camera that renders the UI.</summary>
    [ScriptMember] public Camera? cam;

    /// <summary>The full-screen rectangle that the mask covers.</summary>
    [ScriptMember] public RectTransform? rootRect;

    /// <summary>Whether the spotlight has been asked to close and hasn't finished. It starts anew when the mask is shown again.</summary>
    private bool isPlay;

    /// <summary>The element that the closed spotlight stays on, wherever it moves and however the window is resized.</summary>
    private RectTransform? lit;

    private bool HasTarget => rootRect != null && uiRect != null && cam != null;

    /// <summary>Opens the spotlight fully and closes it on <see cref="uiRect"/>.</summary>
    [ScriptMember]
    public void DoChangeEffect()
    {
        isPlay = true;
        Play();
    }

    /// <summary>On a camera, draws its finished image through the material.</summary>
    public void RenderImage(RenderTexture source, RenderTexture destination) => Graphics.Blit(source, destination, ma);

    protected override void OnCreate() => Instance = this;

    protected override void OnStart()
    {
        if (ma != null)
            return;
        if (GetComponent<Image>() is { } image && image.Material != Graphic.DefaultMaterial)
            ma = image.Material;
        if (ma == null)
            Log.Error("Can not find GuideMaskShader!", this);
        Play();
    }

    protected override void OnEnable() => Play();

    protected override void OnLateFrame()
    {
        if (lit != null && lit == uiRect && ma != null && HasTarget && !IsCovered())
            ma.SetFloat(RadiusId, Aim(ma, lit, rootRect!, cam!));
    }

    protected override void OnDestroy()
    {
        Used.Value.Remove(this);
        ma.OrNull()?.Written -= OnWritten;
        if (ReferenceEquals(Instance, this))
            Instance = null;
    }

    private void Play()
    {
        if (!isPlay || ma == null || !GameObject.ActiveInHierarchy)
            return;
        StopAllRoutines();
        lit = null;
        Used.Value.Remove(this);
        Used.Value.Add(this);
        ma.Written -= OnWritten;
        ma.Written += OnWritten;
        StartRoutine(CloseIn(ma));
    }

    /// <summary>Scripts may open or move a closed spotlight.</summary>
    private void OnWritten(Material material, int id)
    {
        if ((id == RadiusId || CenterIds.Contains(id)) && !IsCovered())
            lit = null;
    }

    /// <summary>Whether the material shows the spotlight of another mask, such as the next step of a tutorial, which may have the same one.</summary>
    private bool IsCovered()
    {
        var masks = Used.Value;
        for (var i = masks.Count - 1; i >= 0; i--)
        {
            if (masks[i].IsActiveAndEnabled && masks[i].ma == ma)
                return masks[i] != this;
        }
        return false;
    }

    private IEnumerator CloseIn(Material material)
    {
        material.SetFloat(RadiusId, OpenRadius);
        isPlay = HasTarget;
        if (!isPlay)
            yield break;
        SetCenters(material, new Vector2(0.5f), Vector2.Zero);
        yield return new WaitRealSeconds(waitTime);

        var speed = ChangeSpeed;
        var radius = OpenRadius;
        while (HasTarget)
        {
            var finalRadius = Aim(material, uiRect!, rootRect!, cam!);
            if (radius - finalRadius <= BrakingDistance)
                speed = MathF.Max(speed * Acceleration, MinSpeed);
            radius -= speed * MathF.Min(Time.PhysicsStep, MaxStepSeconds);
            material.SetFloat(RadiusId, MathF.Max(radius, finalRadius));
            if (radius <= finalRadius)
            {
                isPlay = false;
                lit = uiRect;
                yield break;
            }
            yield return null;
        }
        isPlay = false;
        material.SetFloat(RadiusId, OpenRadius);
    }

    /// <summary>
    /// Puts the spotlight's two centres on the target's long axis, and returns the sum of their distances from one of its corners.
    /// All lengths are fractions of the root's size.
    /// </summary>
    private static float Aim(Material material, RectTransform target, RectTransform root, Camera camera)
    {
        var (rootSize, targetRect) = (root.Rect.Size, target.Rect);
        root.TryScreenToLocal(camera.WorldToScreen(target.Position).AsVector2(), camera, out var pivot);
        var center = (pivot + targetRect.Center - root.Rect.Min) / rootSize;
        var size = targetRect.Size / rootSize;
        var isWide = targetRect.Width > targetRect.Height;
        var halfSpread = MathF.Abs(targetRect.Width - targetRect.Height) * 0.5f;
        SetCenters(material, center, (isWide ? Vector2.UnitX : Vector2.UnitY) * halfSpread / rootSize);

        var (across, along) = isWide ? (size.Y, size.X) : (size.X, size.Y);
        return MathF.Sqrt(across * across / 2f) + MathF.Sqrt(across * across / 2f + along * along - across * along);
    }

    private static void SetCenters(Material material, Vector2 middle, Vector2 halfSpread)
    {
        var (first, second) = (middle - halfSpread, middle + halfSpread);
        var centers = new Vector4(first.X, first.Y, second.X, second.Y);
        for (var i = 0; i < CenterIds.Length; i++)
            material.SetFloat(CenterIds[i], centers[i]);
    }
}
