/*
 * Builds a table of the saved members of a type by reflection, caches it, and reads, writes and
 * copies objects with it. Read matches each name in the data to a member and lets the member's
 * format convert the value; Write and Copy go through the members in their fixed order. Types with
 * callbacks are asked to prepare their saved fields before Write or Copy takes them, and are told
 * when Read or Copy has filled them.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>The saved members of a class or struct, those of its base classes first.</summary>
internal sealed class SavedType
{
    /// <summary>The key that holds the class name. It is a C# keyword, so no field can collide with it.</summary>
    public const string ClassKey = "class";

    /// <summary>
    /// DeclaredOnly keeps each level of the hierarchy to its own members, as AddMembers visits the
    /// base classes itself. Static members are included so that one marked as saved reaches Add and
    /// is logged.
    /// </summary>
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// ExamineAhead fills this from a pool thread while other threads may ask for types. Two
    /// threads may both build the same type, but both then receive the instance that was stored.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, SavedType> Known = new();

    private readonly Type type;
    private readonly List<SavedMember> members = [];
    /// <summary>
    /// Holds each member under its file name and, where still free, under its declared name.
    /// </summary>
    private readonly Dictionary<string, SavedMember> byName = new(StringComparer.Ordinal);
    private readonly Dictionary<string, SavedMember> byAnyCase = new(StringComparer.OrdinalIgnoreCase);
    private readonly bool hasCallbacks;

    // Structs have no field initializers, so strings that the data omits are set to empty.
    private readonly SavedMember[] strings;
    /// <summary>
    /// Members that are structs themselves, which Complete has to visit even if the data omits
    /// them.
    /// </summary>
    private readonly SavedMember[] nestedStructs;

    private SavedType(Type type)
    {
        this.type = type;
        hasCallbacks = typeof(ISavedCallbacks).IsAssignableFrom(type);
        // Runs from the derived class up to its bases, so that the derived member claims a name
        // first.
        for (var level = type; level is not null && level != typeof(object) && level != typeof(ValueType); level = level.BaseType)
            AddMembers(level);
        strings = type.IsValueType ? [.. members.Where(member => member.Format is StringFormat)] : [];
        nestedStructs = [.. members.Where(member => member.Format is ObjectFormat { IsValue: true })];
    }

    public IReadOnlyList<SavedMember> Members => members;

    public static SavedType Of(Type type) => Known.GetOrAdd(type, static type => new SavedType(type));

    /// <summary>Examines all classes that scenes and assets may name on another thread, which takes some 100 ms.</summary>
    public static void ExamineAhead() => ThreadPool.QueueUserWorkItem(static _ =>
    {
        foreach (var type in TypeNames.OwnTypes)
        {
            if (!type.IsAbstract && !type.ContainsGenericParameters && typeof(EngineObject).IsAssignableFrom(type))
                Of(type);
        }
    });

    /// <summary>
    /// A class needs a public parameterless constructor; a struct comes back boxed.
    /// </summary>
    public object New() => Activator.CreateInstance(type)!;

    /// <summary>Finds a member by name: an exact match first, then ignoring case.</summary>
    public SavedMember? Find(string name) => byName.GetValueOrDefault(name) ?? byAnyCase.GetValueOrDefault(name);

    /// <summary>Fills an object from the data. Members that the data omits keep their values.</summary>
    public void Read(DataReader reader, object target, LoadContext context)
    {
        // Each pass has to consume one name and its value, or the next name would be read from the
        // middle of a value.
        for (var end = reader.EnterObject(); reader.Position < end;)
        {
            var name = reader.Name();
            if (Find(name) is { } member)
            {
                ReadMember(member, reader, target, context);
                continue;
            }
            // The class key is no member, but it is expected here and skipped without a report.
            if (name != ClassKey)
                context.Report(reader.Position, $"{type.Name} has no field '{name}'");
            reader.Skip();
        }
        Complete(target);
    }

    public void ReadMember(SavedMember member, DataReader reader, object target, LoadContext context)
    {
        var position = reader.Position;
        // The format receives the current value, so it can build on what the object already holds.
        // The position is noted beforehand so that a report points to the start of the value.
        var value = member.Get(target);
        if (member.Format.TryRead(reader, ref value, context))
            member.Set(target, value);
        else
            context.Report(position, $"{type.Name}.{member.Name} has to be {member.Format.Description}");
    }

    /// <summary>Finishes an object after its last member has been read.</summary>
    public void Complete(object target)
    {
        foreach (var member in strings)
        {
            if (member.Get(target) is null)
                member.Set(target, "");
        }
        foreach (var member in nestedStructs)
        {
            // Get returns a boxed copy of the struct. It is completed in its box and then stored
            // back, or the changes would be lost.
            var value = member.Get(target)!;
            Of(value.GetType()).Complete(value);
            member.Set(target, value);
        }
        RaiseAfterLoad(target);
    }

    /// <summary>
    /// Names the class if asked to, and for a DataAsset in any case. The key comes before the
    /// members.
    /// </summary>
    public void Write(DataWriter writer, object source, bool namesClass = false)
    {
        if (hasCallbacks)
            ((ISavedCallbacks)source).OnBeforeSave();
        var start = writer.BeginObject();
        if (namesClass || source is DataAsset)
        {
            writer.Name(ClassKey);
            writer.String(TypeNames.Of(type));
        }
        foreach (var member in members)
        {
            writer.Name(member.Name);
            member.Format.Write(writer, member.Get(source));
        }
        writer.EndObject(start);
    }

    public object Clone(object source, CloneMap map)
    {
        var clone = New();
        Copy(source, clone, map);
        return clone;
    }

    public void Copy(object source, object target, CloneMap map)
    {
        // The source is prepared as for saving, because only saved members are copied and state
        // kept elsewhere has to be in them first.
        if (hasCallbacks)
            ((ISavedCallbacks)source).OnBeforeSave();
        foreach (var member in members)
            member.Set(target, member.Format.Copy(member.Get(source), map));
        RaiseAfterLoad(target);
    }

    private void RaiseAfterLoad(object target)
    {
        if (!hasCallbacks)
            return;
        // A failing callback is logged and the object stays as filled, so the rest of the load or
        // copy goes on.
        try
        {
            ((ISavedCallbacks)target).OnAfterLoad();
        }
        catch (Exception e)
        {
            Log.Exception(e, target as EngineObject);
        }
    }

    private void AddMembers(Type level)
    {
        var own = new List<SavedMember>();
        foreach (var field in level.GetFields(Own))
        {
            var attribute = field.GetCustomAttribute<SavedAttribute>();
            // NotSaved wins even over an explicit Saved attribute. Without either, a field has to
            // be public, writable and not static.
            if ((attribute is not null || field is { IsPublic: true, IsInitOnly: false, IsStatic: false }) && !field.IsDefined(typeof(NotSavedAttribute)))
                Add(field, attribute, own);
        }
        foreach (var property in level.GetProperties(Own))
        {
            if (property.GetCustomAttribute<SavedAttribute>() is { } attribute)
                Add(property, attribute, own);
        }
        // Inserting at the front puts base members before derived ones, although the levels are
        // visited in the opposite order.
        members.InsertRange(0, own);
    }

    private void Add(MemberInfo declaration, SavedAttribute? attribute, List<SavedMember> own)
    {
        var member = SavedMember.Of(declaration, attribute);
        // Only marked members are worth an error; a plain public field of a type without a format
        // is left out silently.
        if (member is null && attribute is not null)
            Log.Error($"{declaration.DeclaringType!.Name}.{declaration.Name} has [Saved], but isn't saved: it is static, nothing can set it, or files have no values of its type.");
        // A member of a derived class hides a base member of the same name.
        if (member is null || !byName.TryAdd(member.Name, member))
            return;
        // A member health saved as "hp" is found under both names. The declared name is also taken
        // from then on, so a base member whose file name is "health" is hidden as well.
        byName.TryAdd(declaration.Name, member);
        byAnyCase.TryAdd(member.Name, member);
        byAnyCase.TryAdd(declaration.Name, member);
        own.Add(member);
    }
}
