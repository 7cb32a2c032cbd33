using System.Net.NetworkInformation;

namespace Brennik;

/// <summary>Information about this machine's network adapters.</summary>
public static class NetworkInfo
{
    /// <summary>The hardware address of the first network interface that has one: hexadecimal digits, or the empty string.</summary>
    public static string GetMacAddress()
    {
        foreach (var network in NetworkInterface.GetAllNetworkInterfaces())
        {
            var address = network.GetPhysicalAddress();
            if (network.NetworkInterfaceType != NetworkInterfaceType.Loopback && address.GetAddressBytes().Length > 0)
                return address.ToString();
        }
        return "";
    }
}
