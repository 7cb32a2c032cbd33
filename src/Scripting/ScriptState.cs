namespace Scripting;

/// <summary>One Lua state with all that scripts see of C#. It lives on the main thread.</summary>
public sealed partial class ScriptState : IDisposable
{
    private readonly nint main;
    private readonly string[] baseFiles;
    private bool isClosing;

    /// <param name="loader">Where scripts come from.</param>
    /// <param name="register">Runs as soon as C# can be called, for whoever adds to the state's own classes.</param>
    public ScriptState(ScriptLoader loader, Action<ScriptState>? register = null)
    {
        Loader = loader;
        baseFiles = [.. BaseScripts.Names.Select(name => WithoutExtension(loader.FileOf(name)))];
        Classes = new ScriptClasses(this);
        Callbacks = new Callbacks(this);
        Integers = new Integers(this);
        Pointer = main = Lua.NewState();
        if (main == 0)
            throw new OutOfMemoryException("There is no memory for a Lua state.");
        IsAlive = true;
        Active = this;
        Lua.OpenLibraries(main);
        try
        {
            OpenBinding();
            if (register is not null)
                register(this);
        }
        catch
        {
            Dispose();
            throw;
        }
        Lua.SetTop(main, 0);
    }

    /// <summary>False once the state is closed.</summary>
    public bool IsAlive { get; private set; }

    /// <summary>While it is true, C# can't call the scripts, except from within a call that runs already. Listeners are passed over.</summary>
    public bool IsPaused { get; set; }

    public ScriptLoader Loader { get; }

    /// <summary>The state that runs, or ran last.</summary>
    internal static ScriptState Active { get; set; } = null!;

    /// <summary>The running coroutine, whose stack C# uses for nested calls.</summary>
    internal nint Pointer { get; set; }

    internal HeldObjects Objects { get; } = new();

    internal ScriptClasses Classes { get; }

    internal Callbacks Callbacks { get; }

    internal StaticHandlers StaticHandlers { get; } = new();

    internal Integers Integers { get; }

    internal ReleaseQueue ReleaseQueue { get; } = new();

    /// <summary>The last exception that became a Lua error.</summary>
    internal Exception? Failure { get; set; }

    /// <summary>A global value; read and written with raw access.</summary>
    public object? this[string name]
    {
        get
        {
            using var access = new ScriptInvocation(this);
            access.Push(name);
            Lua.RawGet(access.Stack.Pointer, Lua.Globals);
            return access.Result<object?>();
        }
        set
        {
            using var access = new ScriptInvocation(this);
            access.Push(name);
            access.Push(value);
            Lua.RawSet(access.Stack.Pointer, Lua.Globals);
        }
    }

    /// <summary>Gives all classes that scripts can use their names.</summary>
    public void Bind() => Classes.Bind();

    /// <summary>Releases the Lua values that C# no longer references; cheap when the queue is empty.</summary>
    public void CollectReleased()
    {
        if (IsAlive)
            ReleaseQueue.Run(this);
    }

    /// <summary>Incrementally releases destroyed engine objects that scripts still refer to.</summary>
    public void SweepDeadObjects()
    {
        if (!IsAlive)
            return;
        var steps = Objects.SweepSteps;
        while (Objects.ForgetDestroyed(ref steps) is >= 0 and var slot)
            new ScriptStack(Pointer).ReleaseLiving(slot);
    }

    /// <summary>Closes the state; if scripts are running, as soon as they have returned.</summary>
    public void Dispose()
    {
        if (!IsAlive || isClosing)
            return;
        isClosing = true;
        if (depth == 0)
            Close();
    }

    private void Close()
    {
        var previous = Active;
        Active = this;
        Pointer = main;
        StaticHandlers.UnsubscribeAll();
        ReleaseQueue.Run(this);
        // Finalisers of scripts run now. They may still call C#, and that may call Lua.
        MarkStack();
        depth++;
        Lua.Close(main);
        IsAlive = false;
        Callbacks.Clear();
        Active = previous;
    }

    /// <summary>Whether a place in a message, "file:line: ", is in one of the base scripts. A game may have files of its own beside them.</summary>
    internal bool IsInBaseScript(string place) => place.IndexOf(':') is >= 0 and var end && baseFiles.Contains(WithoutExtension(place[..end]));

    private static string WithoutExtension(string file) => file.EndsWith(".lua", StringComparison.Ordinal) ? file[..^".lua".Length] : file;

    /// <summary>The error on top of the stack, with the exception that it came from if it began in C#.</summary>
    internal ScriptException TakeError(ScriptStack stack)
    {
        var text = stack.TypeOf(-1) == LuaType.String ? ErrorText.Tidy(stack.Text(stack.Count)) : "error in error handling";
        var cause = Failure is { } failure && text.Contains(failure.Message, StringComparison.Ordinal) ? failure : null;
        Failure = null;
        return new ScriptException(text, cause);
    }
}
