using System.Diagnostics.CodeAnalysis;
using Brennik;

/// <summary>Gives animators their named events and a clip lookup.</summary>
public static class AnimatorExtensions
{
    [ScriptMember]
    public static WaitInstruction WaitEvent(this Animator animator, string eventName) => DispatcherOf(animator).WaitEvent(eventName);

    [ScriptMember]
    public static void WaitEvent(this Animator animator, string eventName, Action<string, AnimatorStateInfo> complete) =>
        DispatcherOf(animator).WaitEvent(eventName, complete);

    [ScriptMember]
    public static SignalHandle ListenEvent(this Animator animator, string eventName, Action<string, AnimatorStateInfo> handler) =>
        DispatcherOf(animator).ListenEvent(eventName, handler);

    /// <summary>The clip with this name, or the one that overrides it; null if there is none.</summary>
    [ScriptMember]
    public static AnimationClip? GetAnimationClip(this Animator animator, [AllowNull] string name)
    {
        if (animator.Controller == null)
            return null;
        return animator.Controller is AnimatorOverrideController overrides
            ? overrides.GetClip(name ?? "")
            : Array.Find(animator.Controller.Clips, clip => clip.Name == name);
    }

    internal static int[] ToHashes(string[]? names) => Array.ConvertAll(names ?? [], Animator.StringToHash);

    private static AnimatorEventDispatcher DispatcherOf(Animator animator) => animator.GetOrAddComponentDontSave<AnimatorEventDispatcher>();
}
