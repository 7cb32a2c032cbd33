[assembly: ScriptForeignType(typeof(List<EmojiTextSpace.EmojiInfo>), "Std.Collections.List_EmojiInfo", "Clear")]

namespace EmojiTextSpace;

/// <summary>An emoji table as a data asset.</summary>
[ScriptType("EmojiTextSpace.EmojiTableObject", HasNew = true)]
public sealed class EmojiTableObject : DataAsset
{
    /// <summary>A number for the game's scripts; the runtime goes by the list.</summary>
    [ScriptMember] public int emojiCount;

    [ScriptMember] public List<EmojiInfo> emojiInfoTabs = [];
}
