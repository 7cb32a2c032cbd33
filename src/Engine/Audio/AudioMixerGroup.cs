namespace Engine;

/// <summary>A named volume that many sources share, such as music or effects; groups can be nested.</summary>
[ScriptType("Engine.Audio.AudioMixerGroup")]
public sealed class AudioMixerGroup : DataAsset
{
    /// <summary>Bounds the walk up the parents in case they form a cycle.</summary>
    private const int MaxDepth = 8;

    [Saved, ScriptMember]
    public float Volume { get; set; } = 1f;

    [Saved, ScriptMember]
    public AudioMixerGroup? Parent { get; set; }

    /// <summary>The volume multiplied by those of all ancestors.</summary>
    internal float Gain
    {
        get
        {
            var gain = 1f;
            var group = this;
            for (var depth = 0; group != null && depth < MaxDepth; depth++)
            {
                gain *= MathF.Max(group.Volume, 0f);
                group = group.Parent;
            }
            return gain;
        }
    }
}
