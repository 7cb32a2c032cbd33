namespace Scripting;

/// <summary>Exposes arrays and lists to scripts; indices start at 0, as in C#.</summary>
internal sealed unsafe class ListMembers<T> : CollectionMembers
{
    public override void Describe(ScriptClassBuilder type)
    {
        type.Get("Count", "v", &Count);
        type.Get("Length", "v", &Count);
        type.Length(&Count);
        type.Items(&Read, &Write);
    }

    private static int Count(ScriptStack stack)
    {
        stack.Push(Self(stack).Count);
        return 1;
    }

    private static int Read(ScriptStack stack)
    {
        // Any other name is that of a missing member, which reads as nil.
        if (stack.TypeOf(2) != LuaType.Number)
            return stack.PushNils(1);
        stack.Push(Self(stack)[stack.Int(2)]);
        return 1;
    }

    private static int Write(ScriptStack stack)
    {
        Self(stack)[stack.Int(2)] = stack.Get<T>(3);
        return 0;
    }

    private static IList<T> Self(ScriptStack stack) => stack.Object(1) as IList<T> ?? throw stack.InvalidSelf();
}
