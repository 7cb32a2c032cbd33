using System.Text.Json.Serialization;

namespace Brennik;

/// <summary>The server's response to the hot-fix query.</summary>
internal sealed record HotFixResponse
{
    [JsonPropertyName("param_list")] public HotFixParameters? Parameters { get; init; }
}

internal sealed record HotFixParameters
{
    [JsonPropertyName("update_url")] public string UpdateUrl { get => field ?? ""; init; } = "";

    [JsonPropertyName("update_url2")] public string UpdateUrl2 { get => field ?? ""; init; } = "";

    [JsonPropertyName("switch_list")] public HotFixSwitches? SwitchList { get; init; }
}

internal sealed record HotFixSwitches
{
    [JsonPropertyName("open_fix")] public bool OpenFix { get; init; }
}
