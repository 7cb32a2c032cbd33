using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;

namespace Brennik;

/// <summary>Blanks the game's UI for a presentation to store reviewers and passes its messages on to the scripts.</summary>
[ScriptType]
public sealed class IosAuditMgr
{
    private static readonly PerGame<Action<string>?> messageCallback = new();

    [ScriptMember]
    public IosAuditMgr()
    {
    }

    /// <summary>Has no effect, like <see cref="SendMsgToAuditUI"/>: only the iOS client has the native screens.</summary>
    [ScriptMember]
    public static void Startup()
    {
    }

    [ScriptMember]
    public static void SendMsgToAuditUI([AllowNull] string jsonMsg)
    {
    }

    [ScriptMember]
    public static void SwitchToIosAuditUI()
    {
        if (GameObject.Find("GameRoot/UICamera").OrNull()?.GetComponent<Camera>() is { } camera)
            camera.CullingMask = 0;
    }

    [ScriptMember] public static void BindMsgCallback(Action<string>? callback) => messageCallback.Value = callback;

    public static void OnReceiveMsgFromAuditUI(JsonNode msg)
    {
        if (messageCallback.Value is not { } callback)
            return;
        var json = msg.ToJsonString();
        Log.Info($"[IosAudit] 收到UI发来消息, {json}");
        callback(json);
    }
}
