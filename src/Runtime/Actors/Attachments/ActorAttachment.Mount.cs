using System.Numerics;
using Brennik;

// Mounting, riding and dismounting.
public sealed partial class ActorAttachment
{
    private const int NoJump = 0;
    private const int GlideJump = 1;
    private const int FastJump = 2;
    private const int SnapJump = 3;
    private const float FastJumpRate = 5f;
    private const int FirstRidingLayer = 2;
    private const int LastRidingLayer = 3;

    private static readonly int StatusHash = Animator.StringToHash("status");
    private static readonly int SpeedHash = Animator.StringToHash("speed");
    private static readonly int MountHash = Animator.StringToHash("mount");

    private GameObject? mount;
    private Animator? mountAnimator;

    /// <summary>The rider's node that is brought onto <see cref="mountPoint"/>.</summary>
    private Transform? mountAttach;

    /// <summary>The mount's seat.</summary>
    private PooledReference<Transform> mountPoint;
    private int jumpState;
    private Vector3 lastPos;
    private Vector3 targetPos;
    private bool firesDismountTrigger = true;
    private bool isFightMount;
    private bool isPartner;
    private Lifetime useOfMounting;

    private bool IsSeated => mount != null && mountPoint.Target != null && mountAttach != null;

    [ScriptMember]
    public bool HasMount() => mount != null;

    [ScriptMember]
    public GameObject? GetMount() => mount.OrNull();

    /// <summary>Sets whether dismounting fires the trigger "MountDown".</summary>
    [ScriptMember]
    public void SetMountUpTriggerEnable(bool enable) => firesDismountTrigger = enable;

    /// <param name="isPartner">A passenger doesn't drive the mount's animator.</param>
    /// <param name="pointKey">The name of the seat node; the mount's root stands in for an unknown one.</param>
    [ScriptMember]
    public void AddMount(GameObject mount, bool isPartner, string pointKey)
    {
        var seat = TakeSeat(mount, isPartner, pointKey, RidingSeatPoint);
        targetPos = SeatOffset() + seat.LocalPosition;
        isFightMount = false;
    }

    /// <summary>Like <see cref="AddMount"/>, but the character stands on the seat and the mount animates by itself.</summary>
    [ScriptMember]
    public void AddFightMount(GameObject mount, bool isPartner, string pointKey)
    {
        var seat = TakeSeat(mount, isPartner, pointKey, FightSeatPoint);
        targetPos = Transform.LocalPosition - mountAttach!.LocalPosition + seat.LocalPosition;
        isFightMount = true;
    }

    [ScriptMember] public void RemoveMount() => RemoveMount(firesDismountTrigger);

    /// <summary>
    /// Moves the rider towards the seat, or back to the ground, for one frame: 1 glides at the height it started from, 2 moves fast,
    /// 3 arrives at once. Call it every frame while the jump lasts.
    /// </summary>
    [ScriptMember]
    public void JumpUp(int state)
    {
        jumpState = state;
        if (state == NoJump && !IsSeated)
            ResetLocalPose();
    }

    protected override void OnFreed()
    {
        jumpState = NoJump;
        if (!IsFreedWith(mount.OrNull()?.Transform))
            RemoveMount();
    }

    private Transform TakeSeat(GameObject newMount, bool asPartner, string pointKey, int attachIndex)
    {
        if (newMount == null)
            throw new ArgumentException("There is no mount to sit on.", nameof(newMount));
        // Who came out of the pool in the saddle doesn't get off.
        RemoveMount(firesDismountTrigger && !useOfMounting.HasEnded);
        useOfMounting = Lifetime.OfUse(this);
        mount = newMount;
        mountAnimator = newMount.GetComponent<Animator>();
        isPartner = asPartner;
        var seat = newMount.Transform.FindByName(pointKey).OrNull() ?? newMount.Transform;
        mountPoint = new(seat);
        if (attachIndex < attachPoints.Length)
            mountAttach = attachPoints[attachIndex];
        mountAttach = mountAttach.OrNull() ?? Transform;
        lastPos = Transform.LocalPosition;
        Sit();
        return seat;
    }

    /// <summary>Also when the animator starts anew, as after he was hidden, or when he was put on his mount before he was first shown.</summary>
    private void Sit()
    {
        if (IsSeated)
            animator.OrNull()?.SetBool(MountHash, true);
    }

    private void RemoveMount(bool firesTrigger)
    {
        // A mount that was destroyed under its rider must still be dismounted.
        if (ReferenceEquals(mount, null))
            return;
        mount = null;
        isPartner = false;
        lastPos = Transform.LocalPosition;
        targetPos = Vector3.Zero;
        ResetLocalPose();
        if (animator == null || animator.LayerCount <= 1)
            return;
        // Also while he is culled, since the weights outlast that; but nobody sees him get off then.
        animator.SetBool(MountHash, false);
        if (firesTrigger && animator.IsActiveAndEnabled)
            animator.SetTrigger("MountDown");
        for (var layer = FirstRidingLayer; layer <= LastRidingLayer && layer < animator.LayerCount; layer++)
            animator.SetLayerWeight(layer, 0f);
    }

    private void ResetLocalPose()
    {
        Transform.LocalPosition = Vector3.Zero;
        Transform.LocalRotation = Quaternion.Identity;
    }

    private void Jump()
    {
        if (jumpState == SnapJump)
            Transform.LocalPosition = targetPos;
        else if (jumpState == FastJump)
            Transform.LocalPosition = Maths.Lerp(Transform.LocalPosition, targetPos, Time.DeltaTime * FastJumpRate);
        else if (jumpState == GlideJump)
            Transform.LocalPosition = Maths.Lerp(Transform.LocalPosition, targetPos, Time.DeltaTime) with { Y = lastPos.Y };
    }

    private void FollowSeat()
    {
        var fromSeat = isFightMount ? Vector3.Zero : Transform.Position - mountAttach!.Position;
        Transform.Position = mountPoint.Target!.Position + fromSeat;
        if (isFightMount || isPartner || animator == null || mountAnimator == null)
            return;
        mountAnimator.SetInteger(StatusHash, animator.GetInteger(StatusHash));
        mountAnimator.SetFloat(SpeedHash, animator.GetFloat(SpeedHash));
    }
}
