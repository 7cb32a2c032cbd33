/*
 * Serves collections that are neither dictionaries nor lists; Begin pushes an enumerator, which
 * Move then advances from stack slot 1.
 */
namespace Scripting;

/// <summary>Exposes collections without indices, which scripts can only iterate over and count.</summary>
internal sealed unsafe class SequenceMembers<T> : CollectionMembers
{
    public override void Describe(ScriptClassBuilder type)
    {
        type.Get("Count", "v", &Count);
        type.Length(&Count);
        type.Enumerator("vv", &Begin, &Move);
    }

    private static int Count(ScriptStack stack)
    {
        // This walks the whole sequence if it can't tell its size otherwise.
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
        var enumerator = (IEnumerator<T>)stack.Object(1)!;
        if (!enumerator.MoveNext())
            return stack.PushNils(2);
        // Nil in slot 2 gives index 0, then 0 gives 1; a null item therefore still comes with an
        // index.
        stack.Push(stack.IsNull(2) ? 0 : stack.Int(2) + 1);
        stack.Push(enumerator.Current);
        return 2;
    }

    private static IEnumerable<T> Self(ScriptStack stack) => stack.Object(1) as IEnumerable<T> ?? throw stack.InvalidSelf();
}
