using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>The saved members of a class or struct, those of its base classes first.</summary>
internal sealed class SavedType
{
    /// <summary>The name under which data names the class that it is for. No field can be called so.</summary>
    public const string ClassKey = "class";

    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, SavedType> Known = new();

    private readonly Type type;
    private readonly List<SavedMember> members = [];
    private readonly Dictionary<string, SavedMember> byName = new(StringComparer.Ordinal);
    private readonly Dictionary<string, SavedMember> byAnyCase = new(StringComparer.OrdinalIgnoreCase);
    private readonly bool hearsSaving;

    // A struct can't set its texts itself, so those that the data leaves out become empty ones.
    private readonly SavedMember[] texts;
    private readonly SavedMember[] valueRecords;

    private SavedType(Type type)
    {
        this.type = type;
        hearsSaving = typeof(ISavedCallbacks).IsAssignableFrom(type);
        for (var level = type; level is not null && level != typeof(object) && level != typeof(ValueType); level = level.BaseType)
            AddMembers(level);
        texts = type.IsValueType ? [.. members.Where(member => member.Format is TextFormat)] : [];
        valueRecords = [.. members.Where(member => member.Format is RecordFormat { IsValue: true })];
    }

    public static SavedType Of(Type type) => Known.GetOrAdd(type, static type => new SavedType(type));

    public object New() => Activator.CreateInstance(type)!;

    /// <summary>The member of this name; if none has it exactly, whatever the case.</summary>
    public SavedMember? Find(string name) => byName.GetValueOrDefault(name) ?? byAnyCase.GetValueOrDefault(name);

    /// <summary>Fills an object from a record. What the data doesn't name stays as it is.</summary>
    public void Read(DataReader reader, object target, LoadContext context)
    {
        for (var end = reader.EnterRecord(); reader.Position < end;)
        {
            var name = reader.Name();
            if (Find(name) is { } member)
            {
                ReadMember(member, reader, target, context);
                continue;
            }
            if (name != ClassKey)
                context.Report(reader.Position, $"{type.Name} has no field '{name}'");
            reader.Skip();
        }
        Complete(target);
    }

    public void ReadMember(SavedMember member, DataReader reader, object target, LoadContext context)
    {
        var place = reader.Position;
        var value = member.Get(target);
        if (member.Format.TryRead(reader, ref value, context))
            member.Set(target, value);
        else
            context.Report(place, $"{type.Name}.{member.Name} has to be {member.Format.Looks}");
    }

    /// <summary>The data has no more for this object.</summary>
    public void Complete(object target)
    {
        foreach (var member in texts)
        {
            if (member.Get(target) is null)
                member.Set(target, "");
        }
        foreach (var member in valueRecords)
        {
            var value = member.Get(target)!;
            Of(value.GetType()).Complete(value);
            member.Set(target, value);
        }
        RaiseAfterLoad(target);
    }

    public void Write(DataWriter writer, object source)
    {
        if (hearsSaving)
            ((ISavedCallbacks)source).OnBeforeSave();
        var start = writer.BeginRecord();
        if (source is DataAsset)
        {
            writer.Name(ClassKey);
            writer.Text(TypeNames.Of(type));
        }
        foreach (var member in members)
        {
            writer.Name(member.Name);
            member.Format.Write(writer, member.Get(source));
        }
        writer.EndRecord(start);
    }

    public void Copy(object source, object target, CopyMap map)
    {
        if (hearsSaving)
            ((ISavedCallbacks)source).OnBeforeSave();
        foreach (var member in members)
            member.Set(target, member.Format.Copy(member.Get(source), map));
        RaiseAfterLoad(target);
    }

    private void RaiseAfterLoad(object target)
    {
        if (!hearsSaving)
            return;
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
            var mark = field.GetCustomAttribute<SavedAttribute>();
            if (field.IsInitOnly || (mark is null && !field.IsPublic) || field.IsDefined(typeof(NotSavedAttribute)))
                continue;
            Add(SavedMember.Of(field, mark), field.Name, own);
        }
        foreach (var property in level.GetProperties(Own))
        {
            if (property.GetCustomAttribute<SavedAttribute>() is { } mark)
                Add(SavedMember.Of(property, mark), property.Name, own);
        }
        members.InsertRange(0, own);
    }

    private void Add(SavedMember? member, string ownName, List<SavedMember> own)
    {
        // A derived class hides what has the same name below it.
        if (member is null || !byName.TryAdd(member.Name, member))
            return;
        byName.TryAdd(ownName, member);
        byAnyCase.TryAdd(member.Name, member);
        byAnyCase.TryAdd(ownName, member);
        own.Add(member);
    }
}
