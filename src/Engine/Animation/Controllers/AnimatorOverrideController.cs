using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Plays the state machines of a controller with other clips, which replace the originals by name.</summary>
[ScriptType("Engine.AnimatorOverrideController", HasNew = true)]
public sealed class AnimatorOverrideController : AnimatorControllerAsset
{
    public AnimatorController? Controller;
    public List<ClipOverride> Overrides = [];

    /// <summary>The controller whose clips are replaced. Setting another override controller takes the one that it is based on.</summary>
    [ScriptMember("Controller")]
    public AnimatorControllerAsset? BaseController
    {
        get => Controller;
        set => Controller = value != null ? value.Graph : null;
    }

    internal override AnimatorController? Graph => Controller != null ? Controller.Graph : null;

    /// <summary>The clip that is played for the original of this name: its replacement, else itself, or null if there is none.</summary>
    [ScriptMember]
    public AnimationClip? GetClip(string name)
    {
        var replacement = FindReplacement(name);
        return replacement != null || Controller == null ? replacement : Array.Find(Controller.Clips, clip => clip.Name == name);
    }

    /// <summary>Replaces the clip of this name, also in animators that are playing it; null brings the original back.</summary>
    [ScriptMember]
    public void SetClip(string name, AnimationClip? clip)
    {
        Overrides ??= [];
        Overrides.RemoveAll(entry => entry.Name == name);
        Overrides.Add(new ClipOverride { Name = name, Clip = clip });
    }

    internal override AnimationClip? ClipOf(AnimatorState state)
    {
        var replacement = state.Clip != null ? FindReplacement(state.Clip.Name) : null;
        return replacement != null ? replacement : base.ClipOf(state);
    }

    private AnimationClip? FindReplacement(string name)
    {
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(Overrides))
        {
            if (entry.Name == name)
                return entry.Clip;
        }

        return null;
    }
}
