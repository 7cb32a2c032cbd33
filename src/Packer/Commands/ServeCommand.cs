namespace Packer;

internal sealed class ServeCommand : Command
{
    public override string Name => "serve";

    public override string Help =>
        "FOLDER [--port N] [--delay MILLISECONDS] [--speed BYTES-PER-SECOND] [--missing FILE] [--cut FILE]   offers a folder over HTTP on this machine";

    public override int Run(Arguments arguments)
    {
        using var server = new ContentServer(arguments.Positional(0, "folder"), arguments.Number("port"))
        {
            Delay = TimeSpan.FromMilliseconds(arguments.Number("delay")),
            BytesPerSecond = arguments.Number("speed"),
        };
        if (arguments.Text("missing") is { Length: > 0 } missing)
            server.Break(missing, new Fault { Status = 404 });
        if (arguments.Text("cut") is { Length: > 0 } cut)
            server.Break(cut, new Fault { CutAfter = 1000 });
        server.Responded += static (path, status) => Console.WriteLine($"{status} {path}");
        Console.WriteLine($"{server.Url}   (Ctrl+C ends it)");
        WaitForInterrupt();
        return 0;
    }
}
