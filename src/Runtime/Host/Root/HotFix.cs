using System.Globalization;
using System.Text;
using System.Text.Json;
using Scripting;

namespace Brennik;

/// <summary>
/// Asks the operators once whether there is a script patch, and runs it if its signature is theirs. New scripts
/// after a restart get it too.
/// </summary>
internal sealed partial class HotFix
{
    private const int Timeout = 60;

    /// <summary>The query has completed. Until then a restart, which cancels all requests, sends it again.</summary>
    private bool isAnswered;

    private int fallBackUrlIndex;
    private string? code;
    private string queryData = "";

    /// <summary>A fix that has been fetched runs again; a query that a restart has cut off is asked again.</summary>
    public void SendFixRequest()
    {
        if (code is not null)
            Run();
        if (isAnswered)
            return;
        fallBackUrlIndex = 0;
        UtilHost.RequestGet(GetFixQueryUrl(), OnQueryResponse, Timeout);
    }

    private void OnQueryResponse(bool succeeded, string text)
    {
        if (!succeeded || text.Length == 0 || Decode(text) is not { } answer)
        {
            QueryNextUrl();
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
        UtilHost.RequestGet(address, (hasCode, fetched) =>
        {
            if (hasCode && fetched.Length > 0)
                UtilHost.RequestGet(address + ".sig", (hasSignature, signature) => Accept(fetched, hasSignature ? signature : "", text), Timeout);
            else
                isAnswered = true;
        }, Timeout);
    }

    private void Accept(string fetched, string signature, string answer)
    {
        isAnswered = true;
        if (!HotFixSignature.IsValid(Encoding.UTF8.GetBytes(fetched), signature))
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
            state["QueryData"] = queryData;
            state.Run(code!);
        }
        catch (ScriptException e)
        {
            Log.Error($"FixCode Error: {e}");
        }
    }

    private void QueryNextUrl()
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
