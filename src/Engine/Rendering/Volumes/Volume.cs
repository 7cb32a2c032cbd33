using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Applies a <see cref="VolumeProfile"/> to the cameras that ask for its object's layer; usually it sits on the camera itself.</summary>
[ScriptType("Engine.Volume")]
public sealed class Volume : Behaviour
{
    private VolumeProfile? ownProfile;
    private bool ownProfileIsCopy;

    /// <summary>The profile asset, which other volumes may use too. It applies until the volume has a <see cref="Profile"/> of its own.</summary>
    [Saved("profile"), ScriptMember]
    public VolumeProfile? SharedProfile
    {
        get;
        set
        {
            field = value;
            if (ownProfileIsCopy)
                ReplaceOwnProfile(null);
            Volumes.NotifyProfileReplaced();
        }
    }

    /// <summary>The volume's own profile: a deep copy of the shared one from the first read on, or whichever was assigned.</summary>
    [AllowNull]
    public VolumeProfile Profile
    {
        get
        {
            if (ownProfile != null)
                return ownProfile;
            ownProfileIsCopy = true;
            return ownProfile = SharedProfile != null ? Instantiate(SharedProfile) : DataAsset.Create<VolumeProfile>();
        }
        set
        {
            if (!ReferenceEquals(value, ownProfile))
                ReplaceOwnProfile(value);
            Volumes.NotifyProfileReplaced();
        }
    }

    /// <summary>How strongly the profile is blended in, from 0 to 1.</summary>
    [Saved("weight"), ScriptMember]
    public float Weight { get; set; } = 1f;

    internal VolumeProfile? EffectiveProfile => ownProfile != null ? ownProfile : SharedProfile;

    protected override void OnEnable() => Volumes.Register(this);

    protected override void OnDisable() => Volumes.Unregister(this);

    protected override void OnDestroy() => ReplaceOwnProfile(null);

    private void ReplaceOwnProfile(VolumeProfile? profile)
    {
        if (ownProfileIsCopy)
            Destroy(ownProfile);
        (ownProfile, ownProfileIsCopy) = (profile, false);
    }
}
