namespace Fernwick;

/// <summary>Asks whether the game is fun. Players who say yes are asked on another day for a public review. Nobody is asked if `ConstData` has no
/// page for reviews, or no level from which to ask one of the questions.</summary>
public sealed class ReviewStep : ALobbyStep
{
    static ConstData Constants => ConstDataManager.I.Data;

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (Constants is not { reviewAddress: not "", inAppReviewLevel_Step1: > 0, inAppReviewLevel_Step2: > 0 }
            || Global.Notes is not { review: var asked }) yield break;
        if (IsQuestionDue(asked, player.Level)) yield return new(AnnouncementKind.Offer, AskForFun);
        else if (IsReviewDue(asked, player.Level)) yield return new(AnnouncementKind.Offer, AskForReview);
    }

    /// <summary>True if the player was not asked in this version of the game yet, and has reached a certain level.</summary>
    static bool IsQuestionDue(PlayerNotes.Review asked, int level) => asked.lastStep == PlayerNotes.Review.Step.None
        && level >= Constants.inAppReviewLevel_Step1 && asked.step1Count < Constants.inAppReviewTotalCount_Step1
        && asked.step1LastAppVersion != GameBuild.ApplicationVersion;

    static bool IsReviewDue(PlayerNotes.Review asked, int level) => asked.lastStep == PlayerNotes.Review.Step.HasFun
        && level >= Constants.inAppReviewLevel_Step2 && asked.step2Count < Constants.inAppReviewTotalCount_Step2
        && asked.step2LastAppVersion != GameBuild.ApplicationVersion
        && Calendar.IsEarlierDateInLocalTime(GameTimeManager.At(asked.lastStepTicks), GameTimeManager.UtcNow);

    static IEnumerator<Wait> AskForFun()
    {
        Note(static asked => (asked.step1Count, asked.step1LastAppVersion) = (asked.step1Count + 1, GameBuild.ApplicationVersion));
        var hasFun = false;
        yield return Wait.For(Show(PopupID.MsgConfirm, new UIMsgConfirm.Param
        {
            Title = Text("havingFun.title"), Contents = Text("havingFun.step1_desc"), NoButton = Text("havingFun.button_negative"),
            YesButton = Text("havingFun.button_positive"), OnConfirmAction = isYes => hasFun = isYes,
        }));
        if (!hasFun) yield break;
        Note(static asked => asked.Reach(PlayerNotes.Review.Step.HasFun));
        UIGeneral.Show("havingFun.title", "havingFun.step2_desc", "common.button_continue", topDimmerID: DimmerID);
    }

    static IEnumerator<Wait> AskForReview()
    {
        Note(static asked => (asked.step2Count, asked.step2LastAppVersion) = (asked.step2Count + 1, GameBuild.ApplicationVersion));
        UIGeneral.Show("rateUs.title", "rateUs.desc", "rateUs.button_rate", onConfirm: static () =>
        {
            Note(static asked => asked.Reach(PlayerNotes.Review.Step.HasReviewed));
            World.Current.App.OpenAddress(Constants.reviewAddress);
        }, topDimmerID: DimmerID);
        yield break;
    }

    static void Note(Action<PlayerNotes.Review> change) => Global.ChangeNotes(notes => change(notes.review));
    static string Text(string id) => StringDataManager.I.GetString(id);
}

public sealed partial class PlayerNotes
{
    public Review review = new();

    /// <summary>Notes which questions about the game the player was asked, and what they have answered.</summary>
    public sealed class Review
    {
        public enum Step { None = 0, HasFun = 1, HasReviewed = 2 }

        public Step lastStep;
        public long lastStepTicks;
        public int step1Count, step2Count;
        public string step1LastAppVersion = "", step2LastAppVersion = "";

        internal void Reach(Step step) => (lastStep, lastStepTicks) = (step, GameTimeManager.UtcNow.Ticks);
    }
}
