using System.Numerics;

/// <summary>Spins its object about its own axes, from the same rotation each time it is enabled.</summary>
public sealed class RotateThis : Behaviour
{
    /// <summary>In degrees a second; read once, before the first frame.</summary>
    public float rotationSpeedX = 90f, rotationSpeedY, rotationSpeedZ;

    /// <summary>In degrees.</summary>
    public float initialRotateX, initialRotateY, initialRotateZ;

    private Vector3 rotationVec;

    protected override void OnStart() => rotationVec = new Vector3(rotationSpeedX, rotationSpeedY, rotationSpeedZ);

    protected override void OnEnable() => Transform.LocalEulerAngles = new Vector3(initialRotateX, initialRotateY, initialRotateZ);

    protected override void OnFrame() => Transform.Rotate(rotationVec * Time.UiDeltaTime);
}
