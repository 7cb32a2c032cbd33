namespace SrpEngine;

/// <summary>Lists the sprites of an atlas.</summary>
public static class SpriteAtlasExtensions
{
    /// <summary>All sprites that are there; each missing one is reported.</summary>
    [ScriptMember]
    public static Sprite[] GetSprites(this SpriteAtlas spriteAtlas)
    {
        var sprites = new Sprite?[spriteAtlas.SpriteCount];
        spriteAtlas.GetSprites(sprites);
        for (var i = 0; i < sprites.Length; i++)
        {
            if (sprites[i] == null)
                Log.Error($"图集{spriteAtlas.Name} index:{i} 为null");
        }
        return [.. sprites.Where(static sprite => sprite != null)!];
    }
}
