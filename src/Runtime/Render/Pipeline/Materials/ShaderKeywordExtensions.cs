using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Brennik;

/// <summary>The bits of <see cref="ShaderKeywords"/> that have fixed names.</summary>
public static class ShaderKeywordExtensions
{
    public const int MainColor = 0;
    public const int TintColor = 1;
    public const int Rim = 2;

    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "The first scene may already use these bits.")]
    public static void Initialize()
    {
        ShaderKeywords.SetKeywordName(MainColor, "ENABLE_MAIN_COLOR");
        ShaderKeywords.SetKeywordName(TintColor, "ENABLE_TINT_COLOR");
        ShaderKeywords.SetKeywordName(Rim, "ENABLE_RIM");
    }
}
