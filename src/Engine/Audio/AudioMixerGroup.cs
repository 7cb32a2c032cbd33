namespace Engine;

/// <summary>A named volume that many sources share, such as music or effects; groups can stand below others.</summary>
[ScriptType("Engine.Audio.AudioMixerGroup")]
public sealed class AudioMixerGroup : DataAsset
{
    /// <summary>A ring of parents ends here.</summary>
    private const int DeepestNesting = 8;

    [Saved, ScriptMember]
    public float Volume { get; set; } = 1f;

    [Saved, ScriptMember]
    public AudioMixerGroup? Parent { get; set; }

    /// <summary>The volume with those of all groups above.</summary>
    internal float Gain
    {
        get
        {
            var gain = 1f;
            var group = this;
            for (var depth = 0; group != null && depth < DeepestNesting; depth++)
            {
                gain *= MathF.Max(group.Volume, 0f);
                group = group.Parent;
            }
            return gain;
        }
    }
}
