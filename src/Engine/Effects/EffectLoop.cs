namespace Engine;

/// <summary>The frame step that advances all running particle systems and trails.</summary>
internal static class EffectLoop
{
    private static readonly HashSet<IEffect> Running = [];

    public static void Add(IEffect effect) => Running.Add(effect);

    public static void Remove(IEffect effect) => Running.Remove(effect);

    public static void Advance()
    {
        foreach (var effect in Running)
            effect.Advance(Time.DeltaTime);
    }
}
