using System.Numerics;

/// <summary>Sets a moon up once there is a main camera: turns its light, tints its disc and moves that far away.</summary>
public sealed class QZMoon : Behaviour
{
    private const float FarthestDistance = 2000f;

    public Light? m_MoonLight;
    public int MoonAngle = -10;
    public GameObject? m_CreatedMoon;
    public Material? m_MoonPhaseMaterial;
    public Color MoonPhaseColor = Color.White;

    /// <summary>Stored by authoring tools; it has no effect.</summary>
    public Vector3 m_MoonStartingSize;

    private bool bCreatedMoon;

    public Renderer? m_MoonRenderer { get; private set; }

    public Transform? m_MoonTransform { get; private set; }

    protected override void OnEnable() => bCreatedMoon = false;

    protected override void OnFrame()
    {
        if (bCreatedMoon || Camera.Main.OrNull() is not { } camera)
            return;
        bCreatedMoon = true;
        m_MoonLight = m_MoonLight.OrNull() ?? GameObject.GetComponent<Light>();
        m_MoonLight.OrNull()?.Transform.LocalEulerAngles = new Vector3(-180f, MoonAngle, 0f);
        m_MoonPhaseMaterial.OrNull()?.SetColor("_MoonColor", MoonPhaseColor);
        if (m_CreatedMoon == null)
            return;
        m_MoonRenderer = m_CreatedMoon.GetComponent<Renderer>();
        m_MoonTransform = m_CreatedMoon.Transform;
        var isAtFarPlane = camera.Far < FarthestDistance;
        m_MoonTransform.LocalPosition = new Vector3(0f, 0f, isAtFarPlane ? camera.Far : -FarthestDistance);
        if (isAtFarPlane)
            m_MoonTransform.LocalEulerAngles = new Vector3(90f, 0f, 0f);
    }
}
