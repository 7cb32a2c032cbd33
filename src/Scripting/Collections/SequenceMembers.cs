namespace Scripting;

/// <summary>Collections without places: they can only be gone through, and counted if they know how many they hold.</summary>
internal sealed unsafe class SequenceMembers<T> : CollectionMembers
{
    public override void Describe(ScriptClassBuilder type)
    {
        type.Get("Count", "v", &Count);
        type.Length(&Count);
        type.Steps("vv", &Begin, &Move);
    }

    private static int Count(ScriptStack stack)
    {
        stack.Push(Self(stack).Count());
        return 1;
    }

    private static int Begin(ScriptStack stack)
    {
        stack.Push((object)Self(stack).GetEnumerator());
        return 1;
    }

    private static int Move(ScriptStack stack)
    {
        var steps = (IEnumerator<T>)stack.Object(1)!;
        if (!steps.MoveNext())
            return stack.PushNils(2);
        stack.Push(stack.IsNothing(2) ? 0 : stack.Int(2) + 1);
        stack.Push(steps.Current);
        return 2;
    }

    private static IEnumerable<T> Self(ScriptStack stack) => stack.Object(1) as IEnumerable<T> ?? throw stack.NoSelf();
}
