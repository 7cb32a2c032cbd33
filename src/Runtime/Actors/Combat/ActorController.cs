using Brennik;

/// <summary>Turns the scripts' combat events into a model's projectiles and hit effects, and forwards switches to its triggers.</summary>
[ScriptType]
public sealed partial class ActorController : Behaviour
{
    /// <summary>The collider whose layer tells areas whether this is the main role.</summary>
    public Collider? areaCollider;

    [ScriptMember] public AssetID beHurtEffecct = AssetID.Empty;

    /// <summary>Where the be-hurt effect goes; null is the model's root.</summary>
    [ScriptMember] public Transform? beHurtPosition;

    [ScriptMember] public bool beHurtAttach;

    [Saved] private ProjectileData[]? projectiles = [];
    [Saved] private HurtData[]? hurts = [];

    [ScriptMember] public ProjectileData[] Projectiles => projectiles ?? [];

    [ScriptMember] public HurtData[] Hurts => hurts ?? [];

    [ScriptMember]
    public Transform? Target
    {
        get;
        set
        {
            field = value;
            Triggers.OrNull()?.Target = value;
        }
    }

    [ScriptMember]
    public bool IsMainRole
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            areaCollider.OrNull()?.GameObject.Layer = value ? GameLayers.MainRole : GameLayers.Default;
        }
    } = true;

    /// <summary>Looked up on use, so that the switches also work on a model that has never been active.</summary>
    private ActorTriggers? Triggers => GetComponent<ActorTriggers>();

    [ScriptMember] public void EnableEffect(bool enable) => Triggers.OrNull()?.EnableEffect = enable;

    [ScriptMember] public void EnableHalt(bool enable) => Triggers.OrNull()?.EnableHalt = enable;

    [ScriptMember] public void EnableCameraShake(bool enable) => Triggers.OrNull()?.EnableCameraShake = enable;

    [ScriptMember] public void EnableCameraFOV(bool enable) => Triggers.OrNull()?.EnableCameraFOV = enable;

    [ScriptMember] public void EnableSceneFade(bool enable) => Triggers.OrNull()?.EnableSceneFade = enable;

    [ScriptMember] public void EnableFootsteps(bool enable) => Triggers.OrNull()?.EnableFootsteps = enable;

    [ScriptMember] public void StopEffects() => Triggers.OrNull()?.StopEffects();

    /// <summary>Scripts may call this; it has no effect. The flash on a hit is the blinker component's.</summary>
    [ScriptMember]
    public void Blink()
    {
    }

    /// <summary>The projectile of a skill action.</summary>
    [Saved, ScriptOpen]
    public struct ProjectileData
    {
        public string? Action;

        /// <summary>Prefabs store this; a projectile always flies to the hurt point.</summary>
        public HurtPositionEnum HurtPosition;

        public AssetID Projectile;

        /// <summary>The launch point; null is the model's root.</summary>
        public Transform? FromPosition;
    }

    /// <summary>What a skill action shows on its target: a hurt effect once, and a hit effect for each hit.</summary>
    [Saved, ScriptOpen]
    public struct HurtData
    {
        public string? Action;
        public AssetID HurtEffect;
        public HurtPositionEnum HurtPosition;
        public HurtRotationEnum HurtRotation;

        /// <summary>0 or less is a single undivided hit.</summary>
        public int HitCount;

        /// <summary>Seconds between hits.</summary>
        public float HitInterval;

        public AssetID HitEffect;
        public HurtPositionEnum HitPosition;
        public HurtRotationEnum HitRotation;
    }
}
