/*
 * Collects the player's data in plain properties and writes them as one JSON object, which
 * ChannelAgent sends along with login, logout, payment and report calls. Nothing is checked or
 * cached: GetJson reads the values as they are at that moment, so they must be set before the
 * call. Numbers that were not set go out as zero and texts as empty strings, so the object has the
 * same members each time.
 */
using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Brennik;

/// <summary>What the account service is told about the player.</summary>
[ScriptType(HasNew = true)]
public sealed class ChannelUserInfo
{
    private static readonly JsonWriterOptions PlainText = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    [ScriptMember] public int ZoneID { get; set; }

    [ScriptMember] public string? ZoneName { get; set; }

    [ScriptMember] public int RoleID { get; set; }

    [ScriptMember] public string? RoleName { get; set; }

    [ScriptMember] public int RoleLevel { get; set; }

    [ScriptMember] public int Currency { get; set; }

    [ScriptMember] public int Diamond { get; set; }

    [ScriptMember] public int VIP { get; set; }

    [ScriptMember] public string? GuildName { get; set; }

    [ScriptMember] public string? UserID { get; set; }

    [ScriptMember] public long CreateTime { get; set; }

    [ScriptMember] public string? ProductName { get; set; }

    [ScriptMember] public string? ProductDesc { get; set; }

    [ScriptMember] public string? Ratio { get; set; }

    [ScriptMember] public string? paramStr { get; set; }

    [ScriptMember] public string? RoleCapability { get; set; }

    /// <summary>One JSON object with all members; the service knows them by these names, in this order.</summary>
    public string GetJson()
    {
        using var stream = new MemoryStream();
        // The writer buffers its output, so it has its own block: disposing it flushes the rest
        // into the stream before ToArray reads it.
        using (var json = new Utf8JsonWriter(stream, PlainText))
        {
            json.WriteStartObject();
            json.WriteNumber("ZoneID", ZoneID);
            // Without the fallback, a null would be written as a JSON null and not as a text.
            json.WriteString("ZoneName", ZoneName ?? "");
            json.WriteNumber("RoleID", RoleID);
            json.WriteString("RoleName", RoleName ?? "");
            json.WriteNumber("RoleLevel", RoleLevel);
            json.WriteNumber("Currency", Currency);
            json.WriteNumber("Diamond", Diamond);
            json.WriteNumber("VIP", VIP);
            json.WriteString("GuildName", GuildName ?? "");
            json.WriteString("UserID", UserID ?? "");
            // Goes out as text, unlike the other numbers: 1500 becomes "1500".
            json.WriteString("CreateTime", CreateTime.ToString(CultureInfo.InvariantCulture));
            json.WriteString("ProductName", ProductName ?? "");
            json.WriteString("ProductDesc", ProductDesc ?? "");
            json.WriteString("Ratio", Ratio ?? "");
            json.WriteString("paramStr", paramStr ?? "");
            // The JSON name starts with a small letter, unlike the property; keep that difference.
            json.WriteString("roleCapability", RoleCapability ?? "");
            json.WriteEndObject();
        }
        return Encoding.UTF8.GetString(stream.ToArray());
    }
}
