namespace Brennik;

/// <summary>Reports changes of the device's network connectivity.</summary>
[ScriptType]
public static class NetWorkState
{
    private static readonly StateListener Listener = new();

    private static JavaClass Java => field ??= new JavaClass("com.brennik.android.NetWorkState");

    /// <summary>The listener receives the last known state at once, and every change from now on.</summary>
    /// <param name="callback">Replaces the previous listener; null removes it.</param>
    [ScriptMember]
    public static void SetNetWorkStateListener(Action<int, string>? callback)
    {
        var (state, message) = Listener.Current;
        callback.Raise(state, message);
        Listener.CompleteDelegate = callback;
        Java.Call("setListener", Listener);
    }

    private sealed class StateListener() : JavaProxy("com.brennik.android.NetWorkStateReceiverListener")
    {
        // One object, because another thread writes it.
        private volatile Tuple<int, string> current = new(0, "");

        public Tuple<int, string> Current => current;

        public Action<int, string>? CompleteDelegate { get; set; }

        private void onComplete(int state, string msg)
        {
            current = new Tuple<int, string>(state, msg);
            SdkScheduler.PostTask(() => CompleteDelegate.Raise(state, msg));
        }
    }
}
