using System.Diagnostics;
using System.Text;
using SrpEngine;

namespace Runtime.Tests;

/// <summary>The commands at the root of the repository, in a copy of it with hardly any sources.</summary>
public sealed class CommandTests : IDisposable
{
    private const string Player = "src/Player/bin/Release/net10.0/linux-x64/publish/Brennik.Player";

    private readonly string folder = Directory.CreateTempSubdirectory("commands").FullName;
    private bool hasHung;

    public CommandTests()
    {
        // Files that another process has locked can't be copied with File.Copy, such as tools/build during a build.
        string[] files = ["play", "test", "bench", "tools/build", "tools/programs", "src/Player/options.txt", "global.json", ".editorconfig", "BannedSymbols.txt", "Directory.Build.props", "Directory.Packages.props"];
        Process.Start(new ProcessStartInfo("cp", ["--parents", .. files, folder]) { WorkingDirectory = Repository.Folder })!.WaitForExit();
        WriteScript("tools/prepare", "");
        // A company's feed beside the public one. Nobody asks them: this test was built with the same packages.
        Write("NuGet.config", """
            <configuration><packageSources><clear /><add key="public" value="https://localhost/public" /><add key="company" value="https://localhost/company" /></packageSources></configuration>
            """);
    }

    [Theory]
    [InlineData("kill $play", 143)]
    [InlineData("kill -HUP $play", 129)]
    [InlineData("kill -INT $play", 130)]
    [InlineData("kill -INT -$play", 130)]
    [InlineData("kill -QUIT $play", 131)]
    [InlineData("kill -QUIT -$play", 131)]
    [InlineData("kill -KILL $client", 137)]
    public void A_client_ends_with_the_command_that_started_it_and_its_files_go(string kill, int exitCode)
    {
        using var play = StartAndKill(kill, out var client);
        play.WaitForExit();

        Assert.Equal(exitCode, play.ExitCode);
        Assert.False(Directory.Exists("/proc/" + client));
        Assert.Empty(Directory.GetDirectories(folder + "/out/game", "run-*"));
    }

    [Fact]
    public async Task Not_even_a_killed_command_leaves_its_client_and_files_behind()
    {
        using var play = StartAndKill("kill -KILL $play", out _);
        // Ends with the last process that has it, which the client alone would still be.
        await play.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromSeconds(15), TestContext.Current.CancellationToken);
        Assert.Empty(Directory.GetDirectories(folder + "/out/game", "run-*"));
    }

    [Theory]
    [InlineData("", 1)]
    [InlineData("--watch", 2)]
    public void Ctrl_C_ends_it_while_a_program_of_the_game_stays_or_much_is_packed(string option, int presses)
    {
        UseStandIns();
        Write("stays", "");
        using var play = Start($"exec setsid env --default-signal ./play {option}");
        play.StandardOutput.ReadLine();
        for (var i = 0; i < presses; i++)
            Process.Start("bash", ["-c", $"kill -INT -{play.Id}; sleep 0.5"]).WaitForExit();
        play.WaitForExit();
        Process.Start("bash", ["-c", $"kill {File.ReadAllText(folder + "/stays")}"]).WaitForExit();

        Assert.Equal(130, play.ExitCode);
        Assert.True(File.Exists(folder + "/saved"));
        Assert.Empty(Directory.GetDirectories(folder + "/out/game", "run-*"));
    }

    [Fact]
    public void A_game_is_packed_no_more_once_the_command_that_watched_it_has_ended()
    {
        UseStandIns();
        using var play = Start("./play --watch --frames 1");
        play.WaitForExit();
        Assert.True(File.Exists(folder + "/out/game/packed-last"));
    }

    [Theory]
    [InlineData("./play --frames 1 >&-", "")]
    [InlineData("timeout 20 ./play --frames 1 <&- >&- 2>&-", "")]
    [InlineData("./play --help", "--offscreen")]
    [InlineData("./test --help", "--filter-class")]
    [InlineData("./bench --help", "./bench WORD")]
    public void A_command_succeeds(string command, string output)
    {
        UseStandIns();
        using var process = Start(command);
        Assert.Contains(output, process.StandardOutput.ReadToEnd());
        process.WaitForExit();
        Assert.Equal(0, process.ExitCode);
        Assert.Equal(output.Length == 0, File.Exists(folder + "/built"));
    }

    [Fact]
    public void A_changed_source_file_is_compiled_even_if_it_is_older_than_the_last_build()
    {
        // Projects of another name would need the analyzers.
        Write("src/Analyzers/Analyzers.csproj", """<Project Sdk="Microsoft.NET.Sdk" />""");
        var time = DateTime.UtcNow;
        foreach (var text in new[] { "young", "older" })
        {
            Write("src/Analyzers/Text.cs", $"public static class Text {{ public const string Value = \"{text}\"; }}");
            File.SetLastWriteTimeUtc(folder + "/src/Analyzers/Text.cs", time -= TimeSpan.FromDays(1));
            using var build = Start("tools/build src/Analyzers 2>&1");
            var log = build.StandardOutput.ReadToEnd();

            var assembly = Directory.GetFiles(folder + "/src/Analyzers/bin", "*.dll", SearchOption.AllDirectories);
            Assert.True(assembly.Length == 1 && File.ReadAllBytes(assembly[0]).AsSpan().IndexOf(Encoding.Unicode.GetBytes(text)) >= 0, log);
        }
    }

    [Fact]
    public void A_player_gets_an_older_file_of_a_library_and_the_others_are_compiled_for_it()
    {
        foreach (var file in new[] { "Player.csproj", "LuaLicences.txt" })
            File.Copy($"{Repository.Folder}/src/Player/{file}", $"{folder}/src/Player/{file}");
        Write("src/Player/Program.cs", "return;");
        Write("src/Analyzers/Analyzers.csproj", """<Project Sdk="Microsoft.NET.Sdk" />""");
        Write("src/Runtime/Runtime.csproj", $"""
            <Project Sdk="Microsoft.NET.Sdk">
              <ItemGroup>
                <Reference Include="{AppContext.BaseDirectory}NVorbis.dll;{AppContext.BaseDirectory}NGettext.dll" />
                <None Include="native.so" CopyToOutputDirectory="PreserveNewest" />
              </ItemGroup>
            </Project>
            """);
        var time = DateTime.UtcNow;
        var compiled = new HashSet<DateTime>();
        foreach (var library in new[] { "NGettext.Catalog", "string" })
        {
            Write("src/Runtime/Libraries.cs", $"namespace Engine; public record Libraries(NVorbis.VorbisReader One, {library} Other);");
            Write("src/Runtime/native.so", library);
            File.SetLastWriteTimeUtc(folder + "/src/Runtime/native.so", time -= TimeSpan.FromDays(1));
            using var build = Start("tools/build src/Player 2>&1");
            var log = build.StandardOutput.ReadToEnd();

            var published = Path.GetDirectoryName(Path.Join(folder, Player));
            Assert.True(File.Exists(published + "/NVorbis.dll"), log);
            Assert.Equal(library, File.ReadAllText(published + "/native.so"));
            Assert.All(["libluajit-5.1.so.2", "liblua5.1-cjson.so.0", "liblua5.1-mime.so.2", "LuaLicences.txt"], file => Assert.True(File.Exists($"{published}/{file}"), log));
            Assert.True(compiled.Add(File.GetLastWriteTimeUtc(published + "/NVorbis.dll")));
        }
    }

    public void Dispose()
    {
        Directory.Delete(folder, recursive: true);
        Assert.False(hasHung, "The command had to be killed, as it didn't end.");
    }

    /// <summary>Programs that do nothing but last as long as the real ones.</summary>
    private void UseStandIns()
    {
        Directory.CreateDirectory(folder + "/src/Packer");
        WriteScript("dotnet", """
            case $1:$2 in
                msbuild:*) mkdir -p "$2/bin/Release" && touch built ;;
                *Packer.dll:pack) mkdir -p "$4/packaged" && echo "Packed" >&2 && [ -e /proc/self/fd/1 ] ;;
                *Packer.dll:servers) echo "address" && cat ;;
                *Packer.dll:watch) cat && { [ ! -e stays ] || exec sleep 999; } && sleep 0.3 && touch "$4/packed-last" ;;
            esac
            """);
        WriteScript(Player, """
            for signal in HUP INT QUIT TERM; do trap "sleep 0.3; touch saved; exit $((128 + $(kill -l $signal)))" $signal; done
            [ ! -e stays ] || { sleep 999 >/dev/null 2>&1 & echo $! >stays; }
            echo $$
            [ "${!#}" = 1 ] || while true; do sleep 0.1; done
            """);
        WriteScript("rm", """sleep 0.3 && PATH=${PATH#*:} exec rm "$@" """);
    }

    /// <summary>Runs a command that knows the processes of ./play and its client, once both are there.</summary>
    private Process StartAndKill(string kill, out string? client)
    {
        UseStandIns();
        File.CreateSymbolicLink(folder + "/link", "play");
        var play = Start("exec setsid env --default-signal ./link"); // as if a terminal had started it, whose Ctrl+C goes to the whole group
        client = play.StandardOutput.ReadLine();
        Assert.Single(Directory.GetDirectories(folder + "/out/game", "run-*"));
        Process.Start("bash", ["-c", $"play={play.Id} client={client}; {kill}"]).WaitForExit();
        return play;
    }

    private Process Start(string command)
    {
        var process = Process.Start(new ProcessStartInfo("bash", ["-c", command])
        {
            WorkingDirectory = folder,
            RedirectStandardOutput = true,
            Environment = { ["PATH"] = $"{folder}:{Environment.GetEnvironmentVariable("PATH")}" },
        })!;
        // A test that waits for ever would keep the whole run from ending. One that is over has disposed the process, and this does nothing.
        Task.Delay(TimeSpan.FromMinutes(3)).ContinueWith(_ =>
        {
            hasHung = !process.HasExited;
            process.Kill(entireProcessTree: true);
        });
        return process;
    }

    private void WriteScript(string file, string text)
    {
        Write(file, "#!/usr/bin/env bash\n" + text);
        Process.Start("chmod", ["+x", Path.Join(folder, file)]).WaitForExit();
    }

    private void Write(string file, string text) => FilesUtility.WriteAllText(Path.Join(folder, file), text);
}
