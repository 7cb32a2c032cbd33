/*
 * Forwards calls from scripts to one Java object, which Agent fetches on first use and then keeps.
 * Player data crosses as the JSON text of ChannelUserInfo.GetJson. Answers come back through the
 * listener that Bind registers, which posts them to the main thread and raises the events of
 * ChannelAgentEvent. The events here only pass handlers on to those, so subscribing doesn't reach
 * the Java object, and a game can add its handlers before it calls Initialize.
 */
using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>
/// The account, payment and community services of the store that distributes this build, and the values that the
/// store configures for it. Responses arrive as events.
/// </summary>
[ScriptType]
public static class ChannelAgent
{
    /// <summary>
    /// Needs no state of its own, because the handlers sit in static events; one object therefore
    /// serves for the whole run.
    /// </summary>
    private static readonly ChannelAgentEvent.Listener ChannelListener = new();

    /// <summary>
    /// The handler is stored in ChannelAgentEvent, so one that was added here can also be removed
    /// there, and the other way round. The events below work alike.
    /// </summary>
    [ScriptMember]
    public static event Action<bool>? InitializedEvent
    {
        add => ChannelAgentEvent.InitializedEvent += value;
        remove => ChannelAgentEvent.InitializedEvent -= value;
    }

    [ScriptMember]
    public static event Action<string>? LoginEvent
    {
        add => ChannelAgentEvent.LoginEvent += value;
        remove => ChannelAgentEvent.LoginEvent -= value;
    }

    [ScriptMember]
    public static event Action<string>? ReserveEvent
    {
        add => ChannelAgentEvent.ReserveEvent += value;
        remove => ChannelAgentEvent.ReserveEvent -= value;
    }

    [ScriptMember]
    public static event Action? LogoutEvent
    {
        add => ChannelAgentEvent.LogoutEvent += value;
        remove => ChannelAgentEvent.LogoutEvent -= value;
    }

    [ScriptMember]
    public static event Action? ExitEvent
    {
        add => ChannelAgentEvent.ExitEvent += value;
        remove => ChannelAgentEvent.ExitEvent -= value;
    }

    [ScriptMember]
    public static event Action<bool, string>? PayEvent
    {
        add => ChannelAgentEvent.PayEvent += value;
        remove => ChannelAgentEvent.PayEvent -= value;
    }

    /// <summary>
    /// Binds on the first access. If Bind throws, the field stays null and the next access tries
    /// again.
    /// </summary>
    private static JavaObject Agent => field ??= Bind();

    [ScriptMember] public static string GetChannelID() => Agent.Call<string>("getChannelID");

    [ScriptMember] public static string GetAgentID() => Agent.Call<string>("getAgentID");

    /// <summary>
    /// The Java method has a different name, as it does for GetEncryptKey, so renaming one side
    /// must not be carried over to the other.
    /// </summary>
    [ScriptMember] public static string GetAliasPathMapPath() => Agent.Call<string>("resAliasPathMap");

    /// <summary>The key of protected asset files, as comma-separated numbers; empty if the build has none.</summary>
    [ScriptMember] public static string GetEncryptKey() => Agent.Call<string>("resEncryptKey");

    /// <summary>
    /// A constant, so asking for it doesn't bind the agent.
    /// </summary>
    [ScriptMember] public static bool GetOutlog() => true;

    /// <summary>Comma-separated URLs of the update servers' init query.</summary>
    [ScriptMember] public static string GetInitUrl() => Agent.Call<string>("getInitUrl");

    [ScriptMember] public static string GetInitData() => Agent.Call<string>("getInitData");

    [ScriptMember] public static void Initialize() => Agent.Call("initialize");

    [ScriptMember] public static void Login(ChannelUserInfo userInfo) => Agent.Call("login", userInfo.GetJson());

    [ScriptMember] public static void Reserve([AllowNull] string reserveContent) => Agent.Call("reserve", reserveContent);

    [ScriptMember] public static void Logout(ChannelUserInfo userInfo) => Agent.Call("logout", userInfo.GetJson());

    /// <summary>
    /// The user goes as JSON text and the other three as separate arguments, in this order; order
    /// "A1", product "p6" and amount 6 arrive as pay(json, "A1", "p6", 6.0). The outcome comes
    /// through PayEvent.
    /// </summary>
    [ScriptMember]
    public static void Pay(ChannelUserInfo userInfo, string orderID, string productID, double amount) =>
        Agent.Call("pay", userInfo.GetJson(), orderID, productID, amount);

    [ScriptMember] public static void ReportEnterZone(ChannelUserInfo userInfo) => Agent.Call("reportEnterZone", userInfo.GetJson());

    [ScriptMember] public static void ReportCreateRole(ChannelUserInfo userInfo) => Agent.Call("reportCreateRole", userInfo.GetJson());

    [ScriptMember] public static void ReportLoginRole(ChannelUserInfo userInfo) => Agent.Call("reportLoginRole", userInfo.GetJson());

    [ScriptMember] public static void ReportLogoutRole(ChannelUserInfo userInfo) => Agent.Call("reportLogoutRole", userInfo.GetJson());

    [ScriptMember] public static void ReportLevelUp(ChannelUserInfo userInfo) => Agent.Call("reportLevelUp", userInfo.GetJson());

    [ScriptMember] public static void FacebookActive([AllowNull] string type) => Agent.Call("facebookActive", type);

    /// <summary>Hides the splash screen.</summary>
    [ScriptMember] public static void CloseSplash() => Agent.Call("DeleteSplash");

    [ScriptMember] public static void OpenGameCommunity(ChannelUserInfo userInfo) => Agent.Call("gameCommunity", userInfo.GetJson());

    /// <summary>
    /// Sets the listener before the agent is handed out, so it is in place when the first request
    /// is sent and an early answer isn't lost.
    /// </summary>
    private static JavaObject Bind()
    {
        var agent = new JavaClass("com.brennik.channel.ChannelAgent").Call<JavaObject>("getInstance");
        agent.Call("setEventListener", ChannelListener);
        return agent;
    }
}
