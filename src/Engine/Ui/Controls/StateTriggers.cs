namespace Engine;

/// <summary>Drives an animator with one trigger for each <see cref="SelectionState"/>, named like the state.</summary>
internal static class StateTriggers
{
    private static readonly int[] Hashes = Array.ConvertAll(Enum.GetNames<SelectionState>(), Animator.StringToHash);

    /// <summary>Sets a state's trigger and resets the others. A controller may leave out the states that it doesn't animate.</summary>
    public static void Set(Animator? animator, SelectionState state)
    {
        if (animator == null || !animator.IsInitialized)
            return;
        for (var i = 0; i < Hashes.Length; i++)
        {
            if (animator.HasParameter(Hashes[i]))
                animator.SetBool(Hashes[i], i == (int)state);
        }
    }
}
