using System.Diagnostics.CodeAnalysis;

namespace QZPostProcessing;

/// <summary>Applies a profile to the post-process layers whose mask holds its object's layer.</summary>
[ScriptType("QZPostProcessing.QZPostProcessVolume")]
public sealed class QZPostProcessVolume : Behaviour
{
    [ScriptMember] public QZPostProcessProfile? sharedProfile;

    /// <summary>Higher ones are blended later, and so win.</summary>
    [ScriptMember] public float priority;

    /// <summary>How strongly the profile is blended in, from 0 to 1.</summary>
    [ScriptMember] public float weight = 1f;

    /// <summary>Only global volumes are blended.</summary>
    [ScriptMember] public bool isGlobal;

    /// <summary>Kept for scripts.</summary>
    [ScriptMember] public float blendDistance;

    private QZPostProcessProfile? m_InternalProfile;

    /// <summary>The volume's own profile: a deep copy of the shared one from the first read on, or whichever was assigned.</summary>
    [ScriptMember, AllowNull]
    public QZPostProcessProfile profile
    {
        get => m_InternalProfile = m_InternalProfile.OrNull() ?? CopySharedProfile();
        set => m_InternalProfile = value;
    }

    /// <summary>The profile that applies, without making a copy.</summary>
    public QZPostProcessProfile? profileRef => m_InternalProfile.OrNull() ?? sharedProfile;

    [ScriptMember] public bool HasInstantiatedProfile() => m_InternalProfile != null;

    protected override void OnEnable() => QZPostProcessManager.instance.GetQZManagerSetting().Register(this);

    protected override void OnDisable() => QZPostProcessManager.instance.GetQZManagerSetting().Unregister(this);

    private QZPostProcessProfile CopySharedProfile()
    {
        var copy = DataAsset.Create<QZPostProcessProfile>();
        if (sharedProfile != null)
            copy.settings.AddRange(sharedProfile.settings.Where(static entry => entry != null).Select(static entry => Instantiate(entry)));
        return copy;
    }
}
