using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// Rewrites "viewProjection * vec4(world, 1.0)" as "clipPosition(vec4(world, 1.0))", which viewuniforms.glsl defines. So the passes of games' own
/// shaders are as precise far from the origin as ours, and agree with them on the depth of a surface.
/// </summary>
internal static partial class WorldToClip
{
    private const string Declaration = "mat4 viewProjection";

    /// <param name="code">GLSL with its includes expanded.</param>
    public static string Rewrite(string code)
    {
        var isSceneShader = code.Contains("mat4 originToClip", StringComparison.Ordinal);
        // A second declaration is a parameter or a variable of the shader's own.
        var isRedeclared = code.IndexOf(Declaration, StringComparison.Ordinal) != code.LastIndexOf(Declaration, StringComparison.Ordinal);
        return isSceneShader && !isRedeclared ? Product().Replace(code, "clipPosition($1)") : code;
    }

    // The factor is a name or an expression in parentheses, with the arguments, indices and members that follow it.
    [GeneratedRegex(@"\bviewProjection\s*\*\s*((?:[A-Za-z_]\w*|(?=\())(?:\s*\((?>[^()]+|\((?<open>)|\)(?<-open>))*(?(open)(?!))\)|\.\w+|\[[^\]]*\])*)")]
    private static partial Regex Product();
}
