using System.Diagnostics;

namespace Runtime.Tests.Platform;

/// <summary>Lets frames pass until something that other threads bring about has happened.</summary>
internal static class Patience
{
    public static void RunUntil(Func<bool> isTrue, Action? frame = null)
    {
        var time = Stopwatch.StartNew();
        while (!isTrue())
        {
            Assert.True(time.Elapsed.TotalSeconds < 20, "It never happened.");
            (frame ?? Frame.Run)();
            Thread.Yield();
        }
    }
}
