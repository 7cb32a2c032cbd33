namespace Brennik;

/// <summary>A <see cref="RichTextGroup"/> with a pool of its own, whose Clear leaves added objects of zero width in place.</summary>
[ScriptType]
public sealed class RichTextGroup2 : RichTextGroupBase
{
    private static readonly PerGame<RichTextPool> SharedPool = new(static () => new RichTextPool());

    private protected override RichTextPool Pool => SharedPool.Value;

    private protected override bool OwnsZeroWidthObjects => false;

    /// <inheritdoc cref="RichTextGroup.SetPool"/>
    [ScriptMember] public static void SetPool(Transform? poolTransform, Action<GameObject>? backPoolCallback) => SharedPool.Value.Set(poolTransform, backPoolCallback);

    [ScriptMember] public static void ClearPool() => SharedPool.Value.Clear();
}
