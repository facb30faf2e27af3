using Fernwick;
using FairVisit = Fernwick.Visit;

namespace Game.Tests;

public sealed class ArrivalRulesTests
{
    /// <summary>`story`: words for what has happened. "level", "loss": the player has come from a won or lost level to the fair. "next": the player
    /// has tapped "Next" after a level. "morning": the daily bonus waits; "present": it was taken. "tap": the player has tapped a button meanwhile.
    /// "box", "window": one has opened. "news": a window with news has opened.</summary>
    static FairVisit After(string story)
    {
        var visit = new FairVisit();
        visit.Begin(hasPresent: story.StartsWith("morning"), goesOn: false);
        foreach (var word in story.Split(' '))
        {
            if (word is "level" or "loss" or "next")
            {
                visit = visit.AfterLevel(isLost: word == "loss");
                visit.Begin(hasPresent: false, goesOn: word == "next");
            }
            else if (word == "present") visit.Begin(hasPresent: false, goesOn: false);
            else if (word == "tap") visit.CountAsNext();
            else if (word == "box") visit.Opened = Opened.Box;
            else if (word is "window" or "news") visit.Opened = Opened.Window;
            if (word == "news") visit.Note(AnnouncementKind.News);
        }
        return visit;
    }

    /// <summary>`expected`: the kinds of windows that may open. Services, greetings and parcels may open at any arrival.</summary>
    [Theory]
    [InlineData("", "Result Prize Opening News Reminder Offer")]
    [InlineData("morning", "")]
    [InlineData("morning present", "Result Prize")]
    [InlineData("morning present level", "Result Prize Opening News Reminder Offer")]
    [InlineData("box", "Result Prize Opening News Reminder")]
    [InlineData("window", "")]
    [InlineData("window level", "Result Prize Opening News Reminder Offer")]
    [InlineData("news level", "Result Prize Opening")]
    [InlineData("news level level", "Result Prize Opening News Offer")]
    [InlineData("news level level level level", "Result Prize Opening News Reminder Offer")]
    [InlineData("loss", "Result Prize")]
    [InlineData("next", "Result Opening")]
    [InlineData("tap", "Result Opening")]
    public void Popups_wait_for_a_quiet_arrival(string story, string expected)
    {
        var visit = After(story);
        AnnouncementKind[] kinds = [AnnouncementKind.Result, AnnouncementKind.Prize, AnnouncementKind.Opening, AnnouncementKind.News,
            AnnouncementKind.Reminder, AnnouncementKind.Offer];
        Assert.Equal(expected, string.Join(' ', kinds.Where(kind => ArrivalRules.ChooseNext([Of(kind)], visit) is not null)));
    }

    [Theory]
    [InlineData("", 0, true)]
    [InlineData("box", 3, false)]
    [InlineData("box", 4, true)]
    [InlineData("window", 4, false)]
    public void An_offer_follows_a_reward_box_only_if_it_has_waited_long(string story, int arrivalsWaited, bool expected) => Assert.Equal(expected,
        ArrivalRules.ChooseNext([Of(AnnouncementKind.Offer) with { ArrivalsWaited = arrivalsWaited }], After(story)) is not null);

    [Fact]
    public void Parcels_come_before_news_and_older_news_before_newer()
    {
        var (parcel, late, early) = (Of(AnnouncementKind.Parcel), Of(AnnouncementKind.News), Of(AnnouncementKind.News) with { ArrivalsWaited = 1 });
        Assert.Equal(parcel, ArrivalRules.ChooseNext([late, early, parcel], After("")));
        Assert.Equal(early, ArrivalRules.ChooseNext([late, early], After("")));
    }

    static Announcement Of(AnnouncementKind kind) => new(kind, static () => throw new NotSupportedException());
}
