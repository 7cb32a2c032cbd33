namespace Engine;

/// <summary>The point from which spatial sounds are heard. Of several, the one enabled last is used.</summary>
[ScriptType("Engine.AudioListener")]
public sealed class AudioListener : Behaviour
{
    private static readonly List<AudioListener> ActiveListeners = [];

    internal static AudioListener? Current => ActiveListeners.Count > 0 ? ActiveListeners[^1] : null;

    protected override void OnEnable() => ActiveListeners.Add(this);

    protected override void OnDisable() => ActiveListeners.Remove(this);
}
