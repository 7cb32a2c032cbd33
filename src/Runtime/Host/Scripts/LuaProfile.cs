using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>Profiler markers that scripts may set; nothing listens to them in a shipped client.</summary>
[ScriptType]
public sealed class LuaProfile
{
    [ScriptMember]
    public LuaProfile()
    {
    }

    [ScriptMember]
    public static void AddProfileBeginSample([AllowNull] string flag)
    {
    }

    [ScriptMember]
    public static void AddProfileEndSample()
    {
    }
}
