using Scripting;

namespace Brennik;

/// <summary>The events of the account service. All of them run on the main thread.</summary>
public static class ChannelAgentEvent
{
    public static event Action<bool>? InitializedEvent;

    public static event Action<string>? LoginEvent;

    public static event Action<string>? ReserveEvent;

    public static event Action? LogoutEvent;

    public static event Action? ExitEvent;

    public static event Action<bool, string>? PayEvent;

    /// <summary>Calls every handler, even after one throws, and drops those of scripts that have ended.</summary>
    private static void CallEach<T>(ref T? handlers, Action<T> call) where T : Delegate
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                call(handler);
            }
            catch (StateClosedException)
            {
                handlers = (T?)Delegate.Remove(handlers, handler);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    /// <summary>Receives the service's callbacks on its threads.</summary>
    internal sealed class Listener() : JavaProxy("com.brennik.channel.ChannelListener")
    {
        private void onInitialized(bool success) => SdkScheduler.PostTask(() => CallEach(ref InitializedEvent, handler => handler(success)));

        private void onLogin(string json) => SdkScheduler.PostTask(() => CallEach(ref LoginEvent, handler => handler(json)));

        private void onReserve(string json) => SdkScheduler.PostTask(() => CallEach(ref ReserveEvent, handler => handler(json)));

        private void onLogout() => SdkScheduler.PostTask(static () => CallEach(ref LogoutEvent, static handler => handler()));

        private void onExit() => SdkScheduler.PostTask(static () => CallEach(ref ExitEvent, static handler => handler()));

        private void onPayCallback(bool success, string json) =>
            SdkScheduler.PostTask(() => CallEach(ref PayEvent, handler => handler(success, json)));
    }
}
