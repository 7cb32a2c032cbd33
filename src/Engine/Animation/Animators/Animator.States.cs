using System.Diagnostics.CodeAnalysis;

namespace Engine;

// Layers and their states. A layer that doesn't exist reads as empty and ignores writes.
public sealed partial class Animator
{
    /// <summary>Stands for the first layer that has the state.</summary>
    public const int AnyLayer = -1;

    [ScriptMember] public int LayerCount => Instance?.Layers.Length ?? 0;

    /// <summary>The index of the layer with this name, or −1.</summary>
    [ScriptMember] public int GetLayerIndex([AllowNull] string name) => Array.FindIndex(Instance?.Graph.Layers ?? [], layer => layer.Name == name);

    [ScriptMember] public float GetLayerWeight(int layer) => LayerAt(layer)?.Weight ?? 0f;

    /// <summary>The first layer always has the weight 1.</summary>
    [ScriptMember]
    public void SetLayerWeight(int layer, float weight)
    {
        if (layer > 0)
            LayerAt(layer)?.Weight = weight > 0f ? MathF.Min(weight, 1f) : 0f;
    }

    /// <summary>The state that a layer is in; during a cross-fade, the one that it is leaving.</summary>
    [ScriptMember] public AnimatorStateInfo GetCurrentStateInfo(int layer) => LayerAt(layer)?.Current ?? default;

    /// <summary>The state that a layer is fading to; empty outside a cross-fade.</summary>
    [ScriptMember] public AnimatorStateInfo GetNextStateInfo(int layer) => LayerAt(layer)?.Next ?? default;

    [ScriptMember] public bool IsInTransition(int layer) => LayerAt(layer) is { IsInTransition: true };

    [ScriptMember] public bool HasState(int layer, int hash) => LayerAt(layer)?.Layer.FindState(hash) is not null;

    /// <summary>Switches to a state at once; its behaviours are called in the next update.</summary>
    /// <param name="hash">The hash of the state's name; 0 stands for the state that is playing.</param>
    /// <param name="layer">The index of the layer, or <see cref="AnyLayer"/>.</param>
    /// <param name="normalizedTime">Where the state starts. Without it, a state that is already playing goes on.</param>
    [ScriptMember]
    public void Play(int hash, int layer = AnyLayer, float normalizedTime = float.NegativeInfinity) => StartState(hash, null, 0f, layer, normalizedTime);

    [ScriptMember]
    public void Play([AllowNull] string name, int layer = AnyLayer, float normalizedTime = float.NegativeInfinity) =>
        StartState(StringToHash(name), name, 0f, layer, normalizedTime);

    /// <summary>Like <see cref="Play(int, int, float)"/>, but fades to the state over some seconds.</summary>
    [ScriptMember]
    public void CrossFade(int hash, float seconds, int layer = AnyLayer, float normalizedTime = float.NegativeInfinity) =>
        StartState(hash, null, seconds, layer, normalizedTime);

    [ScriptMember]
    public void CrossFade([AllowNull] string name, float seconds, int layer = AnyLayer, float normalizedTime = float.NegativeInfinity) =>
        StartState(StringToHash(name), name, seconds, layer, normalizedTime);

    private LayerPlayback? LayerAt(int layer) => Instance is { } running && (uint)layer < running.Layers.Length ? running.Layers[layer] : null;

    private void StartState(int hash, string? name, float seconds, int layer, float normalizedTime)
    {
        if (Instance is not { } running)
            return;
        for (var i = 0; i < running.Layers.Length; i++)
        {
            var playback = running.Layers[i];
            if ((layer != AnyLayer && layer != i) || (hash == 0 ? playback.Target : playback.Layer.FindState(hash)) is not { } state)
                continue;
            var hasTime = float.IsFinite(normalizedTime);
            if (hasTime || playback.Target != state)
                playback.CrossFade(state, seconds, hasTime ? normalizedTime : 0.0);
            // What the last state had begun elsewhere may still be seen.
            if (needsRestart)
                running.SkipEnded();
            return;
        }

        if (hash != 0)
            ReportMissing(layer == AnyLayer ? "state" : $"state in layer {layer}", hash, name);
    }
}
