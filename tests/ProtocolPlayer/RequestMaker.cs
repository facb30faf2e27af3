using System.Reflection;

/// <summary>Makes requests for every protocol. Half of them could come from a screen, the others contain anything.</summary>
sealed class RequestMaker(Random random)
{
    static readonly (ProtocolID ID, Type Request)[] _protocols = [.. typeof(AProtocol).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(AProtocol)) && !type.IsAbstract)
        .Select(static type => (((AProtocol)Activator.CreateInstance(type)!).ProtocolID, FindRequest(type)))
        .OrderBy(static protocol => protocol.ProtocolID)];

    static readonly int[] _oddNumbers = [0, 0, 1, 1, 2, 3, -1, -7, 100, 1_000_000, int.MaxValue, int.MinValue];

    PlayerRecord _record = null!;
    DateTime _now;
    bool _isSensible;

    static Type FindRequest(Type? protocol) =>
        protocol is null ? typeof(ARequestParam) : protocol.GetNestedType("RequestParam") ?? FindRequest(protocol.BaseType);

    public (ProtocolID, ARequestParam) Make(PlayerRecord record, DateTime now)
    {
        (_record, _now, _isSensible) = (record, now, random.Next(2) == 0);
        var (id, type) = _protocols[random.Next(_protocols.Length)];
        if (random.Next(3) == 0) id = record.isPlaying ? ProtocolID.EndInGame : ProtocolID.StartInGame;
        type = Array.Find(_protocols, protocol => protocol.ID == id).Request;
        var request = (ARequestParam)(_isSensible ? Activator.CreateInstance(type)! : Filled(type));
        if (_isSensible) foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public)) field.SetValue(request, Sensible(field));
        if (_isSensible && request is ASettlingRequestParam settling) settling.SetUsedBoosters(LevelNotes.LoadUsedBoosterInfo());
        return (id, request);
    }

    object? Sensible(FieldInfo field) => field.Name switch
    {
        "levelCategoryID" => LevelCategory.Main,
        "consumeCurrencyType" or "consumedCurrencyType" => CurrencyType.Life,
        "releaseLevel" => _record.level,
        "releaseLevelGroupID" => _record.levelGroupID,
        "levelID" => random.Next(1, 60),
        "levelGroupID" => LevelGroup.ReleaseMain,
        "fileLevel" => _record.GetFileLevel(),
        "fileLevelGroupID" => _record.GetFileLevelGroupID(),
        "popupOpenTicks" or "lastPausedTicks" => _now.Ticks,
        "consumePrePlayBoosterTypes" => new[] { PrePlayBoosterType.Line, PrePlayBoosterType.Area },
        "consumePrePlayBoosterCounts" => new[] { Math.Min(1, _record.GetPrePlayBoosterCount(PrePlayBoosterType.Line)), 0 },
        "addedTicksList" => _record.surplusLifeDataList?.Select(static life => life.addedTicks).Take(2).ToList() ?? [],
        "rewardVideoCount" => 0,
        "elementUID" when _record.mergeData.mergeBaseElementDataList is { Count: > 0 } elements => elements[random.Next(elements.Count)].UID,
        _ when field.FieldType == typeof(Coord) && _record.mergeData.mergeBoardData.mergeBoardCellDataList is { Count: > 0 } cells =>
            cells[random.Next(cells.Count)].coord,
        _ when field.FieldType == typeof(int) => random.Next(1, 6),
        _ when field.FieldType == typeof(bool) => random.Next(2) == 0,
        _ when field.FieldType.IsEnum => Any(field.FieldType),
        _ => field.GetValue(Activator.CreateInstance(field.ReflectedType!)),
    };

    object? Any(Type type)
    {
        if (type == typeof(int)) return _oddNumbers[random.Next(_oddNumbers.Length)];
        if (type == typeof(uint)) return (uint)random.Next();
        if (type == typeof(long)) return random.Next(4) switch { 0 => 0L, 1 => long.MinValue, 2 => long.MaxValue, _ => _now.Ticks + random.Next() };
        if (type == typeof(DateTime)) return new DateTime(random.NextInt64(DateTime.MaxValue.Ticks));
        if (type == typeof(float)) return random.NextSingle();
        if (type == typeof(bool)) return random.Next(2) == 0;
        if (type == typeof(string)) return random.Next(3) switch { 0 => "", 1 => "\0'\"{}", _ => new string('x', 5000) };
        if (type.IsEnum) return Enum.ToObject(type, random.Next(3) == 0 ? _oddNumbers[random.Next(_oddNumbers.Length)] : random.Next(20));
        if (type.IsValueType && !type.IsGenericType) return Filled(type);
        if (random.Next(8) == 0) return null;
        if (!type.IsArray && !type.IsGenericType) return Filled(type);
        var item = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
        var items = Array.CreateInstance(item, random.Next(4));
        for (var i = 0; i < items.Length; i++) items.SetValue(Any(item), i);
        return type.IsArray ? items : Activator.CreateInstance(type, items);
    }

    object Filled(Type type)
    {
        var record = Activator.CreateInstance(type)!;
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public)) field.SetValue(record, Any(field.FieldType));
        return record;
    }
}
