using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;

namespace Scripting;

// Values of any C# type. The comparisons of types cost nothing: they are decided when the method is compiled for its type.
public readonly unsafe partial struct ScriptStack
{
    /// <summary>The value as this C# type; an error if it isn't one.</summary>
    /// <remarks>
    /// Inlined, it costs no more than the method that it chooses. For that its conditions stand here: a helper that asked for the type would
    /// be called each time if that is a class.
    /// </remarks>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public T Get<T>(int index)
    {
        if (typeof(T) == typeof(bool))
            return As<bool, T>(Bool(index));
        if (typeof(T) == typeof(double))
            return As<double, T>(Number(index));
        if (typeof(T) == typeof(float))
            return As<float, T>(Float(index));
        if (typeof(T) == typeof(int))
            return As<int, T>(Int(index));
        if ((typeof(T).IsPrimitive && typeof(T) != typeof(char)) || typeof(T).IsEnum)
            return As<long, T>(Long(index));
        if (typeof(T) == typeof(Vector2))
            return As<Vector2, T>(Vector2(index));
        if (typeof(T) == typeof(Vector3))
            return As<Vector3, T>(Vector3(index));
        if (typeof(T) == typeof(Vector4))
            return As<Vector4, T>(Vector4(index));
        if (typeof(T) == typeof(Quaternion))
            return As<Quaternion, T>(Quaternion(index));
        if (typeof(T) == typeof(Color))
            return As<Color, T>(Color(index));
        if (typeof(T) == typeof(string))
            return As<string?, T>(String(index));
        return Held<T>(index);
    }

    /// <summary>An object or struct that scripts hold, or what the type's marshaller makes of another value.</summary>
    private T Held<T>(int index)
    {
        if (StructType<T>.IsInline && ObjectHandle.StructAddress<T>(Lua.ToUserdata(l, index)) is var address && address != null)
            return Unsafe.ReadUnaligned<T>(address);
        return Object(index) is T value && value is not EngineObject { IsDestroyed: true } ? value : Marshaller<T>.Instance.Read(this, index);
    }

    /// <summary>Whether a parameter of this type accepts the value; used for overload resolution.</summary>
    public bool Is<T>(int index)
    {
        if (typeof(T) == typeof(bool))
            return TypeOf(index) == LuaType.Boolean;
        if (typeof(T) == typeof(long) || typeof(T) == typeof(ulong))
            return TypeOf(index) is LuaType.Number or LuaType.CData;
        if ((typeof(T).IsPrimitive && typeof(T) != typeof(char)) || typeof(T).IsEnum)
            return TypeOf(index) == LuaType.Number;
        if (typeof(T) == typeof(Vector2))
            return IsMaths(index, RegistryKey.Vector2);
        if (typeof(T) == typeof(Vector3))
            return IsMaths(index, RegistryKey.Vector3);
        if (typeof(T) == typeof(Vector4))
            return IsMaths(index, RegistryKey.Vector4);
        if (typeof(T) == typeof(Quaternion))
            return IsMaths(index, RegistryKey.Quaternion);
        if (typeof(T) == typeof(Color))
            return IsMaths(index, RegistryKey.Color);
        if (typeof(T) == typeof(string))
            return TypeOf(index) == LuaType.String || IsNull(index);
        return Object(index) is T || Marshaller<T>.Instance.Fits(this, index);
    }

    public void Push<T>(T value)
    {
        if (typeof(T) == typeof(bool))
            Push(As<T, bool>(value));
        else if (typeof(T) == typeof(double))
            Push(As<T, double>(value));
        else if (typeof(T) == typeof(float))
            Push(As<T, float>(value));
        else if (typeof(T) == typeof(int))
            Push(As<T, int>(value));
        else if (typeof(T) == typeof(long))
            Push(As<T, long>(value));
        else if (typeof(T) == typeof(ulong))
            Push(As<T, ulong>(value));
        else if (typeof(T) == typeof(Vector2))
            Push(As<T, Vector2>(value));
        else if (typeof(T) == typeof(Vector3))
            Push(As<T, Vector3>(value));
        else if (typeof(T) == typeof(Vector4))
            Push(As<T, Vector4>(value));
        else if (typeof(T) == typeof(Quaternion))
            Push(As<T, Quaternion>(value));
        else if (typeof(T) == typeof(Color))
            Push(As<T, Color>(value));
        else if (typeof(T) == typeof(ReadOnlyMemory<byte>))
            Push(As<T, ReadOnlyMemory<byte>>(value).Span);
        else if (StructType<T>.IsInline && !typeof(T).IsPrimitive && !typeof(T).IsEnum)
            PushStruct(value);
        else
            Push((object?)value);
    }

    /// <summary>A reference to the struct that a method was called on, so that the method's changes persist.</summary>
    public ref T Self<T>()
        where T : struct
    {
        if (StructType<T>.IsInline && ObjectHandle.StructAddress<T>(Lua.ToUserdata(l, 1)) is var address && address != null)
            return ref Unsafe.AsRef<T>(address);
        return ref Unsafe.Unbox<T>(Object(1) is T ? Object(1)! : throw InvalidSelf());
    }

    /// <summary>Gives a table the items of the list that was made from it; see <see cref="FilledAttribute"/>. A C# list has them already.</summary>
    public void WriteBack<T>(int index, List<T> items)
    {
        if (TypeOf(index) != LuaType.Table)
            return;
        for (var last = LengthOfTable(index); last > items.Count; last--)
        {
            PushNil();
            Lua.RawSetIndex(l, index, last);
        }
        for (var i = 0; i < items.Count; i++)
        {
            Push(items[i]);
            Lua.RawSetIndex(l, index, i + 1);
        }
    }

    /// <summary>All values from this stack index to the top.</summary>
    public T[] Rest<T>(int index)
    {
        var count = Math.Max(Count - index + 1, 0);
        if (count == 1 && Object(index) is T[] whole)
            return whole;
        var rest = new T[count];
        for (var i = 0; i < count; i++)
            rest[i] = typeof(T) == typeof(Type) && IsNull(index + i) ? throw Missing(index + i, "class") : Get<T>(index + i);
        return rest;
    }

    public bool RestFits<T>(int index)
    {
        for (; index <= Count; index++)
        {
            if (!Is<T>(index) && Object(index) is not T[])
                return false;
        }
        return true;
    }

    /// <summary>Reinterprets a value; the source type must start with the bytes of the target type.</summary>
    private static TTo As<TFrom, TTo>(TFrom value) => Unsafe.As<TFrom, TTo>(ref value);

    private bool IsMaths(int index, RegistryKey type)
    {
        if (TypeOf(index) != LuaType.Table)
            return false;
        if (Lua.PushMetatable(l, index) == 0)
            return true; // a plain table with the right fields will do
        Lua.RawGetIndex(l, Lua.Registry, (int)type);
        var isType = Lua.RawEqual(l, -1, -2) != 0;
        Pop(2);
        return isType;
    }
}
