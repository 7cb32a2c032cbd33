using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Packer;

namespace Runtime.Tests.Host;

public sealed class HotFixTests : HostTest
{
    private readonly ECDsa key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
    private readonly string site;
    private readonly ContentServer server;
    private readonly ConcurrentQueue<string> asked = new();

    public HotFixTests()
    {
        site = User + "/operators";
        Directory.CreateDirectory(site);
        server = new ContentServer(site);
        server.Responded += (path, _) => asked.Enqueue(path.TrimStart('/').Split('?')[0]);
        GameRoot.Fix = new HotFix();
        HostSettings.Current.DevelopmentInitUrl = server.Url + "/init-query.php";
        HostSettings.Current.HotFixPublicKey = Convert.ToBase64String(key.ExportSubjectPublicKeyInfo());
    }

    [Fact]
    public void Signed_code_runs_once_for_each_start_of_the_scripts()
    {
        Offer("fixed = (fixed or 0) + 1; data = QueryData");
        Play("");
        RunUntil(() => State["fixed"] is not null);
        Assert.Contains("update_url", (string)State["data"]!);
        GameRoot.Instance!.Restart();
        RunUntil(() => GameRoot.Instance.OrNull()?.LuaState is { IsAlive: true } state && state["fixed"] is not null);
        Assert.Equal(1.0, State["fixed"]);
    }

    [Fact]
    public void A_restart_while_the_code_is_on_its_way_loses_nothing()
    {
        Offer("fixed = true");
        Play("");
        RunUntil(() => asked.Contains("fixcode.lua"));
        GameRoot.Instance!.Restart();
        RunUntil(() => GameRoot.Instance.OrNull()?.LuaState is { IsAlive: true } state && state["fixed"] is not null);
    }

    [Theory]
    [InlineData("GameRoot.Instance:Restart()", 1)]
    [InlineData("Scheduler.Delay(function() GameRoot.Instance:Restart() end, 0.1)", 2)]
    public void A_fix_that_restarts_the_game_does_not_do_so_forever(string restart, int runs)
    {
        Offer($"Engine.Preferences.SetInt('runs', Engine.Preferences.GetInt('runs', 0) + 1); {restart}");
        Play("");
        RunUntil(() => Preferences.GetInt("runs", 0) > 0);
        RunSeconds(5f);
        Assert.Equal(runs, Preferences.GetInt("runs", 0));
    }

    [Fact]
    public void The_signature_covers_a_byte_order_mark()
    {
        Offer("\uFEFFfixed = true");
        Play("");
        RunUntil(() => State["fixed"] is not null);
    }

    [Fact]
    public void Code_that_was_changed_on_the_way_never_runs()
    {
        Offer("fixed = true");
        File.AppendAllText(site + "/fixcode.lua", " ");
        Play("");
        var errors = 0;
        RunUntil(() => (errors += TakeErrors().Length) > 0);
        Assert.Null(State["fixed"]);
    }

    [Fact]
    public void Servers_that_do_not_answer_are_passed_over_in_order()
    {
        Offer("fixed = true");
        File.Move(site + "/init-query.php", site + "/last.php");
        Preferences.SetString("client_save_init_urls", $"{server.Url}/first.php|{server.Url}/second.php");
        Preferences.SetString("fallback_init_urls", $"{server.Url}/last.php");
        Play("");
        RunUntil(() => State["fixed"] is not null);
        Assert.Equal(["init-query.php", "first.php", "second.php", "last.php", "fixcode.lua", "fixcode.lua.sig"], asked);
    }

    public override void Dispose()
    {
        server.Dispose();
        key.Dispose();
        HostSettings.Current.HotFixPublicKey = "";
        base.Dispose();
    }

    private void Offer(string code)
    {
        File.WriteAllText(site + "/init-query.php", $$"""
            { "param_list": { "update_url": "{{server.Url}}", "update_url2": "", "switch_list": { "open_fix": true } } }
            """);
        File.WriteAllText(site + "/fixcode.lua", code);
        var signature = key.SignData(Encoding.UTF8.GetBytes(code), HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
        File.WriteAllText(site + "/fixcode.lua.sig", Convert.ToBase64String(signature));
    }
}
