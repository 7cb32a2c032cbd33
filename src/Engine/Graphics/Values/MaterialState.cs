namespace Engine;

/// <summary>
/// The values, keywords and shader of a material. Recorded draws share it, and a material that changes meanwhile
/// continues with a copy (copy on write).
/// </summary>
/// <param name="shader">Null uses the parent's shader.</param>
internal sealed class MaterialState(Shader? shader)
{
    private readonly List<(ShaderPass Pass, InstancedLayout Layout, int OwnKeywords, int GlobalKeywords, ShaderProgram Program)> programs = [];

    private static readonly Dictionary<Shader, MaterialState> Defaults = [];

    private static readonly Stack<MaterialState> Free = new();

    private static long lastId;

    private Shader? shader = shader;
    private bool isRetired;

    public long Id { get; } = ++lastId;

    public Shader Shader
    {
        get => ReferenceEquals(shader, null) ? Parent!.Shader : shader;
        set
        {
            shader = value;
            programs.Clear();
        }
    }

    public PropertySheet Values { get; } = new();

    public KeywordSet Keywords { get; } = new();

    /// <summary>The queue set on the material, or −1 for the shader's.</summary>
    public int Queue { get; set; } = -1;

    public bool Instancing { get; set; }

    /// <summary>The material from which unset values are inherited.</summary>
    public Material? Parent { get; set; }

    /// <summary>How many recorded draws hold this state.</summary>
    public int Captures { get; private set; }

    /// <summary>Changes with every change of a value, also one of the parent's.</summary>
    public long Version => Math.Max(Values.Version, ParentState?.Version ?? 0);

    /// <summary>The state that this one inherits from, even if its material has been destroyed.</summary>
    public MaterialState? ParentState => ReferenceEquals(Parent, null) ? null : Parent.State;

    private int KeywordVersion => Math.Max(Keywords.Version, ParentState?.KeywordVersion ?? 0);

    /// <summary>A material without values of its own.</summary>
    public static MaterialState Empty(Shader shader)
    {
        if (!Defaults.TryGetValue(shader, out var state))
            Defaults[shader] = state = new MaterialState(shader);
        return state;
    }

    public bool HasKeyword(int id) => Keywords.Has(id) || (!Keywords.IsOff(id) && (ParentState?.HasKeyword(id) ?? false));

    /// <summary>The shader variant of a pass for the currently enabled keywords.</summary>
    public ShaderProgram Program(ShaderPass pass, InstancedLayout layout = default)
    {
        var own = KeywordVersion;
        var global = ShaderValues.GlobalKeywords.Version;
        var index = programs.Count;
        for (var i = 0; i < programs.Count; i++)
        {
            var known = programs[i];
            if (!ReferenceEquals(known.Pass, pass) || known.Layout != layout)
                continue;
            if (known.OwnKeywords == own && known.GlobalKeywords == global && !known.Program.IsReleased)
                return known.Program;
            index = i;
            break;
        }
        var program = pass.Program(this, layout);
        if (index == programs.Count)
            programs.Add(default);
        programs[index] = (pass, layout, own, global, program);
        return program;
    }

    /// <summary>Pins this state for a recorded draw until <see cref="ReleaseCapture"/>.</summary>
    public MaterialState Capture()
    {
        Captures++;
        return this;
    }

    /// <summary>Unpins the state. One that its material has left returns to the pool with its last capture.</summary>
    public void ReleaseCapture()
    {
        if (--Captures > 0 || !isRetired)
            return;
        isRetired = false;
        shader = null;
        Parent = null;
        programs.Clear();
        Values.Clear();
        Free.Push(this);
    }

    /// <summary>Leaves this state to the recorded draws that hold it, and returns the copy with which its material continues.</summary>
    public MaterialState Retire()
    {
        isRetired = true;
        return Copy();
    }

    public MaterialState Copy()
    {
        var copy = Free.TryPop(out var pooled) ? pooled : new MaterialState(null);
        (copy.shader, copy.Queue, copy.Instancing, copy.Parent) = (shader, Queue, Instancing, Parent);
        copy.Values.CopyFrom(Values);
        // Programs skip uploads for a state and version that they have seen, and a pooled state may have been another material's.
        copy.Values.Touch();
        copy.Keywords.CopyFrom(Keywords);
        return copy;
    }
}
