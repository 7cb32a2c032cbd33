using System.Globalization;
using System.Text;
using System.Text.Json;
using Scripting;

namespace Brennik;

/// <summary>
/// Asks the operators once whether there is a correction for the scripts, and runs it if its signature is theirs. New scripts
/// after a restart get it too.
/// </summary>
internal sealed partial class HotFix
{
    private const int Timeout = 60;

    /// <summary>There is a fix, or surely none. Until then a restart, which cuts off all requests, asks anew.</summary>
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
        UtilHost.RequestGet(GetFixQueryUrl(), OnQueryAnswer, Timeout);
    }

    private void OnQueryAnswer(bool succeeded, string text)
    {
        if (!succeeded || text.Length == 0 || Decode(text) is not { } answer)
        {
            AskNextUrl();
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
        UtilHost.RequestGet(address, (codeCame, fetched) =>
        {
            if (codeCame && fetched.Length > 0)
                UtilHost.RequestGet(address + ".sig", (signatureCame, signature) => Accept(fetched, signatureCame ? signature : "", text), Timeout);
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

    private void AskNextUrl()
    {
        var urls = Pieces("client_save_init_urls").Concat(Pieces("fallback_init_urls")).ToArray();
        if (fallBackUrlIndex >= urls.Length || urls[fallBackUrlIndex].Length == 0)
        {
            isAnswered = true;
            return;
        }
        UtilHost.RequestGet(GetInitUrl(urls[fallBackUrlIndex++]), OnQueryAnswer, Timeout);

        static string[] Pieces(string key) => Preferences.GetString(key) is { Length: > 0 } text ? text.Split('|') : [];
    }

    private static HotFixParameters? Decode(string text)
    {
        try
        {
            var answer = JsonSerializer.Deserialize<HotFixAnswer>(text)?.Parameters;
            return answer is { SwitchList: not null, UpdateUrl.Length: > 0 } ? answer : null;
        }
        catch (JsonException e)
        {
            Log.Error(string.Create(CultureInfo.InvariantCulture, $"[GameRoot OnFixCode] {e.Message}\t{text}"));
            return null;
        }
    }
}
