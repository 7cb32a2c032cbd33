using System.Diagnostics;
using System.Globalization;
using Scripting;

namespace Brennik;

/// <summary>Binds every type and member that has a script attribute.</summary>
public static class LuaBinder
{
    public static void Bind(ScriptState state)
    {
        var start = Stopwatch.GetTimestamp();
        state.Bind();
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"Register lua type cost time: {Stopwatch.GetElapsedTime(start).TotalSeconds}"));
    }
}
