namespace Brennik;

/// <summary>A <see cref="RichTextGroup"/> with a pool of its own, whose Clear leaves added objects of zero width in place.</summary>
[ScriptType]
public sealed class RichTextGroup2 : RichTextGroupBase
{
    private static readonly RichTextPool SharedPool = new();

    private protected override RichTextPool Pool => SharedPool;

    private protected override bool OwnsZeroWidthObjects => false;

    /// <inheritdoc cref="RichTextGroup.SetPool"/>
    [ScriptMember] public static void SetPool(Transform? poolTransform, Action<GameObject>? backPoolCallback) => SharedPool.Set(poolTransform, backPoolCallback);

    [ScriptMember] public static void ClearPool() => SharedPool.Clear();
}
