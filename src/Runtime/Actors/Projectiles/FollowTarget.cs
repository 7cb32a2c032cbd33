using System.Numerics;
using Brennik;

/// <summary>Chases a moving target in an arc, as a dropped coin flies to the player. Its curves run over seconds.</summary>
[ScriptType(HasNew = true)]
public sealed class FollowTarget : Behaviour
{
    /// <summary>What it follows until a script calls Follow, in each use anew.</summary>
    public Transform? target;

    /// <summary>Multiplies the speed; null is constant 1.</summary>
    public AnimationCurve? speedCurve;

    public float speed = 1f;

    /// <summary>Multiplies the jump height; null is no jump.</summary>
    public AnimationCurve? jumpCurve;

    public float jumpHeight = 1f;

    private PooledReference<Transform>? chased;
    private Action? complete;

    /// <summary>The position without the jump; null until it has moved.</summary>
    private Vector3? normalPosition;

    private float time;

    /// <summary>Starts the chase. The callback runs once, on arrival; the object then keeps following until it is disabled.</summary>
    [ScriptMember]
    public void Follow(Transform? target, Action? complete = null)
    {
        chased = new(target);
        this.complete = complete;
        time = 0f;
        normalPosition = Transform.Position;
    }

    protected override void OnEnable() => time = 0f;

    protected override void OnDisable()
    {
        // Scripts end a chase by disabling it. One that is culled or below a hidden object goes on later.
        if (!Enabled || !GameObject.ActiveSelf)
            complete = null;
    }

    protected override void OnFreed() => (chased, normalPosition) = (null, null);

    protected override void OnFrame()
    {
        var followed = chased is { } chase ? chase.Target : target;
        if (followed == null)
            return;
        time += Time.DeltaTime;
        var remaining = followed.Position - Transform.Position;
        var step = remaining.Normalized() * FlightPath.Scaled(speedCurve, speed, time) * Time.DeltaTime;
        if (!remaining.IsNear(Vector3.Zero) && remaining.LengthSquared() > step.LengthSquared())
        {
            normalPosition = (normalPosition ?? Transform.Position) + step;
            Transform.Position = normalPosition.Value + Vector3.UnitY * (jumpHeight * (jumpCurve?.Evaluate(time) ?? 0f));
            return;
        }
        normalPosition = Transform.Position = followed.Position;
        var arrived = complete;
        complete = null;
        arrived.Raise();
    }
}
