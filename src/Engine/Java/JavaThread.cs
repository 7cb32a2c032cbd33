using System.Collections.Concurrent;

namespace Engine;

/// <summary>A thread of the Java side, which the game never shares: what is posted runs there in order, a little later.</summary>
public sealed class JavaThread
{
    private readonly BlockingCollection<(long Due, Action Action)> queue = [];

    private JavaThread(string name) => new Thread(Work) { Name = name, IsBackground = true }.Start();

    /// <summary>Where listeners are called.</summary>
    public static JavaThread Callbacks { get; } = new("Java callbacks");

    /// <summary>Where the activity runs what concerns its window.</summary>
    public static JavaThread Ui { get; } = new("Java UI");

    /// <summary>Milliseconds between posting and running.</summary>
    public int Delay { get; set; } = 20;

    public void Post(Action action) => queue.Add((Environment.TickCount64 + Delay, action));

    private void Work()
    {
        foreach (var (due, action) in queue.GetConsumingEnumerable())
        {
            Thread.Sleep((int)Math.Max(due - Environment.TickCount64, 0));
            action.Try();
        }
    }
}
