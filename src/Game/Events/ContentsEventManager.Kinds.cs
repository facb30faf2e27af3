namespace Fernwick;

/// What kind of event an ID names. An event without a row is of none.
public sealed partial class ContentsEventManager
{
    public static bool IsFrameDealEvent(int contentsEventID) => DataManager.I.GetContentsEventData(contentsEventID) is { contentEventType: ContentEventType.DealPackage };
    public static bool IsDecorationEvent(int contentsEventID) => DataManager.I.GetContentsEventData(contentsEventID) is { contentEventType: not ContentEventType.DealPackage };
}
