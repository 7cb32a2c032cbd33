using System.Text;

namespace Scripting.Tests;

/// <summary>Gives each test a state with all classes, and scripts from a table.</summary>
public abstract class ScriptTest : EngineTest
{
    protected ScriptTest()
    {
        State = new ScriptState(new TextLoader(Files));
        State.Bind();
    }

    protected ScriptState State { get; }

    /// <summary>The scripts that can be required.</summary>
    protected Dictionary<string, string> Files { get; } = [];

    protected object? Run(string code) => State.Run(code, "=test");

    /// <summary>Runs a script that must fail.</summary>
    /// <returns>The first line of its error.</returns>
    protected string Fail(string code) => Assert.Throws<ScriptException>(() => Run(code)).Message.Split('\n')[0];

    public override void Dispose()
    {
        State.Dispose();
        base.Dispose();
    }

    protected sealed class TextLoader(Dictionary<string, string> files) : ScriptLoader
    {
        public override byte[]? Read(string name) => files.TryGetValue(name, out var text) ? Encoding.UTF8.GetBytes(text) : BaseScripts.Read(name);
    }
}
