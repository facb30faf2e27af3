namespace Fernwick;

/// <summary>A picture of the gallery that is wrapped once more, until the next event begins: see `EncoreRules`.</summary>
public sealed class EncorePicture(ContentsEventData eventData) : SeasonPicture(eventData)
{
    public override PlayerRecord.SeasonData? GetRun(PlayerView player) => player.Record.encore is { } encore && encore.ID == ID ? encore : null;

    public override long StartTicks => Info?.startTicks ?? 0;
    public override bool HasBegun => true;
    public override bool IsOn => EncoreRules.IsTime(Global.Player!.Record, GameTimeManager.UtcNow);
    public override bool IsInTime(DateTime localTime) => IsOn;
    public override long EndTicks => IsWhole ? 0 : Next?.GetStartTicksInUtc() ?? 0;

    public override bool HasFrame(int order) => Info?.frameOrderList.Contains(order) is not false;
    protected override List<ContentsEventFrameDealData> FramesForSale => [];

    /// <summary>False, because an encore doesn't open just for being new, but only if a part can be unwrapped.</summary>
    protected override bool IsUnseen => false;

    /// <summary>Also tells what the season brings next.</summary>
    public override string GetTask() => WithNext(StringDataManager.I.GetString("season.picture.encore"));
    public override string GetThanks() => WithNext(StringDataManager.I.GetString(EventData.mainPopupCompletedDescStrID));
}
