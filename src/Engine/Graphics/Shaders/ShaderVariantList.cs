namespace Engine;

/// <summary>The shader variants that a game draws with, in the order of their first use. The player's option --shaders writes it.</summary>
public sealed class ShaderVariantList : DataAsset
{
    /// <summary>"shader | index of the pass | keywords that are on | properties that vary per instance", with spaces between the last ones.</summary>
    public string[] Variants = [];
}
