namespace Engine;

/// <summary>The ears of the player. Of several, the one enabled last hears.</summary>
[ScriptType("Engine.AudioListener")]
public sealed class AudioListener : Behaviour
{
    private static readonly List<AudioListener> Hearing = [];

    internal static AudioListener? Current => Hearing.Count > 0 ? Hearing[^1] : null;

    protected override void OnEnable() => Hearing.Add(this);

    protected override void OnDisable() => Hearing.Remove(this);
}
