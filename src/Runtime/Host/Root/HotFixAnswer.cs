using System.Text.Json.Serialization;

namespace Brennik;

/// <summary>What the operators' server answers to the query for a hot fix.</summary>
internal sealed record HotFixAnswer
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
