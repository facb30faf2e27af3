namespace Fernwick;

/// <summary>The wish of the day, with its progress and its reward.</summary>
public sealed class UIWish : APopup
{
    Text _titleText = null!, _senderText = null!, _reasonText = null!, _nextWords = null!, _elseText = null!, _prizeText = null!;
    UIMissionInfo _missionInfo = null!;
    UICountdown _countdown = null!;

    /// <summary>Reward of the next wish, for players who have finished this one.</summary>
    UIRewardRow _nextReward = null!;
    Node _next = null!, _time = null!, _playButton = null!, _claimButton = null!, _confetti = null!;

    /// <summary>`_wished`: shown before the wish comes true: the thing, with the face of the visitor who wants it.
    /// `_visitor`: shown after that.</summary>
    Node _wished = null!, _visitor = null!;
    Image _thing = null!;

    static PlayerRecord.MissionData Wish => Global.Player!.Wish!;
    static MissionData Row => Wish.GetRow()!;
    static string Title => StringDataManager.I.GetString(Row.missionContentsType == MissionContentsType.PowerUpDay
        ? "daily_quest.title1" : "daily_quest.title2");

    public override PopupID PopupID => PopupID.SingleQuest;
    public override bool ShowsRun => true;

    protected override void OnUIInit() => _countdown.Ended += OnEnded;

    /// <summary>Called at midnight. The next wish comes as soon as no popup is open, but not while a reward waits.</summary>
    void OnEnded()
    {
        if (IsWon(Wish)) _next.Active = false;
        else Pop();
    }

    protected override void OnUISetInfo()
    {
        var (wish, row) = (Wish, Row);
        (_titleText.Value, _senderText.Key) = (Title, row.SenderID);
        // Some visitors have words of their own about their gift.
        var gift = row.SenderID.Replace(".title", ".gift");
        _prizeText.Key = StringDataManager.I.ContainsID(gift) ? gift : "daily_quest.prize";
        _countdown.SetEnd(WishRules.GetEndTicks(wish));
        // If the wish is from an earlier day and its reward waits, the next one comes as soon as the reward is collected.
        _next.Active = WishRules.GetEndTicks(wish) > GameTimeManager.UtcNow.Ticks;
        _missionInfo.SetInfo(row, Seen);
        ShowState(wish);
    }

    /// <summary>The progress that the player has seen last.</summary>
    static int Seen => Global.Notes!.showProgressWishUID == Wish.UID ? Math.Min(Global.Notes.ShowProgressWishProgress, Wish.progress) : 0;

    static bool IsWon(PlayerRecord.MissionData wish) => !wish.isRewarded && wish.IsAchieved();

    /// <summary>The player can collect the reward, and the visitor says thank you, once all progress is counted.</summary>
    void ShowState(PlayerRecord.MissionData wish)
    {
        var isDone = wish.IsAchieved() && Seen == wish.progress;
        var canClaim = isDone && !wish.isRewarded;
        (_playButton.Active, _claimButton.Active, _confetti.Active) = (!IsWon(wish), canClaim, canClaim);
        // Say that this reward comes tomorrow, so that nobody takes it for a part of today's.
        (_nextWords.Key, _time.Active, _nextReward.Node.Active) = (canClaim ? "daily_bonus.tomorrow" : "daily_quest.next", !canClaim, canClaim);
        _nextReward.SetInfo(canClaim ? WishRules.GetFollowing(Global.Player!.Record)?.GetRewardData() : null);
        _elseText.Value = canClaim && GoalAhead.FindTaskBeside<WishProgress>(Global.Player!) is { State.Task: var task }
            ? StringDataManager.I.GetString("daily_quest.else", task)
            : WishRules.CanWrite(Global.Player!.Record) && !IsPrizeLocked ? StringDataManager.I.GetString("daily_quest.writes") : "";
        _reasonText.Value = isDone ? Thanks : WordsOf(".reason");
        (_wished.Active, _visitor.Active, _thing.Picture) = (!isDone, isDone, Row.GetIcon());
    }

    /// <summary>True if the reward has something that the player can't use yet.
    /// The popup then shows the level that unlocks it in the place of `_elseText`.</summary>
    static bool IsPrizeLocked =>
        Row.GetRewardData() is { } prize && RewardItems.GetRewardIconResultList(prize).Exists(static item => item.IsLocked);

    /// <summary>The visitor's thanks. The visitor's letter of the next day continues them.</summary>
    public static string Thanks =>
        Say(Letters.FindTextID(Row.SenderID, Global.Player!.Record.CountLettersFrom(Row.SenderID) - (Wish.isRewarded ? 1 : 0)));

    static string WordsOf(string part) => Say(Row.SenderID.Replace(".title", part));

    /// <summary>Returns an empty text for visitors who send no letter.</summary>
    static string Say(string? textID) => textID is null or "" ? "" : StringDataManager.I.GetString(textID).Replace('\n', ' ');

    protected override void OnUIPush()
    {
        var (wish, seen) = (Wish, Seen);
        wish.NoteIntroduced();
        Global.ChangeNotes(notes => (notes.showProgressWishUID, notes.ShowProgressWishProgress) = (wish.UID, wish.progress));
        if (seen < wish.progress) StartRoutine(ProcessShowProgress(wish));
    }

    IEnumerator<Wait> ProcessShowProgress(PlayerRecord.MissionData wish)
    {
        yield return Wait.For(_missionInfo.CountUp(Row, wish.progress));
        ShowState(wish);
    }

    /// <summary>The popup that was above may have interrupted the gauge.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID) => OnUISetInfo();

    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);

    protected override Action? ClaimResult => _claimButton.Active ? OnBtnClaim : null;

    /// <summary>The reward flies off from the scroll.</summary>
    void OnBtnClaim() => Claim(() => Pop(), UIReward.PlacesIn(_missionInfo.Node));

    /// <summary>Collects the reward, which makes room for the next wish. `places`: where the scroll shows the reward. Without them the player has not
    /// seen the scroll, so the wish and the thanks are shown with the reward.</summary>
    public static Wait Claim(Action onAnswered, Dictionary<RewardIconType, Vector2>? places = null)
    {
        var (wish, title, thanks) = (Wish, Title, places is null ? $"{Row.GetDescription()}\n{Thanks}" : "");
        var request = new Protocol_ClaimSingleQuest.RequestParam { missionUID = wish.UID };
        return ProtocolManager.I.Ask<Protocol_ClaimSingleQuest.ResponseParam>(ProtocolID.ClaimSingleQuest, request, response =>
        {
            WishLogs.SendSingleQuestLog(wish, ContentProgressType.Clear);
            if (response.newWish is { } next) Global.ChangeNotes(notes => notes.showRefreshWishUID = next.UID);
            onAnswered();
            if (response.rewardData is { } reward) UIReward.Show(title, reward, new() { IsClaimed = true, Words = thanks, Places = places });
        }, _ => onAnswered());
    }
}
