using Player;

Options? options = null;
try
{
    options = Options.Parse(args);
    if (options.WantsHelp)
    {
        Console.WriteLine(Options.Help);
        return 0;
    }
    StartupProfile.Start(options.Data);
    using var session = new Session(options);
    return session.Run();
}
catch (Exception e) when (Session.IsExplained(e))
{
    Console.Error.WriteLine(e.Message);
    // Who gives options has a terminal that shows which of them is wrong.
    if (options is { HasPlayer: true })
        ErrorWindow.Show(e.Message);
    return 1;
}
