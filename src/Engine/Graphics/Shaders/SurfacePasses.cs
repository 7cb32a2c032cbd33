namespace Engine;

/// <summary>
/// Expands the surface block of a shader file into the colour, depth and shadow passes that cameras draw, and gives hand-written passes
/// their form for mirrors.
/// </summary>
internal static class SurfacePasses
{
    private const string MirrorPass = "BaseOnly", MirrorMacro = "PASS_BASE_ONLY";
    private const string DefaultVertexHook = "void modifyVertex(inout Vertex v) { }\n";
    private const string DefaultFragmentHook = "void describeSurface(inout Surface s) { }\n";

    private static readonly (string Name, SurfacePassGroups Group, string[] Defines)[] Passes =
    [
        ("Forward", SurfacePassGroups.Color, ["PASS_COLOR"]),
        ("Forward_Mid", SurfacePassGroups.Color, ["PASS_COLOR", "PASS_MID"]),
        ("Forward_Low", SurfacePassGroups.Color, ["PASS_COLOR", "PASS_LOW"]),
        (MirrorPass, SurfacePassGroups.Color, ["PASS_COLOR", MirrorMacro]),
        ("DepthOnly", SurfacePassGroups.Depth, ["PASS_DEPTH"]),
        ("DepthOnly_Mid", SurfacePassGroups.Depth, ["PASS_DEPTH", "PASS_MID"]),
        ("DepthOnly_Low", SurfacePassGroups.Depth, ["PASS_DEPTH", "PASS_LOW"]),
        ("ShadowCaster", SurfacePassGroups.Shadow, ["PASS_SHADOW"]),
    ];

    /// <summary>Reads the words after "surface"; without any, all passes are generated.</summary>
    public static SurfacePassGroups ParseGroups(ReadOnlySpan<string> words)
    {
        var groups = words.IsEmpty ? SurfacePassGroups.All : SurfacePassGroups.None;
        foreach (var word in words)
        {
            groups |= word switch
            {
                "color" => SurfacePassGroups.Color,
                "depth" => SurfacePassGroups.Depth,
                "shadow" => SurfacePassGroups.Shadow,
                _ => throw new FormatException($"a surface has no \"{word}\" passes, only color, depth and shadow"),
            };
        }
        return groups;
    }

    /// <summary>Replaces each surface block in the list with its passes. Without one for mirrors, what cameras draw is repeated for them.</summary>
    public static void Expand(List<ShaderPassSource> passes, List<ShaderProperty> properties)
    {
        ShaderPassSource[] expanded = [.. passes.SelectMany(pass => pass.SurfaceGroups == SurfacePassGroups.None ? [pass] : Generate(pass, properties))];
        passes.Clear();
        passes.AddRange(expanded);
        var inWorld = Array.FindAll(expanded, pass => StandsInTheWorld(pass, properties));
        foreach (var pass in inWorld)
            pass.State.CoverWhatIsBehind();
        if (!passes.Exists(static pass => pass.Name == MirrorPass))
            passes.AddRange(inWorld.Select(Mirrored));
    }

    /// <summary>Whether cameras draw a pass among the objects of the world, and not over them.</summary>
    private static bool StandsInTheWorld(ShaderPassSource pass, List<ShaderProperty> properties) =>
        pass is { Name: "Forward" or ShaderPass.DefaultName, ComputeCode: "" } && pass.State.IsHiddenByDepth(properties);

    private static ShaderPassSource Mirrored(ShaderPassSource pass) => new(MirrorPass)
    {
        State = pass.State,
        Keywords = pass.Keywords,
        Defines = [.. pass.Defines, MirrorMacro],
        VertexCode = pass.VertexCode,
        FragmentCode = pass.FragmentCode,
        IsAlternative = true,
    };

    private static IEnumerable<ShaderPassSource> Generate(ShaderPassSource surface, List<ShaderProperty> properties)
    {
        // Whatever its alpha is drawn into, a surface covers what is behind it.
        surface.State.SourceAlphaBlend = surface.State.DestinationAlphaBlend = -1;
        var lightingKeywords = ShaderIncludes.Keywords("#include \"lighting.glsl\"");
        var depthState = new PassState { Cull = surface.State.Cull, ColorMask = 0 };
        var isFirst = true;
        foreach (var (name, group, defines) in Passes)
        {
            if ((surface.SurfaceGroups & group) == 0)
                continue;
            var isColor = group == SurfacePassGroups.Color;
            yield return new ShaderPassSource(name)
            {
                State = isColor ? surface.State : depthState,
                Keywords = surface.Keywords,
                Defines = [.. surface.Defines, .. defines],
                IgnoredKeywords = isColor ? [] : lightingKeywords,
                VertexCode = Wrap(surface.VertexCode, DefaultVertexHook),
                FragmentCode = $"#define SURFACE_IS_OPAQUE ({OpaqueCondition(surface.State, properties)})\n{Wrap(surface.FragmentCode, DefaultFragmentHook)}",
                IsAlternative = !isFirst,
            };
            isFirst = false;
        }
    }

    /// <summary>Whether the blending leaves nothing of what is behind, as GLSL.</summary>
    private static string OpaqueCondition(PassState state, List<ShaderProperty> properties)
    {
        var id = state.DestinationBlend.PropertyId;
        if (id < 0)
            return state.DestinationBlend.Constant == 0 ? "true" : "false";
        return properties.Find(property => property.Id == id) is { } declared ? $"{declared.Name} == 0" : "false";
    }

    private static string Wrap(string hook, string defaultHook) =>
        $"#include \"surface.glsl\"\n{(hook.Length > 0 ? hook : defaultHook)}#include \"surfacepass.glsl\"\n";
}
