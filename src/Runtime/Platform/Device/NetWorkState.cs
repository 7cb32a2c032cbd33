namespace Brennik;

/// <summary>Tells when the device's way to the network changes.</summary>
[ScriptType]
public static class NetWorkState
{
    private static readonly StateListener Listener = new();

    private static JavaClass Java => field ??= new JavaClass("com.brennik.android.NetWorkState");

    /// <summary>Hears the last known state at once, and every change from now on.</summary>
    /// <param name="callback">Takes the place of the one before; none ends it.</param>
    [ScriptMember]
    public static void SetNetWorkStateListener(Action<int, string>? callback)
    {
        var (state, message) = Listener.Current;
        callback?.Invoke(state, message);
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
            SdkScheduler.PostTask(() => CompleteDelegate?.Invoke(state, msg));
        }
    }
}
