namespace Engine;

/// <summary>A set of sprites that are found by name.</summary>
[ScriptType("SpriteAtlas")]
public sealed class SpriteAtlas : DataAsset
{
    [Saved("sprites")]
    private Sprite?[] sprites = [];

    [ScriptMember("spriteCount")]
    public int SpriteCount => sprites.Length;

    /// <summary>The sprite of this name, or none.</summary>
    [ScriptMember]
    public Sprite? GetSprite(string name) => Array.Find(sprites, sprite => sprite != null && sprite!.Name == name);

    /// <summary>Writes as many sprites as fit and answers their number. Places whose sprite is missing stay empty.</summary>
    public int GetSprites(Span<Sprite?> target)
    {
        var count = Math.Min(target.Length, sprites.Length);
        sprites.AsSpan(0, count).CopyTo(target);
        return count;
    }
}
