using System.Numerics;

namespace Engine;

/// <summary>
/// The point from which spatial sounds are heard. Of several, the one enabled last is used; while all are off, the one that was
/// switched off last.
/// </summary>
[ScriptType("Engine.AudioListener")]
public sealed class AudioListener : Behaviour
{
    private static readonly List<AudioListener> ActiveListeners = [];
    private static AudioListener? last;

    /// <summary>Where it hears from, if not from its own object.</summary>
    public Transform? Ears { get; set; }

    /// <summary>Whose left and right count, if not those of its own object.</summary>
    public Transform? View { get; set; }

    internal static AudioListener? Current => ActiveListeners.Count > 0 ? ActiveListeners[^1] : last;

    /// <summary>Where a point of the world is for who listens: x is right.</summary>
    internal Vector3 ToLocal(Vector3 point) =>
        (View != null ? View : Transform).DirectionToLocal(point - (Ears != null ? Ears : Transform).Position);

    protected override void OnEnable() => ActiveListeners.Add(this);

    protected override void OnDisable()
    {
        ActiveListeners.Remove(this);
        last = this;
    }

    protected override void OnFreed() => Forget();

    protected override void OnDestroy() => Forget();

    private void Forget()
    {
        if (ReferenceEquals(last, this))
            last = null;
    }
}
