namespace Brennik;

/// <summary>A paragraph of text pieces and arbitrary objects, laid out by the <see cref="FlowLayoutGroup"/> on its object.</summary>
[ScriptType]
public sealed class RichTextGroup : RichTextGroupBase
{
    private static readonly RichTextPool SharedPool = new();

    private protected override RichTextPool Pool => SharedPool;

    private protected override bool OwnsZeroWidthObjects => true;

    /// <summary>Turns pooling on. Cleared pieces are parked under the transform; added objects are handed to the callback.</summary>
    [ScriptMember] public static void SetPool(Transform? poolTransform, Action<GameObject>? backPoolCallback) => SharedPool.Set(poolTransform, backPoolCallback);

    [ScriptMember] public static void ClearPool() => SharedPool.Clear();
}
