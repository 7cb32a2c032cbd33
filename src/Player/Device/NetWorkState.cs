/*
 * Tells the game's listener whether there is a network, once when it is set and again whenever
 * .NET signals a change. The static constructor subscribes to that signal; a new listener replaces
 * the former one, and until one is set Report raises nothing.
 */
using System.Net.NetworkInformation;

namespace Player.Device;

[JavaName("com.brennik.android.NetWorkState")]
internal static class NetWorkState
{
    private static JavaProxy? listener;

    static NetWorkState() => NetworkChange.NetworkAvailabilityChanged += static (_, _) => Report();

    public static void setListener([JavaName("com.brennik.android.NetWorkStateReceiverListener")] JavaProxy listener)
    {
        NetWorkState.listener = listener;
        Report();
    }

    /// <summary>Codes: 0 no network, 1 wired or wireless, 2 mobile.</summary>
    private static void Report()
    {
        var isAvailable = NetworkInterface.GetIsNetworkAvailable();
        listener?.Raise("onComplete", isAvailable ? 1 : 0, isAvailable ? "network" : "no network");
    }
}
