namespace Packer;

/// <summary>A subcommand of the packer's command line.</summary>
internal abstract class Command
{
    public abstract string Name { get; }

    /// <summary>Its arguments and what it does, for the help text.</summary>
    public abstract string Help { get; }

    /// <returns>The program's exit code.</returns>
    public abstract int Run(Arguments arguments);

    /// <summary>Runs something and prints why it can't be done.</summary>
    /// <returns>The program's exit code.</returns>
    public static int Attempt(Func<int> run)
    {
        try
        {
            return run();
        }
        catch (Exception e) when (e is PackException or IOException or UnauthorizedAccessException)
        {
            foreach (var line in e.Message.Split('\n'))
                Console.Error.WriteLine($"error: {line}");
            return 1;
        }
    }

    /// <summary>Returns once Ctrl+C was pressed.</summary>
    protected static void WaitForInterrupt()
    {
        using var end = new ManualResetEventSlim();
        Console.CancelKeyPress += (_, press) =>
        {
            press.Cancel = true;
            end.Set();
        };
        end.Wait();
    }
}
