namespace Engine;

/// <summary>A set of sprites that are found by name.</summary>
[ScriptType("SpriteAtlas")]
public sealed class SpriteAtlas : DataAsset
{
    [ScriptMember("spriteCount")]
    public int SpriteCount => Sprites.Length;

    [Saved("sprites")]
    private Sprite?[] Sprites { get; set => field = value ?? []; } = [];

    /// <summary>The sprite with this name, or null.</summary>
    [ScriptMember]
    public Sprite? GetSprite(string name) => Array.Find(Sprites, sprite => sprite != null && sprite!.Name == name);

    /// <summary>Copies as many sprites as fit and returns their count. Missing sprites are null.</summary>
    public int GetSprites(Span<Sprite?> target)
    {
        var count = Math.Min(target.Length, Sprites.Length);
        Sprites.AsSpan(0, count).CopyTo(target);
        return count;
    }
}
