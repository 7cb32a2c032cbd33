using System.Text.Json;
using Player.Device;
using ChannelAgent = Brennik.ChannelAgent;

namespace Runtime.Tests.Platform.Device;

public sealed class ChannelAgentTests : DeviceTest
{
    private readonly List<string> heard = [];

    [Fact]
    public void Answers_come_on_the_main_thread_to_every_handler_in_order()
    {
        void Failing(string json) => throw new InvalidOperationException("handler");
        void Note(string json)
        {
            Assert.True(MainThread.IsCurrent);
            heard.Add(json);
        }
        DeviceSettings.Current.Account = new System.Text.Json.Nodes.JsonObject { ["uid"] = "7" };
        ChannelAgent.LoginEvent += Failing;
        ChannelAgent.LoginEvent += Note;
        ChannelAgent.Login(new ChannelUserInfo());
        DeviceSettings.Current.Account = new System.Text.Json.Nodes.JsonObject { ["uid"] = "8" };
        ChannelAgent.Login(new ChannelUserInfo());
        Assert.Empty(heard);
        Settle();
        ChannelAgent.LoginEvent -= Failing;
        ChannelAgent.LoginEvent -= Note;
        ChannelAgent.Login(new ChannelUserInfo());
        Settle();
        Assert.Equal(["""{"uid":"7"}""", """{"uid":"8"}"""], heard);
        Assert.Equal(2, TakeErrors().Length);
    }

    [Fact]
    public void A_payment_only_shows_a_dialog()
    {
        void Note(bool ok, string json) => heard.Add($"{ok} {json}");
        ChannelAgent.PayEvent += Note;
        foreach (var answer in (bool[])[true, false])
        {
            ChannelAgent.Pay(new ChannelUserInfo(), "order", "sword", 4.5);
            Assert.Contains("4.50 for sword", DeviceScreen.Dialog!.Message);
            Settle();
            DeviceScreen.Answer(answer);
        }
        Settle();
        ChannelAgent.PayEvent -= Note;
        const string json = """{"orderID":"order","productID":"sword","amount":4.5}""";
        Assert.Equal([$"True {json}", $"False {json}"], heard);
    }

    [Fact]
    public void User_info_is_one_line_of_JSON_with_its_members_in_order()
    {
        var empty = new ChannelUserInfo().GetJson();
        Assert.Equal(
            """{"ZoneID":0,"ZoneName":"","RoleID":0,"RoleName":"","RoleLevel":0,"Currency":0,"Diamond":0,"VIP":0,"GuildName":"","UserID":"","CreateTime":"0","ProductName":"","ProductDesc":"","Ratio":"","paramStr":"","roleCapability":""}""",
            empty);
        const string name = "剑\"\\\n<&'\u0001";
        var json = new ChannelUserInfo { RoleName = name, ZoneID = -3, CreateTime = long.MaxValue, RoleCapability = "9" }.GetJson();
        Assert.Contains("剑", json);
        using var document = JsonDocument.Parse(json);
        Assert.Equal(name, document.RootElement.GetProperty("RoleName").GetString());
        Assert.Equal("9223372036854775807", document.RootElement.GetProperty("CreateTime").GetString());
    }
}
