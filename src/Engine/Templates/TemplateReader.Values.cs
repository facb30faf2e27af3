namespace Engine;

sealed partial class TemplateReader
{
    /// <summary>Reads a record from a file, whose root element names the type: the one that is asked for, or one that derives from it.</summary>
    internal static object? ReadRecord(Resources resources, string file, Type type)
    {
        var reader = new TemplateReader(resources);
        var value = reader.ReadRecord(file, type);
        foreach (var fault in reader.Faults) Log.Error("Asset", fault.ToString());
        return value?.For(default);
    }

    internal Value? ReadRecord(string file, Type type)
    {
        if (Open(file, new(file, 1)) is not { } root) return null;
        return TypeNames.Find(root.Name, type, out var problem) is { } named ? ReadElement(named, root) : Refuse(root.Place, problem);
    }

    /// <summary>Reads everything that an element says about the members of its component or record.</summary>
    Setting[] ReadMembers(Members type, Markup element)
    {
        var settings = new List<Setting>();
        foreach (var attribute in element.Attributes)
        {
            if (WithDefaults(attribute.Value) is not { } text) continue;
            if (type.Find(attribute.Name) is not { } member)
            {
                Report(attribute.Place, $"{type.Type.Name} has no '{attribute.Name}'");
                continue;
            }
            _currentMember = (type.Type, member.Info.Name);
            if (ReadText(member.Type, text, attribute.Place) is { } value) settings.Add(new(member, value, text, attribute.Place));
        }

        Dictionary<Member, List<Value>>? loose = null;
        foreach (var child in element.Children)
        {
            if (type.Find(child.Name) is { } member)
            {
                _currentMember = (type.Type, member.Info.Name);
                if (ReadElement(member.Type, child) is { } value) settings.Add(new(member, value, child.ToString(), child.Place));
            }
            else if (FindRoomFor(child, type) is { } room && ReadElement(room.Type, child) is { } item)
            {
                loose ??= [];
                if (!loose.TryGetValue(room.Member, out var items)) loose[room.Member] = items = [];
                items.Add(item);
            }
        }
        if (loose is null) return [.. settings];
        foreach (var (member, items) in loose)
        {
            var value = ListValue.ItemOf(member.Type) is { } itemType ? new ListValue(member.Type, itemType, [.. items]) : items[^1];
            settings.Add(new(member, value, element.ToString(), element.Place));
        }
        return [.. settings];
    }

    /// <summary>Returns the member for an element that names a type instead of a member: the only one that can hold the type, or the only public one.
    /// Otherwise reports a fault.</summary>
    (Member Member, Type Type)? FindRoomFor(Markup element, Members owner)
    {
        var rooms = new List<(Member Member, Type Type)>();
        foreach (var member in owner.All)
        {
            var kind = ListValue.ItemOf(member.Type) ?? member.Type;
            if (IsRecord(kind) && TypeNames.Find(element.Name, kind, out _) is { } type) rooms.Add((member, type));
        }
        if (rooms.Exists(static room => room.Member.IsPublic)) rooms.RemoveAll(static room => !room.Member.IsPublic);
        if (rooms.Count == 1) return rooms[0];
        Report(element.Place, rooms.Count == 0
            ? $"{owner.Type.Name} has no '{element.Name}'" : $"{owner.Type.Name} has several members for a {element.Name}: put it into one of them");
        return null;
    }

    static bool IsRecord(Type type) =>
        type != typeof(object) && type != typeof(string) && !type.IsPrimitive && !type.IsEnum && !IsPart(type)
            && !type.IsSubclassOf(typeof(Delegate)) && (type.IsAbstract || Members.CanCreate(type));

    /// <summary>Reads a value that is written as an element: a list of elements, a record with members of its own, or a longer text.</summary>
    Value? ReadElement(Type type, Markup element)
    {
        if (ListValue.ItemOf(type) is { } itemType)
        {
            if (element.Children.Count == 0) return ReadText(type, element.Text, element.Place);
            var items = new List<Value>();
            foreach (var child in element.Children) if (ReadItem(itemType, child) is { } item) items.Add(item);
            return new ListValue(type, itemType, [.. items]);
        }
        if (element.Text != "" || (element.Children.Count == 0 && element.Attributes.Count == 0 && !IsRecord(type)))
            return ReadText(type, element.Text, element.Place);
        if (type.IsAbstract && element.Children is [var only]) return ReadItem(type, only);
        if (IsRecord(type) && !type.IsAbstract)
        {
            var record = new RecordValue(Members.Of(type), ReadMembers(Members.Of(type), element));
            return record.IsShared ? new FixedValue(record.For(default)) : record;
        }
        return Refuse(element.Place, $"a {type.Name} can't be written like this");
    }

    /// <summary>Reads an item of a list. Its element is called by its type, or just "Item".</summary>
    Value? ReadItem(Type itemType, Markup element)
    {
        if (element.Name == "Item") return ReadElement(itemType, element);
        return TypeNames.Find(element.Name, itemType, out var problem) is { } type ? ReadElement(type, element) : Refuse(element.Place, problem);
    }

    Value? ReadText(Type type, string text, Place place)
    {
        if (type == typeof(string))
        {
            if (check?.Invoke(new(_currentMember.Owner, _currentMember.Member, text)) is { } fault) Report(place, fault);
            return new FixedValue(text);
        }
        if (text == "" && !type.IsValueType && ListValue.ItemOf(type) is null) return new FixedValue(null);
        if (type.IsSubclassOf(typeof(Delegate))) return ReadCall(type, text, place);
        if (IsPart(type)) return ReadReference(type, text, place);
        if (ListValue.ItemOf(type) is { } itemType)
        {
            var items = new List<Value>();
            foreach (var item in text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
                if (ReadText(itemType, item, place) is { } value) items.Add(value);
            return new ListValue(type, itemType, [.. items]);
        }
        if (AuthoredText.IsResource(type) || !AuthoredText.CanParse(type))
            return resources.Load(text, type) is { } resource
                ? new FixedValue(resource) : Refuse(place, $"there is no {type.Name.ToLowerInvariant()} '{text}'");
        if (type == typeof(int) && Layers.Parse(_currentMember.Member, text) is { } layer) return new FixedValue(layer);
        return AuthoredText.TryParse(type, text, out var plain, out var problem) ? new FixedValue(plain) : Refuse(place, problem);
    }

    Value? Refuse(Place place, string problem)
    {
        Report(place, problem);
        return null;
    }
}
