using System.Globalization;
using System.Text.Json;
using Scripting;

namespace Brennik;

/// <summary>
/// Asks the operators once whether there is a script patch, and runs it if its signature is theirs. New scripts
/// after a restart get it too, unless it is the fix that restarts the game.
/// </summary>
internal sealed partial class HotFix
{
    private const int Timeout = 60;

    /// <summary>A restart within this many unscaled seconds after the fix has run may be one that the fix has scheduled.</summary>
    private const float QuickRestartSeconds = 30f;

    /// <summary>One quick restart may be the player's; after this many in a row the fix is not run again.</summary>
    private const int MaxQuickRestarts = 2;

    /// <summary>The query has completed. Until then a restart, which cancels all requests, sends it again.</summary>
    private bool isAnswered;

    private int fallBackUrlIndex;
    private int quickRestarts;
    private float lastRunTime;
    private byte[]? code;
    private string queryData = "";

    /// <summary>A fix that has been fetched runs again; a query that a restart has cut off is asked again.</summary>
    public void SendFixRequest()
    {
        if (code is not null)
        {
            quickRestarts = Time.RealNow - lastRunTime < QuickRestartSeconds ? quickRestarts + 1 : 0;
            if (quickRestarts < MaxQuickRestarts)
                Run();
            else
                Abandon();
        }
        if (isAnswered)
            return;
        fallBackUrlIndex = 0;
        UtilHost.RequestGet(GetFixQueryUrl(), OnQueryResponse, Timeout);
    }

    private void OnQueryResponse(bool succeeded, string text)
    {
        if (!succeeded || text.Length == 0 || Decode(text) is not { } answer)
        {
            OnFixQueryFailed();
            return;
        }
        if (!answer.SwitchList!.OpenFix)
        {
            isAnswered = true;
            return;
        }
        var url = answer.UpdateUrl;
        if (answer.UpdateUrl2.Length > 0 && Random.Shared.Next() % 2 == 0)
            url = answer.UpdateUrl2;
        var address = $"{url}/fixcode.lua";
        UtilHost.Run(HttpRequest.Get(address), Timeout, request =>
        {
            // The signature is over the bytes as they were sent, which decoding them as text would change.
            var fetched = request.Data;
            if (request.Error is null && fetched.Length > 0)
                UtilHost.RequestGet(address + ".sig", (hasSignature, signature) => Accept(fetched, hasSignature ? signature : "", text), Timeout);
            else
                isAnswered = true;
        });
    }

    private void Accept(byte[] fetched, string signature, string answer)
    {
        isAnswered = true;
        if (!OperatorSignature.IsValid(fetched, signature))
        {
            Log.Error("The hot fix isn't signed by the operators of this game; it doesn't run.");
            return;
        }
        (code, queryData) = (fetched, answer);
        Run();
    }

    private void Run()
    {
        if (GameRoot.Instance is not { LuaState: { } state })
            return;
        try
        {
            lastRunTime = Time.RealNow;
            state["QueryData"] = queryData;
            state.Run(code!, "chunk");
        }
        catch (ScriptException e)
        {
            Log.Error($"FixCode Error: {e}");
        }
        if (GameRoot.Instance == null || GameRoot.Instance.LuaState != state)
            Abandon();
    }

    private void Abandon()
    {
        code = null;
        Log.Warning("The hot fix restarts the game, so it isn't run again.");
    }

    private void OnFixQueryFailed()
    {
        var urls = SavedUrls("client_save_init_urls").Concat(SavedUrls("fallback_init_urls")).ToArray();
        if (fallBackUrlIndex >= urls.Length || urls[fallBackUrlIndex].Length == 0)
        {
            isAnswered = true;
            return;
        }
        UtilHost.RequestGet(GetInitUrl(urls[fallBackUrlIndex++]), OnQueryResponse, Timeout);

        static string[] SavedUrls(string key) => Preferences.GetString(key) is { Length: > 0 } text ? text.Split('|') : [];
    }

    private static HotFixParameters? Decode(string text)
    {
        try
        {
            var answer = JsonSerializer.Deserialize<HotFixResponse>(text)?.Parameters;
            return answer is { SwitchList: not null, UpdateUrl.Length: > 0 } ? answer : null;
        }
        catch (JsonException e)
        {
            Log.Error(string.Create(CultureInfo.InvariantCulture, $"[GameRoot OnFixCode] {e.Message}\t{text}"));
            return null;
        }
    }
}
