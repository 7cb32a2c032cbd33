namespace Runtime.Tests.Core;

public sealed class SignalTests : EngineTest
{
    [Fact]
    public void Handlers_may_unsubscribe_while_the_signal_is_raised()
    {
        var heard = new List<string>();
        var signal = new Signal();
        signal.Invoke();
        SignalHandle? first = null, second = null;
        first = signal.Add(args =>
        {
            heard.Add($"first {args[0]}");
            first!.Dispose();
            second!.Dispose();
        });
        second = signal.Add(_ => heard.Add("second"));
        signal.Add(_ => heard.Add("third"));
        signal.Invoke(7);
        signal.Invoke(8);
        Assert.Equal(["first 7", "third", "third"], heard);
        signal.Clear();
        first.Dispose();
        signal.Invoke(9);
        Assert.Equal(3, heard.Count);
    }
}
