using System.Numerics;

namespace SrpEngine.Analyze;

/// <summary>Free flight through a scene: while the left button or a finger is held, dragging looks around and W, A, S and D move.</summary>
[ScriptOpen]
public sealed class FlyCamera : Behaviour
{
    private const float MaxRunTime = 1000f;
    private const float MaxPitch = 89f; // degrees

    /// <summary>Metres a second.</summary>
    public float mainSpeed = 100f;

    /// <summary>Metres a second that are gained in each second with Shift.</summary>
    public float shiftAdd = 250f;

    /// <summary>The speed limit on each axis with Shift.</summary>
    public float maxShift = 1000f;

    /// <summary>Degrees for each pixel.</summary>
    public float camSens = 0.25f;

    private Vector2 lastMouse = new(255f, 255f);
    private float totalRun = 1f;

    protected override void OnFrame()
    {
        var isTouched = Input.TouchCount > 0;
        var pointer = isTouched ? Input.GetTouch(0).Position : Input.PointerPosition;
        if (isTouched ? Input.GetTouch(0).Phase == TouchPhase.Began : Input.WentDown(PointerButton.Left))
            lastMouse = pointer;
        if (isTouched || Input.IsDown(PointerButton.Left))
        {
            var turn = (pointer - lastMouse) * camSens;
            var angles = Transform.EulerAngles;
            // Straight up or down the heading would flip.
            var pitch = Math.Clamp(MathF.IEEERemainder(angles.X, 360f) - turn.Y, -MaxPitch, MaxPitch);
            Transform.EulerAngles = new Vector3(pitch, angles.Y + turn.X, 0f);
            Move();
        }
        lastMouse = pointer;
    }

    private static float Axis(Key positive, Key negative) => (Input.IsDown(positive) ? 1f : 0f) - (Input.IsDown(negative) ? 1f : 0f);

    private void Move()
    {
        var direction = Input.TouchCount > 1 ? Vector3.UnitZ : new Vector3(Axis(Key.D, Key.A), 0f, Axis(Key.W, Key.S));
        var isRunning = Input.IsDown(Key.LeftShift);
        totalRun = isRunning ? totalRun + Time.UnscaledDeltaTime : Math.Clamp(totalRun * 0.5f, 1f, MaxRunTime);
        var velocity = isRunning ? direction * MathF.Min(totalRun * shiftAdd, maxShift) : direction * mainSpeed;
        var step = Vector3.Transform(velocity * Time.UnscaledDeltaTime, Transform.Rotation);
        Transform.Position += Input.IsDown(Key.Space) ? step with { Y = 0f } : step;
    }
}
