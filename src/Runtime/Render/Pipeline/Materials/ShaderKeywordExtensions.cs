using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Brennik;

/// <summary>Names the bits of <see cref="ShaderKeywords"/> that the game uses.</summary>
public static class ShaderKeywordExtensions
{
    public const int MainColor = 0;
    public const int TintColor = 1;
    public const int Rim = 2;

    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "The names must be known before any scene is loaded.")]
    public static void Initialize()
    {
        ShaderKeywords.SetKeywordName(MainColor, "ENABLE_MAIN_COLOR");
        ShaderKeywords.SetKeywordName(TintColor, "ENABLE_TINT_COLOR");
        ShaderKeywords.SetKeywordName(Rim, "ENABLE_RIM");
    }
}
