namespace Runtime.Tests.Core;

public sealed class LogTests : RuntimeTest
{
    private readonly Logger logger = LogSystem.GetLogger("Test");

    public override void Dispose()
    {
        LogSystem.ClearAppenders();
        base.Dispose();
    }

    [Fact]
    public void Lines_go_to_the_console_until_there_is_an_appender()
    {
        Assert.Same(logger, LogSystem.GetLogger("Test"));
        logger.LogError("bare {0}", 1.5f);
        Assert.Equal(["bare 1.5"], TakeErrors());
        LogSystem.AddAppender(new ConsoleLogAppender());
        logger.LogError(new InvalidOperationException("inner"));
        Assert.Matches(@"^\[Test\]\[\d\d/\d\d/\d{4} \d\d:\d\d:\d\d\]: System.InvalidOperationException: inner$", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void The_log_file_grows_by_what_is_new()
    {
        Directory.CreateDirectory(User + "/Log");
        var path = User + "/Log/DiagnosisLog.txt";
        File.WriteAllText(path, "from an earlier run");
        LogSystem.AddAppender(new LogFile());
        logger.LogInfo("first");
        RunSeconds(1.1f);
        Assert.Matches(@"^\[Info\]\[Test\]\[[^]]+\]: first\n$", File.ReadAllText(path));
        File.WriteAllText(path, "kept\n");
        logger.LogWarning("second");
        RunSeconds(1.1f);
        Assert.StartsWith("kept\n[Warning]", File.ReadAllText(path));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(100)]
    public void A_very_long_log_keeps_its_beginning_and_its_end(int writes)
    {
        Directory.CreateDirectory(User);
        var (file, text) = (new LogFile(User + "/log"), new string('图', 10_000));
        for (var write = 0; write < writes; write++)
        {
            for (var i = 0; i < 2000 / writes; i++)
                file.AppendLog(new LogItem("Test", LogSeverity.Error, default, $"{write * (2000 / writes) + i} {text}", null));
            file.Write();
        }
        var log = File.ReadAllText(User + "/log");
        Assert.InRange(new FileInfo(User + "/log").Length, 2_000_000, 16_000_000);
        Assert.Matches("^[^\n]*: 0 图+\n[^\n]*: 1 图", log);
        Assert.Matches(": 1998 图+\n[^\n]*: 1999 图+\n$", log);
        Assert.Single(log.Split('\n'), "[The middle of this log is left out.]");
    }
}
