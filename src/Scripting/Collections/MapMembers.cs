/*
 * Lets scripts index, measure and walk a dictionary through static functions that Describe
 * registers by pointer. Each takes its subject from stack slot 1, pushes its results and returns
 * how many it pushed. For a walk, Begin pushes an enumerator, and Move expects that enumerator,
 * not the dictionary, in slot 1.
 */
namespace Scripting;

/// <summary>Exposes dictionaries to scripts: a missing key reads as nil, and writing nil removes it.</summary>
internal sealed unsafe class MapMembers<TKey, TValue> : CollectionMembers
    where TKey : notnull
{
    public override void Describe(ScriptClassBuilder type)
    {
        type.Get("Count", "v", &Count);
        type.Length(&Count);
        type.Items(&Read, &Write);
        type.Enumerator("vv", &Begin, &Move);
    }

    private static int Count(ScriptStack stack)
    {
        stack.Push(Self(stack).Count);
        return 1;
    }

    private static int Read(ScriptStack stack)
    {
        // The type is tested first, so a key that isn't a TKey reads as nil, like a missing one.
        if (stack.Is<TKey>(2) && Self(stack).TryGetValue(stack.Get<TKey>(2), out var value))
            stack.Push(value);
        else
            stack.PushNil();
        return 1;
    }

    private static int Write(ScriptStack stack)
    {
        if (stack.IsNull(3))
            Self(stack).Remove(stack.Get<TKey>(2));
        else
            Self(stack)[stack.Get<TKey>(2)] = stack.Get<TValue>(3);
        return 0;
    }

    private static int Begin(ScriptStack stack)
    {
        stack.Push((object)Self(stack).GetEnumerator());
        return 1;
    }

    private static int Move(ScriptStack stack)
    {
        var enumerator = (IEnumerator<KeyValuePair<TKey, TValue>>)stack.Object(1)!;
        // The enumerator keeps the position itself, so the previous key isn't needed; two nils
        // mark the end.
        if (!enumerator.MoveNext())
            return stack.PushNils(2);
        stack.Push(enumerator.Current.Key);
        stack.Push(enumerator.Current.Value);
        return 2;
    }

    private static IDictionary<TKey, TValue> Self(ScriptStack stack) => stack.Object(1) as IDictionary<TKey, TValue> ?? throw stack.InvalidSelf();
}
