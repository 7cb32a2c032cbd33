using System.Numerics;
using Brennik;

/// <summary>Lists a character's attach points, and keeps the character on the seat of its mount.</summary>
[ScriptType, CallbackOrder(FrameOrder.Rider)]
public sealed partial class ActorAttachment : Behaviour
{
    private const int FightSeatPoint = 5;
    private const int RidingSeatPoint = 8;

    public Transform?[] attachPoints = [];

    // Previews for authoring tools.
    public AssetID testWeapon = new();
    public AssetID testWeapon2 = new();
    public AssetID testMount = new();
    public AssetID testWing = new();

    private Animator? animator;

    /// <summary>The rider's offset from its riding seat point as it first was.</summary>
    private Vector3? offSet;

    /// <summary>The character's profession.</summary>
    [Saved("prof"), ScriptMember]
    public int Prof { get; private set; }

    /// <summary>The attach point of this number, or the character's own transform for a number outside the list.</summary>
    [ScriptMember]
    public Transform? GetAttachPoint(int index) => index >= 0 && index < attachPoints.Length ? attachPoints[index] : Transform;

    protected override void OnCreate()
    {
        animator = GetComponent<Animator>();
        animator.OrNull()?.Started += Sit;
        Sit();
    }

    protected override void OnStart() => SeatOffset();

    protected override void OnLateFrame()
    {
        var isJumping = jumpState > NoJump;
        Jump();
        jumpState = NoJump;
        if (IsSeated && !isJumping)
            FollowSeat();
    }

    private Vector3 SeatOffset()
    {
        var seat = attachPoints.ElementAtOrDefault(RidingSeatPoint);
        return offSet ??= seat != null ? Transform.Position - seat.Position : new Vector3(0f, 2f, 0f);
    }
}
