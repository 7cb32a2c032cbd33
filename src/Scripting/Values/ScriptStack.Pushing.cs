using System.Buffers;
using System.Numerics;
using System.Text;
using Engine;

namespace Scripting;

// Pushing C# values onto the Lua stack.
public readonly unsafe partial struct ScriptStack
{
    /// <summary>Lua strings are shorter than this many bytes.</summary>
    private const int TooManyBytes = int.MaxValue - 255;

    private const long LargestExact = 1L << 53;

    public void PushNil() => Lua.PushNil(l);

    /// <returns>The count, for functions that return it as their number of results.</returns>
    public int PushNils(int count)
    {
        for (var i = 0; i < count; i++)
            Lua.PushNil(l);
        return count;
    }

    public void Push(bool value) => Lua.PushBoolean(l, value ? 1 : 0);

    public void Push(int value) => Lua.PushNumber(l, value);

    public void Push(double value) => Lua.PushNumber(l, value);

    public void Push(float value) => Lua.PushNumber(l, value);

    public void Push(long value)
    {
        if (value is >= -LargestExact and <= LargestExact)
            Lua.PushNumber(l, value);
        else
            ScriptState.Active.Integers.Push(this, value, isSigned: true);
    }

    public void Push(ulong value)
    {
        if (value <= LargestExact)
            Lua.PushNumber(l, value);
        else
            ScriptState.Active.Integers.Push(this, (long)value, isSigned: false);
    }

    public void Push(char character) => Push(character.ToString());

    public void Push(string? text)
    {
        if (text is null)
        {
            Lua.PushNil(l);
            return;
        }
        const int shortLength = 256;
        if (text.Length <= shortLength)
        {
            var bytes = stackalloc byte[shortLength * 3];
            Lua.PushBytes(l, bytes, Encoding.UTF8.GetBytes(text, new Span<byte>(bytes, shortLength * 3)));
            return;
        }
        var rented = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(text.Length));
        Push(rented.AsSpan(0, Encoding.UTF8.GetBytes(text, rented)));
        ArrayPool<byte>.Shared.Return(rented);
    }

    /// <summary>Pushes bytes as a Lua string; they are copied.</summary>
    public void Push(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length >= TooManyBytes)
            throw new ScriptException("string length overflow");
        fixed (byte* first = bytes)
            Lua.PushBytes(l, first, bytes.Length);
    }

    public void Push(byte[]? bytes)
    {
        if (bytes is null)
            Lua.PushNil(l);
        else
            Push(bytes.AsSpan());
    }

    public void Push(Vector2 v) => PushTable(RegistryKey.Vector2, [RegistryKey.X, RegistryKey.Y], [v.X, v.Y]);

    public void Push(Vector3 v) =>
        PushTable(RegistryKey.Vector3, [RegistryKey.X, RegistryKey.Y, RegistryKey.Z], [v.X, v.Y, v.Z]);

    public void Push(Vector4 v) =>
        PushTable(RegistryKey.Vector4, [RegistryKey.X, RegistryKey.Y, RegistryKey.Z, RegistryKey.W], [v.X, v.Y, v.Z, v.W]);

    public void Push(Quaternion q) =>
        PushTable(RegistryKey.Quaternion, [RegistryKey.X, RegistryKey.Y, RegistryKey.Z, RegistryKey.W], [q.X, q.Y, q.Z, q.W]);

    public void Push(Color c) =>
        PushTable(RegistryKey.Color, [RegistryKey.R, RegistryKey.G, RegistryKey.B, RegistryKey.A], [c.R, c.G, c.B, c.A]);

    /// <summary>Pushes an engine object; a destroyed one is nil.</summary>
    public void Push(EngineObject? value)
    {
        if (value == null)
            Lua.PushNil(l);
        else
            PushHeld(value);
    }

    /// <summary>Pushes a Lua value that C# references; nil if it was released or its state is closed.</summary>
    public void Push(ScriptReference? value)
    {
        if (value is null || !value.IsAlive || value.State != ScriptState.Active)
            Lua.PushNil(l);
        else
            Lua.RawGetIndex(l, Lua.Registry, value.Id);
    }

    /// <summary>Pushes any value as its Lua representation.</summary>
    public void Push(object? value)
    {
        switch (value)
        {
            case EngineObject o: Push(o); break;
            case null: Lua.PushNil(l); break;
            case string text: Push(text); break;
            case bool b: Push(b); break;
            case int i: Push(i); break;
            case float f: Push(f); break;
            case double d: Push(d); break;
            case long i: Push(i); break;
            case ulong i: Push(i); break;
            case byte or sbyte or short or ushort or uint: Push(Convert.ToDouble(value)); break;
            case char character: Push(character); break;
            case Enum e: Push(Convert.ToDouble(e)); break;
            case byte[] bytes: Push(bytes); break;
            case ScriptBytes bytes: Push(bytes.Span); break;
            case Vector2 v: Push(v); break;
            case Vector3 v: Push(v); break;
            case Vector4 v: Push(v); break;
            case Quaternion q: Push(q); break;
            case Color c: Push(c); break;
            case ScriptReference r: Push(r); break;
            case Type type when ScriptCatalog.Find(type.ToString()) is { } known: ScriptState.Active.Classes.Push(this, known); break;
            default: PushHeld(value); break;
        }
    }

    // These push the components of a result for the wrapping Lua closure to assemble, which is cheaper than building a table from C#.

    public void PushParts(long value)
    {
        if (value is >= -LargestExact and <= LargestExact)
        {
            Lua.PushNumber(l, value);
            Lua.PushNil(l);
            return;
        }
        Lua.PushNumber(l, (int)(value >> 32));
        Lua.PushNumber(l, (uint)value);
    }

    public void PushParts(ulong value)
    {
        if (value <= LargestExact)
            PushParts((long)value);
        else
        {
            Lua.PushNumber(l, (uint)(value >> 32));
            Lua.PushNumber(l, (uint)value);
        }
    }

    public void PushParts(Vector2 v)
    {
        Lua.PushNumber(l, v.X);
        Lua.PushNumber(l, v.Y);
    }

    public void PushParts(Vector3 v)
    {
        Lua.PushNumber(l, v.X);
        Lua.PushNumber(l, v.Y);
        Lua.PushNumber(l, v.Z);
    }

    public void PushParts(Vector4 v)
    {
        Lua.PushNumber(l, v.X);
        Lua.PushNumber(l, v.Y);
        Lua.PushNumber(l, v.Z);
        Lua.PushNumber(l, v.W);
    }

    public void PushParts(Quaternion q) => PushParts(new Vector4(q.X, q.Y, q.Z, q.W));

    public void PushParts(Color c) => PushParts(c.ToVector());

    private void PushTable(RegistryKey type, ReadOnlySpan<RegistryKey> names, ReadOnlySpan<float> values)
    {
        Lua.PushNewTable(l, 0, names.Length);
        for (var i = 0; i < names.Length; i++)
        {
            Lua.RawGetIndex(l, Lua.Registry, (int)names[i]);
            Lua.PushNumber(l, values[i]);
            Lua.RawSet(l, -3);
        }
        Lua.RawGetIndex(l, Lua.Registry, (int)type);
        Lua.SetMetatable(l, -2);
    }

    private void PushStruct<T>(T value)
    {
        var metatable = ScriptState.Active.Classes.MetatableOf(typeof(T));
        ObjectHandle.WriteStruct(Lua.PushNewUserdata(l, ObjectHandle.SizeWithStruct<T>()), value);
        Lua.RawGetIndex(l, Lua.Registry, metatable);
        Lua.SetMetatable(l, -2);
    }

    /// <summary>Pushes the userdata of an object: always the same one while scripts hold it.</summary>
    private void PushHeld(object target)
    {
        var state = ScriptState.Active;
        var slot = state.Objects.Find(target);
        if (slot >= 0)
        {
            Lua.RawGetIndex(l, Lua.Registry, (int)RegistryKey.Objects);
            Lua.RawGetIndex(l, -1, slot);
            Lua.Remove(l, -2);
            if (Lua.TypeOf(l, -1) != LuaType.Nil)
                return;
            Pop();
        }
        // The class may have to be made first, by Lua code that can push objects itself.
        var metatable = state.Classes.MetatableOf(target.GetType());
        slot = state.Objects.Find(target);
        if (slot < 0)
            slot = state.Objects.Add(target);
        // Held first: making the userdata may collect an older one for the same slot.
        state.Objects.Hold(slot);
        ObjectHandle.Write(Lua.PushNewUserdata(l, sizeof(ObjectHandle)), slot);
        Lua.RawGetIndex(l, Lua.Registry, metatable);
        Lua.SetMetatable(l, -2);
        Lua.RawGetIndex(l, Lua.Registry, (int)RegistryKey.Objects);
        Lua.PushCopy(l, -2);
        Lua.RawSetIndex(l, -2, slot);
        Pop();
        if ((target is GameObject owner ? owner.Scene : target is Component part ? part.GameObject.Scene : null) is null)
            return;
        Lua.RawGetIndex(l, Lua.Registry, (int)RegistryKey.Living);
        Lua.PushCopy(l, -2);
        Lua.RawSetIndex(l, -2, slot);
        Pop();
    }

    /// <summary>Lets Lua collect the userdata of an object that has been destroyed.</summary>
    internal void ReleaseLiving(int slot)
    {
        Lua.RawGetIndex(l, Lua.Registry, (int)RegistryKey.Living);
        Lua.RawGetIndex(l, -1, slot);
        var isHeld = Lua.TypeOf(l, -1) != LuaType.Nil;
        Pop();
        if (isHeld)
        {
            Lua.PushNil(l);
            Lua.RawSetIndex(l, -2, slot);
        }
        Pop();
    }
}
