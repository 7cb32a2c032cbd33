/*
 * Holds the handlers and carries the Java callbacks to them. A callback arrives at Listener, which
 * posts a task to SdkScheduler; when that runs, Events.CallEach passes the value to the handlers.
 * ChannelAgent registers the listener and forwards its own events to these.
 */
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

    /// <summary>Receives the service's callbacks on its threads.</summary>
    internal sealed class Listener() : JavaProxy("com.brennik.channel.ChannelListener")
    {
        /// <summary>
        /// The event is passed by reference inside the task, so the handlers that count are those
        /// present when the task runs, not when Java called.
        /// </summary>
        private void onInitialized(bool success) => SdkScheduler.PostTask(() => Events.CallEach(ref InitializedEvent, success, static (handler, value) => handler(value)));

        private void onLogin(string json) => SdkScheduler.PostTask(() => Events.CallEach(ref LoginEvent, json, static (handler, value) => handler(value)));

        private void onReserve(string json) => SdkScheduler.PostTask(() => Events.CallEach(ref ReserveEvent, json, static (handler, value) => handler(value)));

        /// <summary>
        /// This event has no value, so 0 fills the argument and is dropped.
        /// </summary>
        private void onLogout() => SdkScheduler.PostTask(static () => Events.CallEach(ref LogoutEvent, 0, static (handler, _) => handler()));

        private void onExit() => SdkScheduler.PostTask(static () => Events.CallEach(ref ExitEvent, 0, static (handler, _) => handler()));

        /// <summary>
        /// CallEach takes one value, so both arguments travel as a tuple and are taken apart again
        /// for the handler.
        /// </summary>
        private void onPayCallback(bool success, string json) =>
            SdkScheduler.PostTask(() => Events.CallEach(ref PayEvent, (success, json), static (handler, value) => handler(value.success, value.json)));
    }
}
