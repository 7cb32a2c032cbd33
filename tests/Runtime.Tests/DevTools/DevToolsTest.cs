namespace Runtime.Tests.DevTools;

/// <summary>A client with developer tools of its own, since they stay forced open for the life of a process.</summary>
public abstract class DevToolsTest : HostTest
{
    /// <summary>What a game's scripts do to show the tools.</summary>
    protected const string OpenTools = """
        manager = Brennik.Singleton_RuntimeGUIMgr.Instance
        manager:ForceOpenGUI()
        manager:Init()
        Engine.Gui.Pass = Engine.Gui.Pass + function() manager:OnGUI() end
        sent = {}
        function ExecuteGm(command) sent[#sent + 1] = command end

        """;

    protected DevToolsTest()
    {
        DropTools();
        TestDisplay.Resize(1334, 768);
        WorkingCopy.ConfiguredFolder = Sources;
    }

    protected static RuntimeGUIMgr Manager => RuntimeGUIMgr.Instance;

    /// <summary>The GM commands that the scripts have received.</summary>
    protected object? Sent => Lua("return table.concat(sent, ';')");

    public override void Dispose()
    {
        base.Dispose();
        DropTools();
        WorkingCopy.ConfiguredFolder = null;
    }

    /// <summary>Replaces a source file with a last-write time that is surely newer.</summary>
    protected void Edit(string name, string text)
    {
        Write(name, text);
        File.SetLastWriteTime(Path.Join(Sources, name), DateTime.Now.AddSeconds(10));
    }

    private static void DropTools()
    {
        RuntimeGUIMgr.DropInstance();
        RuntimeViewMgr.DropInstance();
        RuntimeGUIResMgr.DropInstance();
        RuntimeReconnect.DropInstance();
        GameRoot.HasEnteredPlay = false;
    }
}
