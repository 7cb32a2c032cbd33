namespace Brennik;

/// <summary>A paragraph of text pieces and arbitrary objects, laid out by the <see cref="FlowLayoutGroup"/> on its object.</summary>
[ScriptType]
public sealed class RichTextGroup : RichTextGroupBase
{
    private static readonly PerGame<RichTextPool> SharedPool = new(static () => new RichTextPool());

    private protected override RichTextPool Pool => SharedPool.Value;

    private protected override bool OwnsZeroWidthObjects => true;

    /// <summary>Turns pooling on. Cleared pieces are parked under the transform; added objects are handed to the callback.</summary>
    [ScriptMember] public static void SetPool(Transform? poolTransform, Action<GameObject>? backPoolCallback) => SharedPool.Value.Set(poolTransform, backPoolCallback);

    [ScriptMember] public static void ClearPool() => SharedPool.Value.Clear();
}
