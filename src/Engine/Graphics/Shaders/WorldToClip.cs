using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// Rewrites "viewProjection * x" as "viewProjectionTimes(x)", which viewuniforms.glsl defines. So the passes of all shaders, also of games' own,
/// are precise far from the origin and agree to the bit on the depth of a surface.
/// </summary>
internal static partial class WorldToClip
{
    /// <param name="code">GLSL with its includes expanded.</param>
    public static string Rewrite(string code)
    {
        var isSceneShader = code.Contains("vec4 viewProjectionTimes(", StringComparison.Ordinal);
        // A second declaration is a parameter or a variable of the shader's own.
        return isSceneShader && Declaration().Count(code) == 1 ? Product().Replace(code, "viewProjectionTimes$1$2($3)") : code;
    }

    [GeneratedRegex(@"\bmat4\s+viewProjection\b")]
    private static partial Regex Declaration();

    // The factor is a name or an expression in parentheses, with the arguments, indices and members that follow it. Brackets in comments don't
    // count. Line breaks stay where they are, so that errors name the right line.
    [GeneratedRegex("""
        \bviewProjection (\s*) \* (\s*)
        (
            (?: [A-Za-z_]\w* | (?=\() )
            (?>
                \s* [(\[]
                    (?> /\*[\s\S]*?\*/ | //.* | [^()\[\]/]+ | / | [(\[](?<open>) | [)\]](?<-open>) )*
                    (?(open)(?!))
                [)\]]
                | \.\w+
            )*
        )
        """, RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex Product();
}
