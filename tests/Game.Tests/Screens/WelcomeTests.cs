using Fernwick;

namespace Game.Tests;

/// What may still speak at an arrival, after what was said at this one and the last ones.
public sealed class WelcomeTests
{
    /// "level" and "loss" end one, and the player comes home; "stays" is who was asked whether to leave.
    static Arrival After(string story)
    {
        var arrival = new Arrival { IsNewcomer = true };
        arrival.Begin(hasPresent: story.StartsWith("greeting"));
        foreach (var word in story.Split(' '))
        {
            if (word is "level" or "loss")
            {
                arrival.EndLevel(isLost: word == "loss");
                arrival.IsReturn = true;
                arrival.Begin(hasPresent: false);
            }
            else if (word == "taken") arrival.Begin(hasPresent: false);
            else if (word == "midnight") arrival.BeginDay();
            else if (word == "stays") arrival.IsLeftAlone = true;
            else if (word == "box") arrival.Note(0, isPrize: true, takesTurns: true);
            else if (word == "present") arrival.Note(1, isPrize: true);
            else if (word == "prize") arrival.Note(1, isPrize: true, takesTurns: true);
            else if (word == "news") arrival.Note(1, takesTurns: true);
            else if (word == "offer") arrival.Note(1, comesLast: true);
        }
        return arrival;
    }

    /// For most, for what has just opened, for what has waited, and for an offer that made room for the day's present.
    [Theory]
    [InlineData("", "Reminders Reminders Reminders Reminders")]
    [InlineData("greeting", "None None None None")]
    [InlineData("greeting taken", "Invitations Invitations Invitations Invitations")]
    [InlineData("greeting level", "Reminders Reminders Reminders Reminders")]
    [InlineData("box", "Reminders Reminders Reminders Reminders")]
    [InlineData("box box", "None None None None")]
    [InlineData("present", "Invitations Invitations Invitations Invitations")]
    [InlineData("prize", "Prizes Invitations Invitations Prizes")]
    [InlineData("prize prize", "None None None None")]
    [InlineData("news", "Prizes Prizes Prizes Prizes")]
    [InlineData("offer", "None None None None")]
    [InlineData("news level", "Prizes Invitations Prizes Prizes")]
    [InlineData("news level level", "Invitations Invitations Invitations Reminders")]
    [InlineData("news level level level level", "Reminders Reminders Reminders Reminders")]
    [InlineData("news level midnight", "Reminders Reminders Reminders Reminders")]
    [InlineData("loss", "Prizes Prizes Prizes Prizes")]
    [InlineData("loss midnight", "Prizes Prizes Prizes Prizes")]
    [InlineData("loss box", "None None None None")]
    [InlineData("loss level", "Reminders Reminders Reminders Reminders")]
    [InlineData("stays", "Prizes Prizes Prizes Prizes")]
    public void Prizes_come_at_once_and_whoever_invites_leaves_the_player_some_levels(string story, string welcome)
    {
        var arrival = After(story);
        Assert.Equal(welcome, $"{arrival.WelcomeFor()} {arrival.WelcomeFor(isOpening: true)} {arrival.WelcomeFor(hasWaited: true)} "
            + $"{arrival.WelcomeFor(hasMadeRoom: true)}");
    }
}
