using System.Collections;
using System.Text;

namespace Brennik;

/// <summary>Sends the scripts' requests to a translation service and returns the responses.</summary>
[ScriptType]
public sealed class AzureTranslate : Behaviour
{
    [ScriptMember]
    public void AzureTranslateWithCallback(string url, string subKey, string subRegion, string jsonString, Action<string>? callback = null) =>
        StartRoutine(Request(url, subKey, subRegion, "application/json; charset=UTF-8", jsonString, callback));

    [ScriptMember]
    public void AzureGetLanguageWithCallback(string url, string subKey, string subRegion, string jsonString, Action<string>? callback = null) =>
        StartRoutine(Request(url, subKey, subRegion, "application/json", jsonString, callback));

    private static IEnumerator Request(string url, string subKey, string subRegion, string contentType, string json, Action<string>? callback)
    {
        using var request = new HttpRequest(url, "POST", Encoding.UTF8.GetBytes(json));
        request.SetHeader("Ocp-Apim-Subscription-Key", subKey);
        request.SetHeader("Ocp-Apim-Subscription-Region", subRegion);
        request.SetHeader("Content-Type", contentType);
        yield return request.Send();
        if (request.IsNetworkError || request.IsHttpError)
        {
            Log.Error($"Error: {request.Error}");
            callback.Raise(request.Error ?? "");
        }
        else
        {
            Log.Info($"Response: {request.Text}");
            callback.Raise(request.Text);
        }
    }
}
