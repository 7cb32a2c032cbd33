using System.Numerics;
using Brennik;

/// <summary>Describes an effect on a node of a model. It only holds data: the scripts load and play the effect.</summary>
[ScriptType]
public sealed class ActorAttachEffect : Behaviour
{
    [ScriptMember] public bool playOnAwake;
    public bool hasEffect;
    public GameObject? effect;

    [Saved("effectAsset"), ScriptMember]
    public AssetID EffectAsset { get; set; } = AssetID.Empty;

    [Saved("attachTransform"), ScriptMember]
    public Transform? AttachTransform { get; set; }

    [Saved("position"), ScriptMember, Finite]
    public Vector3 SetPosition { get; set; }

    [Saved("scale"), ScriptMember]
    public Vector3 Scale { get; set; } = Vector3.One;

    /// <summary>Has no effect; scripts still call it.</summary>
    [ScriptMember]
    public void PlayEffect()
    {
    }

    /// <inheritdoc cref="PlayEffect"/>
    [ScriptMember]
    public void StopEffect()
    {
    }
}
