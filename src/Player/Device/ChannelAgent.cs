/*
 * Answers the game's calls for account, shop and configuration from DeviceSettings.Current, and
 * raises events on one listener. The game gets the shared instance from getInstance and has to set
 * the listener before it calls anything that answers, since events are dropped until then. Login
 * and logout are answered at once, while pay waits for a button of a dialog. The report methods
 * only write to the log.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Player.Device;

/// <summary>The account and payment service of a shop that always knows the player. A payment only shows a dialog.</summary>
[JavaName("com.brennik.channel.ChannelAgent")]
internal sealed class ChannelAgent
{
    private static readonly ChannelAgent Instance = new();

    private JavaProxy? listener;

    public static ChannelAgent getInstance() => Instance;

    public void setEventListener([JavaName("com.brennik.channel.ChannelListener")] JavaProxy listener) => this.listener = listener;

    public string getChannelID() => DeviceSettings.Current.ChannelId;

    public string getAgentID() => DeviceSettings.Current.AgentId;

    public string resAliasPathMap() => DeviceSettings.Current.AliasPathMap;

    /// <summary>The packer leaves the key with which it has protected the files.</summary>
    public string resEncryptKey()
    {
        var file = $"{Application.StreamingAssetsFolder}/asset-key";
        // The bytes are joined as decimal numbers, so 1, 20 and 255 become "1,20,255". Without the
        // file the configured text is returned unchanged.
        return File.Exists(file) ? string.Join(',', File.ReadAllBytes(file)) : DeviceSettings.Current.EncryptKey;
    }

    public string getInitUrl() => DeviceSettings.Current.InitUrl;

    public string getInitData() => DeviceSettings.Current.InitData;

    public void initialize() => listener?.Raise("onInitialized", true);

    public void login(string json)
    {
        // This only logs, so the login is answered even if the info turns out to be invalid.
        LogCall("login", json);
        listener?.Raise("onLogin", DeviceSettings.Current.Account.ToJsonString());
    }

    public void logout(string json)
    {
        LogCall("logout", json);
        listener?.Raise("onLogout");
    }

    public void reserve(string text) => listener?.Raise("onReserve", text);

    public void pay(string json, string orderID, string productID, double amount)
    {
        LogCall("pay", json);
        // Built before the dialog opens, so that both buttons send the same order and differ only
        // in the flag.
        var answer = new JsonObject { ["orderID"] = orderID, ["productID"] = productID, ["amount"] = amount }.ToJsonString();
        // The buttons read the listener when they are picked, so one that is set meanwhile gets
        // the answer. If the dialogs are closed without an answer, no onPayCallback is raised.
        DeviceScreen.Show(new DeviceDialog("Payment", $"Pretend to pay {amount:0.00} for {productID}? No money moves.")
        {
            Yes = ("Pay", () => listener?.Raise("onPayCallback", true, answer)),
            No = ("Cancel", () => listener?.Raise("onPayCallback", false, answer)),
        });
    }

    public void reportEnterZone(string json) => LogCall("reportEnterZone", json);

    public void reportCreateRole(string json) => LogCall("reportCreateRole", json);

    public void reportLoginRole(string json) => LogCall("reportLoginRole", json);

    public void reportLogoutRole(string json) => LogCall("reportLogoutRole", json);

    public void reportLevelUp(string json) => LogCall("reportLevelUp", json);

    public void gameCommunity(string json) => LogCall("gameCommunity", json);

    public void facebookActive(string type) => Log.Info($"[Device]facebookActive {type}");

    public void DeleteSplash()
    {
        // The desktop player has no splash screen.
    }

    /// <summary>The user leaves the game.</summary>
    internal void Exit() => listener?.Raise("onExit");

    /// <summary>Logs what the service would receive; it would reject anything but a JSON object.</summary>
    private static void LogCall(string call, string json)
    {
        try
        {
            using var document = JsonDocument.Parse(json);
            // Called for its exceptions alone: a missing property throws KeyNotFoundException and
            // a root that isn't an object InvalidOperationException, both of which are logged
            // below.
            document.RootElement.GetProperty("UserID");
            Log.Info($"[Device]{call} {json}");
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or KeyNotFoundException)
        {
            Log.Error($"[Device]{call} was given invalid user info: {e.Message}");
        }
    }
}
